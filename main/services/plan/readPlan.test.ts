/*
 * Checks the readers of stored plans, setup states and older plan files with one valid sample
 * each, changed in one place at a time. The cases show how far damage spreads: a bad row costs the
 * whole plan, a bad plan only itself, and a bad state the whole account.
 */
import { expect, test, vi } from 'vitest';
import { AccountSchedules } from './accountSchedules';
import { readCourseSchedule, readCourseSetupData, readFirstRunState, readSchedules } from './readPlan';

const entry = { from: '2025-03-03', to: '2025-03-14', code: 'A', title: 'Erstes', kind: 'module' };
const schedule = { entries: [entry] };
const state = {
  status: 'started',
  step: 'course',
  course: { id: '12', title: 'FISI' },
  theme: 'dark',
  language: 'de',
  ai: false,
  notifications: true,
};

// Each change breaks one rule: a day that does not exist, an end one day before the start of
// 2025-03-03, an empty code, one day over the limit of 400, a fraction, a date in another notation
// and an unknown kind.
test.each([
  [{ from: '2025-02-30' }],
  [{ to: '2025-03-02' }],
  [{ code: '' }],
  [{ days: 401 }],
  [{ days: 1.5 }],
  [{ examDate: '14.03.2025' }],
  [{ kind: 'party' }],
])('a row with %j makes a plan unusable', (change) => {
  // The first row stays valid, which shows that the second alone is enough to lose the plan.
  expect(readCourseSchedule({ entries: [entry, { ...entry, ...change }] })).toBeUndefined();
});

test('a plan keeps what is valid around its rows', () => {
  const hours = { start: '08:00', end: '16:15' };
  const stored = { ...schedule, title: 'FISI', issued: '2025-02-01', classHours: hours };
  expect(readCourseSchedule({ ...stored, more: 1 })).toEqual(stored);
  // Unlike a bad row, these fields are dropped one by one; the class hours fail because 17:00 is
  // not before 16:15.
  const odd = { title: 7, issued: 'gestern', classHours: { start: '17:00', end: '16:15' } };
  expect(readCourseSchedule({ ...schedule, ...odd })).toEqual(schedule);
  expect(readCourseSchedule({ entries: [] })).toBeUndefined();
});

// A missing course differs from null, which would be a valid answer for no course. `local-1` fails
// because a UUID has to follow the prefix.
test.each([
  [{ step: 'end' }],
  [{ ai: 'yes' }],
  [{ course: undefined }],
  [{ course: { id: 'local-1', title: 'x' } }],
  [{ course: { id: '12', title: 'a\nb' } }],
])('a setup state with %j is none', (change) => {
  expect(readFirstRunState({ ...state, ...change })).toBeUndefined();
});

test('what is damaged in the stored setups goes alone', () => {
  const source = {
    kind: 'local',
    fileName: 'a.pdf',
    documentTitle: 'a',
    courseId: '1',
    digest: 'a'.repeat(64),
    path: [],
  };
  const plan = { schedule, extracted: schedule, fileName: 'a.pdf', importedAt: '2025-03-01T10:00:00Z', source };
  const kept = { course: { id: '1', title: 'Eins' }, plan };
  // Only the first survives: the second lies under key 2 but belongs to course 1, and the third
  // has a digest that is not 64 hex digits.
  const plans = {
    1: kept,
    2: kept,
    3: { course: { id: '3', title: 'Drei' }, plan: { ...plan, source: { ...source, courseId: '3', digest: 'x' } } },
  };
  // Account 7 loses its active course together with plan 3. Account 8 goes despite good plans
  // because its state is empty, and `x` is no account id.
  const data = {
    format: 1,
    accounts: { 7: { state, plans, activeCourse: '3' }, 8: { state: {}, plans }, x: { state, plans: {} } },
  };
  expect(readCourseSetupData(data)).toEqual({
    format: 1,
    accounts: { 7: { state, plans: { 1: kept }, activeCourse: null } },
  });
  expect(readCourseSetupData({ ...data, format: 2 })).toBeUndefined();
});

test('plans from before the setup: each account has its own, and one without an account is hidden', async () => {
  const log = vi.fn();
  const plan = { schedule, fileName: 'a.pdf', importedAt: '2024-01-01' };
  const schedules = (value: unknown) =>
    new AccountSchedules({ read: () => Promise.resolve(readSchedules(value, log)) });
  // The plan of account 8 is unusable, so that account is told of a hidden one, while account 7
  // gets its own.
  const file = { format: 2, plans: { 7: plan, 8: {} }, earlier: true };
  expect(await schedules(file).get('7')).toEqual({ plan, earlierPlanHidden: false });
  expect(await schedules(file).get('8')).toEqual({ plan: null, earlierPlanHidden: true });
  expect(log).not.toHaveBeenCalled();
  expect(await schedules({ schedule, fileName: 'a.pdf' }).get('7')).toEqual({ plan: null, earlierPlanHidden: true });
  // The count covers the whole test, so the one call comes from the file without a format just
  // above.
  expect(log).toHaveBeenCalledOnce();
  expect(await schedules('?').get('7')).toEqual({ plan: null, earlierPlanHidden: false });
});
