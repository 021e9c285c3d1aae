import { berlinClock, dayNumber, dayOfNumber } from '../../workspace/plan/days';

const hourOf = (time: Date): number => Math.floor(berlinClock(time).minutes / 60);

/** How to greet at this hour. */
export function dailyMode(time: Date): 'morning' | 'day' | 'evening' {
  const hour = hourOf(time);
  if (hour < 10) return 'morning';
  return hour < 18 ? 'day' : 'evening';
}

export type Phase = 'morning' | 'day' | 'night';

/** Where the sun stands, roughly. */
export function dailyPhase(time: Date): Phase {
  const hour = hourOf(time);
  if (hour < 6 || hour >= 18) return 'night';
  return hour < 10 ? 'morning' : 'day';
}

/** The calendar week of a day "YYYY-MM-DD": that of its Thursday. */
export function isoWeek(day: string): number {
  const number = dayNumber(day);
  // Day 0 was a Thursday.
  const thursday = number - ((number + 3) % 7) + 3;
  return Math.floor((thursday - dayNumber(`${dayOfNumber(thursday).slice(0, 4)}-01-01`)) / 7) + 1;
}
