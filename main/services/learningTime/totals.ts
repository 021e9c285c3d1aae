/*
 * Turns the days' records into the sums for today and for the week from Monday to Sunday, and into
 * the list of days with learned time. All dates follow from the Berlin day of the given moment.
 */
import { learningContexts, type LearningTimeTotals } from '../../../bridge/learningTime';
import { addDays, todayInBerlin } from '../../ecampus/berlin';
import type { DayRecord, Days } from './learningTimeFile';

const secondsOf = (record: DayRecord = {}): number =>
  learningContexts.reduce((total, context) => total + (record[context] ?? 0), 0);

/** How far the day is from its week's Monday. */
const sinceMonday = (day: string): number => (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;

/** What the window shows of the learned time. */
export function learningTimeTotals(
  days: Days,
  now: number,
  attendance: readonly string[],
  canMarkAttendance: boolean,
): LearningTimeTotals {
  const today = todayInBerlin(now);
  // On Sunday, 2026-03-08, getUTCDay() is 0 and (0 + 6) % 7 is 6, which leads back to Monday,
  // 2026-03-02.
  const weekStart = addDays(today, -sinceMonday(today)) ?? today;
  const week = Array.from({ length: 7 }, (_, at) => {
    const date = addDays(weekStart, at) ?? weekStart;
    // A day without a record, also one still ahead, gives 0.
    return { date, seconds: secondsOf(days[date]) };
  });
  return {
    today,
    todaySeconds: secondsOf(days[today]),
    weekStart,
    weekSeconds: week.reduce((total, { seconds }) => total + seconds, 0),
    days: week,
    activity: Object.entries(days)
      .map(([date, record]) => ({ date, seconds: secondsOf(record) }))
      .filter(({ date, seconds }) => date <= today && seconds > 0),
    attendance,
    canMarkAttendance,
  };
}
