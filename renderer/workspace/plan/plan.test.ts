import { expect, test } from 'vitest';
import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import { berlinClock } from './days';
import { planDate, planEvents } from './events';
import { nextClassDay, scheduleModules } from './modules';
import { classDayProgress, dayOverview, getCurrentModuleStatus } from './today';

const row = (
  code: string,
  from: string,
  to: string,
  more: Partial<Pick<ScheduleEntry, 'kind' | 'examDate'>> = {},
): ScheduleEntry => ({ from, to, code, title: `Titel ${code}`, kind: 'module', ...more });

/** Spring 2025: Easter in the middle of one module, vacation within the next. */
const plan: ClassSchedule = {
  entries: [
    row('LF1', '2025-04-07', '2025-04-25', { examDate: '2025-04-25' }),
    row('F', '2025-04-18', '2025-04-21', { kind: 'holiday' }),
    row('LF2', '2025-04-28', '2025-05-09', { examDate: '2025-05-09' }),
    row('U', '2025-05-12', '2025-05-16', { kind: 'vacation' }),
    row('LF2', '2025-05-19', '2025-05-30', { examDate: '2025-07-01' }),
    row('PRAK1', '2025-06-02', '2025-06-20', { kind: 'internship' }),
    row('IHK', '2025-06-25', '2025-06-25', { kind: 'exam' }),
  ],
};

/** At this time in Berlin, in summer. */
const at = (day: string, time = '10:00:00'): Date => new Date(`${day}T${time}+02:00`);

test.each([
  ['2025-03-29T22:59:30Z', '2025-03-29', 23 * 60 + 59.5],
  ['2025-03-29T23:00:00Z', '2025-03-30', 0],
  ['2025-03-30T00:59:00Z', '2025-03-30', 119],
  ['2025-03-30T01:00:00Z', '2025-03-30', 180],
  ['2025-10-26T01:30:00Z', '2025-10-26', 150],
  ['2025-12-31T23:30:00Z', '2026-01-01', 30],
])('at %s clocks in Berlin show %s and %d minutes', (instant, date, minutes) => {
  expect(berlinClock(new Date(instant))).toEqual({ date, minutes });
});

test('a module has its class days: no weekend, no day off, and rows of one code together', () => {
  const [first, second, ...more] = scheduleModules(plan);
  expect(first).toMatchObject({ code: 'LF1', from: '2025-04-07', to: '2025-04-25', totalDays: 13 });
  expect(first?.days.slice(8, 10)).toEqual(['2025-04-17', '2025-04-22']);
  expect(second).toMatchObject({ from: '2025-04-28', to: '2025-05-30', totalDays: 20, examDate: '2025-07-01' });
  expect(more).toEqual([]);
  const between = { entries: [row('A', '2025-04-07', '2025-04-07'), row('B', '2025-04-08', '2025-04-08')] };
  const split = {
    entries: [...between.entries, row('A', '2025-04-09', '2025-04-09'), row('C', '2025-04-12', '2025-04-13')],
  };
  expect(scheduleModules(split).map(({ code }) => code)).toEqual(['A', 'B', 'A']);
});

test.each([
  ['2025-04-12', { state: 'weekend' }],
  ['2025-04-21', { state: 'dayOff', entry: { code: 'F' } }],
  ['2025-04-22', { state: 'inModule', day: 10, totalDays: 13, remainingDays: 3 }],
  ['2025-04-25', { state: 'inModule', day: 13, isLastDay: true }],
  ['2025-06-25', { state: 'noClass', entry: { code: 'IHK' } }],
  ['2025-04-04', { state: 'noClass' }],
])('%s stands in the plan as %j', (day, status) => {
  expect(getCurrentModuleStatus(plan, at(day))).toMatchObject({ date: day, ...status });
});

test.each([
  ['07:59:59', { session: 'before', todayProgress: 0, completedDays: 9 }],
  ['08:00:00', { session: 'running', todayProgress: 0 }],
  ['12:07:30', { session: 'running', todayProgress: 0.5, completedDays: 9 }],
  ['16:14:59', { session: 'running', classOver: false }],
  ['16:15:00', { session: 'over', classOver: true, todayProgress: 1, completedDays: 10 }],
])('at %s of a class day it is %j', (time, status) => {
  expect(getCurrentModuleStatus(plan, at('2025-04-22', time))).toMatchObject(status);
});

test('the plan may have other class hours', () => {
  const early = { ...plan, classHours: { start: '07:30', end: '13:00' } };
  expect(getCurrentModuleStatus(early, at('2025-04-22', '13:00:00'))).toMatchObject({ session: 'over' });
  expect([
    classDayProgress(479, { start: '08:00', end: '08:00' }),
    classDayProgress(480, { start: '08:00', end: '08:00' }),
  ]).toEqual([0, 1]);
});

test.each([
  ['2025-04-22', { state: 'classDay', status: { remainingDays: 3 } }, undefined],
  ['2025-04-23', { state: 'classDay', status: { remainingDays: 2 } }, '2025-04-28'],
  ['2025-05-30', { state: 'classDay', status: { isLastDay: true } }, undefined],
])('on %s the next module begins on: %3$s', (day, overview, begins) => {
  const today = dayOverview(plan, at(day));
  expect(today).toMatchObject(overview);
  expect(today.state === 'classDay' && today.nextModule?.date).toBe(begins);
});

test.each([
  ['2025-04-12', { state: 'weekend', next: { date: '2025-04-14', day: 6 }, long: false }],
  ['2025-05-10', { state: 'weekend', next: { date: '2025-05-19', day: 11 }, long: true }],
  ['2025-04-18', { state: 'break', entry: { code: 'F' }, next: { date: '2025-04-22' }, long: false }],
  ['2025-06-03', { state: 'break', entry: { code: 'PRAK1' }, next: undefined, long: true }],
  ['2025-04-04', { state: 'noClass', beforeCourse: true, next: { date: '2025-04-07', day: 1 }, long: false }],
  ['2025-06-24', { state: 'noClass', beforeCourse: false, next: undefined, long: true }],
])('without class %s is %j', (day, overview) => {
  expect(dayOverview(plan, at(day))).toMatchObject(overview);
});

test('without a plan there is nothing to say, also at the weekend', () => {
  for (const none of [null, undefined, { entries: [] }]) {
    expect(dayOverview(none, at('2025-04-12'))).toEqual({ state: 'noSchedule', date: '2025-04-12' });
    expect(nextClassDay(none, '2025-04-12')).toBeUndefined();
    expect(planEvents(none, '2025-01-01', '2025-12-31')).toEqual([]);
  }
});

test('events that touch the days come by date, also those that began before', () => {
  const codes = (from: string, to: string) =>
    planEvents(plan, from, to).map((event) => (event.kind === 'moduleExam' ? event.module.code : event.entry.code));
  expect(codes('2025-06-20', '2025-06-30')).toEqual(['PRAK1', 'IHK']);
  expect(codes('2025-04-21', '2025-05-12')).toEqual(['F', 'LF1', 'U']);
  expect(codes('2025-07-01', '2025-07-01')).toEqual(['LF2']);
});

test('a day of the plan is written in full', () => {
  expect([planDate('2025-04-07', 'de'), planDate('2025-04-07', 'en')]).toEqual(['07.04.2025', '04/07/2025']);
});
