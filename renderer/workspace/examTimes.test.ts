/*
 * Checks the German wording of exam times and how a stored status changes as time passes. Most
 * cases are seen from noon on 4 March 2026.
 */
import { beforeAll, expect, test } from 'vitest';
import type { ExamStatus } from '../../bridge/exams';
import { startTexts } from '../kit/texts/texts';
import { liveStatus, remainingText, startOf, untilExamText, untilText } from './examTimes';

beforeAll(() => {
  // Set before startTexts, so that the texts start in German.
  localStorage.setItem('tovilo_language', 'de');
  startTexts();
});

/**
 * Months count from 0, so 2 is March. The time is in the computer's own zone, which has to agree
 * with Berlin's for texts such as "08:00".
 */
const at = (day: number, hour: number, minute = 0, second = 0): number =>
  new Date(2026, 2, day, hour, minute, second).getTime();
const iso = (time: number): string => new Date(time).toISOString();

test.each([
  [at(4, 12, 0, 30), 'in 1 Min.'],
  [at(4, 11), 'in 1 Min.'],
  [at(4, 12, 59), 'in 59 Min.'],
  [at(4, 14), 'in 2 Std.'],
  [at(4, 13, 30), 'in 1 Std. 30 Min.'],
  [at(5, 8), 'morgen um 08:00'],
  [at(7, 23), 'in 3 Tagen'],
  [at(7, 1), 'in 3 Tagen'],
])('says how long it is until %s', (start, text) => expect(untilText(start, at(4, 12), true)).toBe(text));

test('of a day alone it says no time, however near midnight is', () => {
  const exam = { examDate: '2026-03-05' };
  expect(startOf(exam)).toBe(at(5, 0));
  // 22:30Z is 23:30 in Berlin, half an hour before the exam's day begins, and still reads
  // "morgen".
  const times = ['2026-03-03T12:00Z', '2026-03-04T22:30Z', '2026-03-05T07:00Z'].map(Date.parse);
  expect(times.map((now) => untilExamText(exam, now, true))).toEqual(['in 2 Tagen', 'morgen', 'heute']);
});

test.each([
  [45, 'noch 45 Min.'],
  [24 * 60 - 1, 'noch 23 Std. 59 Min.'],
  [24 * 60, 'noch 1 Tag'],
  [36 * 60, 'noch 2 Tage'],
])('says how long %i minutes last', (minutes, text) =>
  expect(remainingText(at(4, 12) + minutes * 60_000, at(4, 12))).toBe(text),
);

test.each<readonly [ExamStatus, number | undefined, number | undefined, ExamStatus]>([
  ['upcoming', at(4, 13), at(4, 14), 'upcoming'],
  ['upcoming', at(4, 12), at(4, 14), 'open'],
  ['upcoming', at(4, 11), undefined, 'open'],
  ['upcoming', at(4, 10), at(4, 11), 'closed'],
  ['open', undefined, at(4, 11), 'closed'],
  ['open', at(1, 8), undefined, 'open'],
  ['passed', at(4, 10), at(4, 11), 'passed'],
])('%s from %s to %s stands as %s at noon', (status, start, end, live) => {
  // An undefined time leaves its key out altogether.
  const info = { ...(start && { start: iso(start) }), ...(end && { end: iso(end) }) };
  expect(liveStatus({ status, info }, at(4, 12))).toBe(live);
});
