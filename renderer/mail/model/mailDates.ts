/*
 * Turns a mail's date into a short or a long text, and holds the day comparisons that the grouping
 * shares. Both texts start from momentOf and fall back to the mail's own dateLabel where it gives
 * nothing. Days are compared in local time.
 */
import type { MailDetail, MailSummary } from '../../../bridge/mail';
import type { Translate } from '../../../texts';
import { dateFormat } from '../../kit/texts/formats';

type Dated = Pick<MailSummary | MailDetail, 'date' | 'dateLabel'>;

const time: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit' };
const dayAndMonth: Intl.DateTimeFormatOptions = { day: '2-digit', month: '2-digit' };
const fullDate: Intl.DateTimeFormatOptions = { ...dayAndMonth, year: 'numeric' };
const long: Intl.DateTimeFormatOptions = { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric', ...time };

/** When the mail came; undefined where the platform's label could not be read. */
export function momentOf({ date }: Dated): Date | undefined {
  // An unreadable string does not throw here: it gives a Date whose time is NaN, which the next
  // line turns into undefined.
  const moment = date === undefined ? undefined : new Date(date);
  return moment && !Number.isNaN(moment.getTime()) ? moment : undefined;
}

export const sameDay = (one: Date, other: Date): boolean =>
  one.getFullYear() === other.getFullYear() && one.getMonth() === other.getMonth() && one.getDate() === other.getDate();

/** The same time of day, one calendar day earlier. */
export function dayBefore(moment: Date): Date {
  const before = new Date(moment);
  // Day 0 rolls back into the month before, so 1 March becomes the last of February. Taking off 24
  // hours instead would shift the time of day when the clocks change.
  before.setDate(before.getDate() - 1);
  return before;
}

/** As short as the list has room for. */
export function shortDate(mail: Dated, now: Date, t: Translate): string {
  const moment = momentOf(mail);
  if (!moment) return mail.dateLabel;
  if (sameDay(moment, now)) return dateFormat(time).format(moment);
  if (sameDay(moment, dayBefore(now))) return t('mail.yesterday');
  return dateFormat(moment.getFullYear() === now.getFullYear() ? dayAndMonth : fullDate).format(moment);
}

export function longDate(mail: Dated): string {
  const moment = momentOf(mail);
  return moment ? dateFormat(long).format(moment) : mail.dateLabel;
}
