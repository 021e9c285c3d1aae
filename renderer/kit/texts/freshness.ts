import type { Translate } from '../../../texts';
import { dateFormat, planDayLabel } from './formats';
import { translate } from './texts';

const minute = 60_000;

/** How long what was read from a source counts as fresh. */
const limits = { inbox: 15 * minute, exams: 75 * minute, materials: 75 * minute } as const;
export type PolledSource = keyof typeof limits;

/** Whether a source was read too long ago; one that was never read is not stale. */
export const sourceStale = (
  source: PolledSource,
  state: { readonly checkedAt: number | null } | null | undefined,
  now: number,
): boolean => typeof state?.checkedAt === 'number' && now - state.checkedAt > limits[source];

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** The local calendar day of a time, as "YYYY-MM-DD". */
export function localDay(at: number | Date): string {
  const date = new Date(at);
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

export const readToday = (at: number | Date, now: number | Date): boolean => localDay(at) === localDay(now);

const clock: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };

export interface Freshness {
  readonly day: 'today' | 'yesterday' | 'earlier';
  /** The time of day. */
  readonly time: string;
}

/** On which day something was read, seen from now, and at what time. */
export function freshnessWhen(at: number | Date, now: number | Date): Freshness {
  const yesterday = new Date(now);
  yesterday.setDate(yesterday.getDate() - 1);
  const day = readToday(at, now) ? 'today' : readToday(at, yesterday) ? 'yesterday' : 'earlier';
  return { day, time: dateFormat(clock).format(at) };
}

/** Says how old a reading is. */
export function staleText(at: number | Date, now: number | Date, t: Translate = translate): string {
  const { day, time } = freshnessWhen(at, now);
  if (day === 'yesterday') return t('today.asOfYesterday', { time });
  return t('today.asOf', { when: day === 'today' ? time : planDayLabel(localDay(at)) });
}
