/*
 * Turns a report entry and its days into the words and colours shown for it. Dates arrive as
 * strings, pass through noon and are printed by one of the formats below, all fixed to UTC so that
 * the machine's time zone does not shape the output. Wording comes from the caller's translate
 * function, and the statuses table ties a status to its text key and tint. The yes-or-no checks
 * compare date strings directly and take today from the caller.
 */
import type { BerichtsheftEntry } from '../../bridge/berichtsheft';
import type { Translate } from '../../texts';
import { dateFormat, noon } from '../kit/texts/formats';
import type { Tint } from '../kit/look/tints';

type Entry = BerichtsheftEntry;

const period: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'short', year: 'numeric', timeZone: 'UTC' };
const due: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit', year: 'numeric', timeZone: 'UTC' };
const longDay: Intl.DateTimeFormatOptions = { weekday: 'long', day: '2-digit', month: '2-digit', timeZone: 'UTC' };
const dayAndMonth: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit', timeZone: 'UTC' };
const longWeekday: Intl.DateTimeFormatOptions = { weekday: 'long', timeZone: 'UTC' };
const shortWeekday: Intl.DateTimeFormatOptions = { weekday: 'short', timeZone: 'UTC' };

export const periodText = ({ periodStart, periodEnd, periodLabel }: Entry): string =>
  periodStart && periodEnd ? dateFormat(period).formatRange(noon(periodStart), noon(periodEnd)) : periodLabel;

/**
 * No entry gives the general word for a report. An entry without a calendar week falls back to its
 * period, and that again to its label when a start or end is missing.
 */
export function weekLabel(entry: Entry | undefined, t: Translate): string {
  if (!entry) return t('berichtsheft.report');
  return entry.calendarWeek === undefined ? periodText(entry) : t('berichtsheft.week', { number: entry.calendarWeek });
}

export const dueText = (day: string): string => dateFormat(due).format(noon(day));

/** "Freitag, 27.02." */
export const dayTitle = (day: string): string => dateFormat(longDay).format(noon(day));
/** "Fr 27.02." */
export const shortDay = (day: string): string => `${weekdayShort(day)} ${dateFormat(dayAndMonth).format(noon(day))}`;
export const weekday = (day: string): string => dateFormat(longWeekday).format(noon(day));
/**
 * shortDay above may name this constant early, since it is read only when shortDay is called.
 */
const weekdayShort = (day: string): string => dateFormat(shortWeekday).format(noon(day));
export const dayNames = (days: readonly string[]): string => days.map(weekdayShort).join(', ');

/**
 * Looked up by status without a fallback, so a status that has no row here would throw in
 * statusTint.
 */
const statuses = {
  new: { text: 'berichtsheft.status.new', tint: 'blue' },
  in_progress: { text: 'berichtsheft.status.inProgress', tint: 'amber' },
  submitted: { text: 'berichtsheft.status.submitted', tint: 'violet' },
  accepted: { text: 'berichtsheft.status.accepted', tint: 'green' },
  rejected: { text: 'berichtsheft.status.rejected', tint: 'red' },
  unknown: { text: 'berichtsheft.status.unknown', tint: 'slate' },
} as const;

export const statusTint = ({ status }: Entry): Tint => statuses[status].tint;

/**
 * The entry's own label counts only for an unknown status; if it is empty, the translated text
 * steps in.
 */
export const statusText = ({ status, statusLabel }: Entry, t: Translate): string =>
  (status === 'unknown' && statusLabel) || t(statuses[status].text);

export const isEditable = ({ requestId, actions }: Entry): boolean => Boolean(requestId && actions.edit);

/**
 * Strings compare in date order only while written year first with padded parts. An entry due
 * today is not overdue yet.
 */
export const isOverdue = (entry: Entry, today: string): boolean =>
  isEditable(entry) && entry.dueDate !== undefined && entry.dueDate < today;

/**
 * Both ends belong to the week; without either of them the answer is false.
 */
export const isThisWeek = ({ periodStart, periodEnd }: Entry, today: string): boolean =>
  periodStart !== undefined && periodEnd !== undefined && periodStart <= today && today <= periodEnd;

export function listSummary(entries: readonly Entry[], t: Translate): string {
  const open = entries.filter(({ actions }) => actions.edit).length;
  const rest = open === 0 ? t('berichtsheft.allSubmitted') : t('berichtsheft.openCount', { count: open });
  return `${t('berichtsheft.weeks', { count: entries.length })} · ${rest}`;
}
