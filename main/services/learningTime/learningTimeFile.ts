/*
 * Checks a stored learning-time value and makes changed copies of it. Reading drops single bad
 * entries instead of refusing the whole file, and refuses only an unknown format or missing
 * accounts. New seconds pass through mergedDays(), which adds, and withDays(), which applies the
 * limits; uniting two files uses the same path for each account. The functions leave their
 * arguments as they are, so a caller can go on using the old value when a save fails.
 */
import { learningContexts, type LearningContext } from '../../../bridge/learningTime';
import type { Log } from '../../log';
import { united } from '../../storage/united';
import { fieldsOf, isDay, listOf } from '../values';

/** The seconds of one day, by where they were spent. */
export type DayRecord = Readonly<Partial<Record<LearningContext, number>>>;
/** By Berlin day. */
export type Days = Readonly<Record<string, DayRecord>>;

/** "learning-time.json", by account. */
export interface LearningTimeFile {
  readonly format: 1;
  readonly accounts: Readonly<Record<string, Days>>;
  /** The days on which each trainee marked attendance. */
  readonly attendance?: Readonly<Record<string, readonly string[]>>;
}

const mostDays = 370;
const mostAttendance = 1500;
const daySeconds = 86_400;

const isAccount = (id: string): boolean => /^\d+$/.test(id);

/** Each day once, the earliest first. */
const normalized = (days: readonly unknown[]): readonly string[] =>
  [...new Set(days.filter(isDay))].sort().slice(-mostAttendance);

/** A day with one bad value counts for nothing. */
function readDay(value: unknown): DayRecord | undefined {
  const fields = fieldsOf(value);
  if (!fields) return undefined;
  const record: Partial<Record<LearningContext, number>> = {};
  for (const context of learningContexts) {
    const seconds = fields[context];
    if (seconds === undefined) continue;
    // Written as a negation so that NaN is turned away too; it fails both comparisons.
    if (typeof seconds !== 'number' || !(seconds >= 0 && seconds <= daySeconds)) return undefined;
    if (seconds > 0) record[context] = seconds;
  }
  return Object.keys(record).length > 0 ? record : undefined;
}

export function readStoredLearningTime(value: unknown, log: Log): LearningTimeFile | undefined {
  const file = fieldsOf(value);
  const stored = fieldsOf(file?.['accounts']);
  // Another format is refused as a whole, before anything is logged.
  if (file?.['format'] !== 1 || !stored) return undefined;
  let unusable = 0;
  const accounts: Record<string, Days> = {};
  for (const [id, given] of Object.entries(stored)) {
    const days = isAccount(id) ? fieldsOf(given) : undefined;
    if (!days) {
      unusable++;
      continue;
    }
    const read = Object.entries(days).flatMap(([day, entry]) => {
      const record = /^\d{4}-\d{2}-\d{2}$/.test(day) ? readDay(entry) : undefined;
      return record ? [[day, record] as const] : [];
    });
    unusable += Object.keys(days).length - read.length;
    // An account stays even when none of its days was usable.
    accounts[id] = Object.fromEntries(read);
  }
  if (unusable > 0) log(`${unusable} stored learning-time entries were not usable and are left out.`);
  const attendance = Object.entries(fieldsOf(file['attendance']) ?? {})
    .filter(([id]) => isAccount(id))
    .map(([id, days]) => [id, normalized(listOf(days) ?? [])] as const)
    .filter(([, days]) => days.length > 0);
  return { format: 1, accounts, ...(attendance.length > 0 && { attendance: Object.fromEntries(attendance) }) };
}

const empty: LearningTimeFile = { format: 1, accounts: {} };

/** Both days' seconds together. */
export function mergedDays(one: Days, other: Days, most = Infinity): Days {
  const merged: Record<string, DayRecord> = { ...one };
  for (const [day, added] of Object.entries(other)) {
    // The copy of the file's days is shallow, so the day itself is copied as well; adding to it
    // directly would change the caller's record.
    const record = { ...merged[day] };
    for (const context of learningContexts) {
      const seconds = added[context];
      // The limit holds for each context by itself, not for the day's sum: 60 stored and 90,000
      // added give 86,400. Without a limit given, the sum is left as it is.
      if (seconds !== undefined) record[context] = Math.min((record[context] ?? 0) + seconds, most);
    }
    merged[day] = record;
  }
  return merged;
}

export function withDays(file: LearningTimeFile = empty, account: string, days: Days): LearningTimeFile {
  const merged = Object.entries(mergedDays(file.accounts[account] ?? {}, days, daySeconds));
  // Dates written as year, month and day sort as text in the order of time, so the slice drops the
  // earliest days.
  const latest = merged.sort(([one], [other]) => (one < other ? -1 : 1)).slice(-mostDays);
  return { ...file, accounts: { ...file.accounts, [account]: Object.fromEntries(latest) } };
}

/** The time and the attendance of both files. */
export function unitedLearningTime(earlier: LearningTimeFile, newer: LearningTimeFile): LearningTimeFile {
  const days = Object.entries(newer.accounts);
  // Seconds are added, not compared: 40 and 60 for the same day give 100. Both files must
  // therefore hold different seconds, or they count twice.
  const { accounts } = days.reduce((file, [account, added]) => withDays(file, account, added), earlier);
  const attendance = united(earlier.attendance ?? {}, newer.attendance ?? {}, (one, other) =>
    normalized([...one, ...other]),
  );
  return { format: 1, accounts, attendance };
}

export function withAttendance(
  file: LearningTimeFile = empty,
  account: string,
  day: string,
  present: boolean,
): LearningTimeFile {
  // Takes the account's marks out of the rest, so that an account whose last mark is removed
  // leaves no empty list behind. Marking a day twice changes nothing, since normalized() keeps it
  // once.
  const { [account]: marked = [], ...others } = file.attendance ?? {};
  const days = present ? normalized([...marked, day]) : marked.filter((known) => known !== day);
  return { ...file, attendance: days.length > 0 ? { ...others, [account]: days } : others };
}
