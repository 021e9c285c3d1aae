import { dateFormat } from '../../kit/texts/formats';

const time: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };
const day: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit' };
const fullDay: Intl.DateTimeFormatOptions = { ...day, year: 'numeric' };

/** The time of today, else the day; empty where neither is known. */
export function whenLabel(at: string | null, now: Date): string {
  const when = new Date(at ?? NaN);
  if (Number.isNaN(when.getTime())) return '';
  if (when.toDateString() === now.toDateString()) return dateFormat(time).format(when);
  return dateFormat(when.getFullYear() === now.getFullYear() ? day : fullDay).format(when);
}
