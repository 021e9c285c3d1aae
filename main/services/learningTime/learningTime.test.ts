/*
 * Tests the counting of learned seconds, from the tracker's ticks through the stored file to the
 * totals. Where a test needs a tracker with a file in memory, start() builds it and returns the
 * objects that steer idle time, window and save failures. Time goes by only through pass() or a
 * set clock, and the outcome is read through totals(), as the window would get it. The clock
 * begins just before midnight in Berlin, so a few ticks reach the next day. The last two tests
 * call the pure functions directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SecureJsonFile } from '../../storage/secureJsonFile';
import { SecureStorage } from '../../storage/secureStorage';
import {
  readStoredLearningTime,
  unitedLearningTime,
  withAttendance,
  withDays,
  type LearningTimeFile,
} from './learningTimeFile';
import { LearningTimeTracker } from './learningTimeTracker';
import { learningTimeTotals } from './totals';

// A Sunday, twelve seconds before midnight in Berlin.
const sunday = Date.parse('2026-03-08T22:59:48Z');
// The tracker takes Date.now when it is built, so the fake clock has to be in place before start()
// runs.
beforeEach(() => vi.useFakeTimers({ now: sunday }));
afterEach(() => vi.useRealTimers());

/** A tracker whose file lives in memory. */
function start() {
  let value: LearningTimeFile | undefined;
  const file = {
    broken: false,
    read: () => Promise.resolve(value),
    transaction: () => Promise.reject(new Error('EBUSY')),
    update: vi.fn((change: (old: LearningTimeFile | undefined) => LearningTimeFile | undefined) => {
      // Looked up at each call, so a test can let saving fail and recover midway. The rejection
      // comes before the change runs, so the value stays as it was.
      if (file.broken) return Promise.reject(new Error('EBUSY'));
      value = change(value);
      // True stands for saved: flush() calls onChange only when a hand-over answers this.
      return Promise.resolve(true);
    }),
  };
  const person = { idle: 0, active: true };
  const onChange = vi.fn();
  const tracker = new LearningTimeTracker({
    file,
    idleSeconds: () => person.idle,
    windowActive: () => person.active,
    onChange,
    log: () => undefined,
  });
  tracker.start();
  const learned = async (account = '7') => (await tracker.totals(account)).activity;
  return { tracker, file, person, onChange, learned };
}
/**
 * The async form also lets promises settle between ticks, which matters because a tick starts its
 * flush without waiting for it.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

test('counts while somebody learns, and gives each second to its Berlin day', async () => {
  const { tracker, person, learned } = start();
  tracker.setContext('practice', '7');
  await pass(5);
  await pass(20);
  // The first tick, at 5 seconds, has no earlier one to measure from and counts nothing. The tick
  // at 10 seconds falls on 23:59:58 and gives 5 seconds to Sunday; those at 15, 20 and 25 give 15
  // to Monday.
  expect(await learned()).toEqual([
    { date: '2026-03-08', seconds: 5 },
    { date: '2026-03-09', seconds: 15 },
  ]);
  // 120 is the limit itself and already stops the count; with 119 it is the inactive window that
  // stops it.
  person.idle = 120;
  await pass(10);
  Object.assign(person, { idle: 119, active: false });
  await pass(10);
  person.active = true;
  // The computer slept: no more than two ticks count.
  vi.setSystemTime(Date.now() + 3_600_000);
  // The gap of 3605 seconds is cut to 10, so Monday's 15 become 25.
  await pass(5);
  expect((await learned()).at(-1)).toEqual({ date: '2026-03-09', seconds: 25 });
});

test('each second is counted once, for who learned', async () => {
  const { tracker, file, learned } = start();
  // Whose sign-in it is becomes known later.
  tracker.setContext('practice', undefined);
  await pass(10);
  tracker.identify('7');
  await pass(10);
  tracker.follow();
  await pass(10);
  // The 5 seconds counted before identify() go to account 7 with the 10 after it. follow() clears
  // the context, so the last 10 add nothing.
  expect((await learned()).reduce((total, { seconds }) => total + seconds, 0)).toBe(15);

  tracker.setContext('simpleclub', '8');
  file.broken = true;
  await pass(40);
  // The flush at 30 seconds fails and leaves those seconds owed; the other 10 are still pending,
  // and totals() adds both.
  expect((await learned('8'))[0]?.seconds).toBe(40);
  file.broken = false;
  await tracker.flush();
  expect((await learned('8'))[0]?.seconds).toBe(40);
  expect((await learned('7')).reduce((total, { seconds }) => total + seconds, 0)).toBe(15);

  // Somebody else signs in where a sign-in had expired: that is known before the change of the sign-in is followed.
  await pass(10);
  // identify() hands the 10 pending seconds to account 8 before it takes on 9, so follow() finds
  // nothing to give to 9.
  tracker.identify('9');
  tracker.follow();
  expect((await learned('9'))[0]?.seconds ?? 0).toBe(0);
  expect((await learned('8')).reduce((total, { seconds }) => total + seconds, 0)).toBe(50);
});

test('an attendance that cannot be saved is not shown as marked', async () => {
  const log = () => undefined;
  const none = { name: () => '', isAvailable: () => Promise.resolve(false), encrypt: vi.fn(), decrypt: vi.fn() };
  const file = new SecureJsonFile({
    filePath: import.meta.filename,
    storage: new SecureStorage(none, { log }),
    parse: (data) => readStoredLearningTime(data, log),
    log,
  });
  const person = { idleSeconds: () => 0, windowActive: () => true, onChange: log };
  const tracker = new LearningTimeTracker({ file, ...person, log });
  // A rejected transaction becomes false, and the tracker keeps no mark of its own that totals()
  // could show.
  expect(await tracker.setAttendance('7', '2026-03-08', true)).toBe(false);
  expect((await tracker.totals('7')).attendance).toEqual([]);
});

test('writes at most every 30 seconds, and says when it did', async () => {
  const { tracker, file, onChange } = start();
  tracker.setContext('practice', '7');
  await pass(125);
  // Flushes with something to save fall at 30, 60, 90 and 120 seconds; the one that setContext()
  // starts has no days and does not reach update().
  expect(file.update.mock.calls.length).toBeLessThanOrEqual(5);
  expect(onChange).toHaveBeenCalledTimes(file.update.mock.calls.length);
  expect(() => tracker.setContext('tv', '7')).toThrow('no learning context');
});

test('the week begins on Monday, and days ahead are there with nothing', () => {
  const days = {
    '2026-03-02': { practice: 60 },
    '2026-03-08': { simpleclub: 30, practice: 30 },
    '2026-03-09': { practice: 5 },
  };
  expect(learningTimeTotals(days, sunday, [], true)).toMatchObject({
    today: '2026-03-08',
    weekStart: '2026-03-02',
    weekSeconds: 120,
    todaySeconds: 60,
    activity: [{ date: '2026-03-02' }, { date: '2026-03-08' }],
  });
});

test('a stored file keeps what is usable, and its limits', () => {
  const log = vi.fn();
  const stored = {
    format: 1,
    accounts: { '7': { '2026-03-02': { practice: 60 }, '2026-03-03': { practice: -1 } }, x: {} },
    attendance: { '7': ['2026-03-02', '2026-03-02', '2026-02-30'], '8': [] },
  };
  const file = readStoredLearningTime(stored, log);
  expect(file).toEqual({
    format: 1,
    accounts: { '7': { '2026-03-02': { practice: 60 } } },
    attendance: { '7': ['2026-03-02'] },
  });
  // The two are the day with -1 and the account x; attendance days that are dropped do not count
  // here.
  expect(log.mock.calls).toEqual([['2 stored learning-time entries were not usable and are left out.']]);
  expect(readStoredLearningTime({ ...stored, format: 2 }, log)).toBeUndefined();

  expect(withDays(file, '7', { '2026-03-02': { practice: 90_000 } }).accounts['7']?.['2026-03-02']).toEqual({
    practice: 86_400,
  });
  const newer = { format: 1, accounts: { '7': { '2026-03-02': { practice: 60 } }, '8': {} } } as const;
  const day = withDays(undefined, '7', { '2026-03-02': { practice: 40 } });
  expect(unitedLearningTime(day, newer).accounts).toEqual({ '7': { '2026-03-02': { practice: 100 } }, '8': {} });
  const marked = withAttendance(file, '7', '2026-03-01', true);
  expect(marked.attendance).toEqual({ '7': ['2026-03-01', '2026-03-02'] });
  expect(withAttendance(withAttendance(marked, '7', '2026-03-01', false), '7', '2026-03-02', false).attendance).toEqual(
    {},
  );
});
