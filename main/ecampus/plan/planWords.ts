const planWords = [
  /(?:ausbildungs|weiterbildungs|umschulungs|ablauf|lehr|stunden|zeit|rahmen)[\s_-]*pl[aä]n/iu,
  /curricul|schedule/iu,
  // Short for "Kursablaufplan", and not the beginning of "Kapitel".
  /(?<![\p{L}\d])kap(?=[\s_-]|$)/iu,
];

/** What follows the first "Kurs": asking on from each of them would take long where there are thousands. */
const afterCourse = (text: string): string => /kurs(.*)/isu.exec(text)?.[1] ?? '';

/** Whether a title or a description speaks of a course plan. */
export const namesPlan = (text: string): boolean => {
  const written = text.normalize('NFC').replace(/\.pdf$/i, '');
  return planWords.some((words) => words.test(written)) || /ablauf|plan/iu.test(afterCourse(written));
};

/** Whether a folder is called as those are in which plans often lie. */
export const namesCourseInformation = (text: string): boolean => /information/i.test(afterCourse(text));
