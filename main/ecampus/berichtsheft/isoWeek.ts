import { addDays } from '../berlin';

const weekMs = 7 * 86_400_000;

/** The calendar week that a day lies in, and the year that this week belongs to: that of its Thursday. */
export function isoWeekOf(day: string): { readonly week: number; readonly year: number } {
  const weekday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;
  const thursday = new Date(`${addDays(day, 3 - weekday) ?? day}T00:00:00Z`);
  const year = thursday.getUTCFullYear();
  return { week: Math.floor((thursday.getTime() - Date.UTC(year, 0, 1)) / weekMs) + 1, year };
}
