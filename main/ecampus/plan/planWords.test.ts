/*
 * Checks which German and English titles count as naming a course plan or a course information
 * folder, and that a very long title stays cheap to judge.
 */
import { expect, test } from 'vitest';
import { namesCourseInformation, namesPlan } from './planWords';

// Order matters: "Plan für den Kurs" fails because nothing follows "Kurs", and "Handkap 1" because
// a letter stands before "kap". The NFD row needs normalizing first, or its "ä" would be two
// characters.
test.each([
  ['Kursablaufplan 2025', true],
  ['KURS-ABLAUF', true],
  ['Plan für den Kurs', false],
  ['Stunden_plan', true],
  ['Lehrpläne'.normalize('NFD'), true],
  ['Rahmenlehrplan.pdf', true],
  ['Curriculum FISI', true],
  ['Class Schedule', true],
  ['FISI_KAP_25', true],
  ['KAP.pdf', true],
  ['Kapitel 3', false],
  ['Handkap 1', false],
  ['Netzplan Schulungsraum', false],
])('%s speaks of a course plan: %s', (title, expected) => {
  expect(namesPlan(title)).toBe(expected);
});

test('a folder with information on the course is known by its name', () => {
  expect(['Kursinformationen', 'Informationen zum Kurs'].map(namesCourseInformation)).toEqual([true, false]);
});

test('a title that says hardly anything but "Kurs" takes no time', () => {
  const before = process.cpuUsage();
  expect([namesPlan, namesCourseInformation].map((names) => names('Kurs'.repeat(60_000)))).toEqual([false, false]);
  // Asked anew from each word, half a minute.
  expect(process.cpuUsage(before).user).toBeLessThan(5_000_000);
});
