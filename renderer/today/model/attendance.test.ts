/*
 * Checks which plan entries become milestones and how a month is laid out, including the move back
 * across a year.
 */
import { expect, test } from 'vitest';
import type { ScheduleEntry } from '../../../bridge/plan';
import { courseCalendarMonth, courseMilestones, shiftCalendarMonth } from './attendance';

const entry = (kind: ScheduleEntry['kind'], title: string, from: string, to = from): ScheduleEntry => ({
  kind,
  title,
  from,
  to,
  code: '',
});

test('the course leads to both parts of the exam and to the internship', () => {
  // The oral part is ignored although it is earlier than the written Teil II, and a module exam
  // names no part.
  const entries = [
    entry('exam', 'IHK-Prüfung Teil II', '2027-05-04'),
    entry('exam', 'IHK-Prüfung Teil 2 (mündlich)', '2027-04-01'),
    entry('exam', 'IHK AP1', '2026-09-16'),
    entry('exam', 'Modulprüfung Netze', '2026-03-04'),
    entry('internship', 'Praktikum', '2026-11-30', '2027-03-01'),
  ];
  expect(courseMilestones({ entries })).toEqual({ ap1: '2026-09-16', ap2: '2027-05-04', internship: '2026-11-30' });
});

test('a month begins on its weekday, and weekends have no class', () => {
  const entries = [
    entry('module', 'Netze', '2026-02-02', '2026-03-06'),
    entry('vacation', 'Ferien', '2026-02-14', '2026-02-15'),
    entry('exam', 'Prüfung', '2026-02-20'),
  ];
  // 2026-02-01 is a Sunday, so six cells stay empty. The 7th is a Saturday inside the module and
  // shows nothing, while the vacation on Saturday the 14th does show.
  const { leading, days } = courseCalendarMonth('2026-02', { entries });
  expect([leading, days.length]).toEqual([6, 28]);
  const titles = ['06', '07', '14', '20'].map((day) => days.find(({ date }) => date.endsWith(`-${day}`))?.plan?.title);
  expect(titles).toEqual(['Netze', undefined, 'Ferien', 'Prüfung']);
  expect(shiftCalendarMonth('2026-01', -1)).toBe('2025-12');
});
