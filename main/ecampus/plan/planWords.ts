const planWords = [
  /kurs.*(?:ablauf|plan)/isu,
  /(?:ausbildungs|weiterbildungs|umschulungs|ablauf|lehr|stunden|zeit|rahmen)[\s_-]*pl[aä]n/iu,
  /curricul|schedule/iu,
  // Short for "Kursablaufplan", and not the beginning of "Kapitel".
  /(?<![\p{L}\d])kap(?=[\s_-]|$)/iu,
];

/** Whether a title or a description speaks of a course plan. */
export const namesPlan = (text: string): boolean => {
  const written = text.normalize('NFC').replace(/\.pdf$/i, '');
  return planWords.some((words) => words.test(written));
};

/** Whether a folder is called as those are in which plans often lie. */
export const namesCourseInformation = (text: string): boolean => /kurs.*information/is.test(text);
