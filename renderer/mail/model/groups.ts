/*
 * Sorts mails into up to four day groups. groupMessages works out yesterday and Monday once from
 * now, gives each mail a key, and labels the groups that got one.
 */
import type { MailSummary } from '../../../bridge/mail';
import type { TextKey, Translate } from '../../../texts';
import { dayBefore, momentOf, sameDay } from './mailDates';

/** The mails of a stretch of days. */
export interface MailGroup {
  readonly id: string;
  readonly label: string;
  readonly messages: readonly MailSummary[];
}

/**
 * This order is the order of the groups in the result, as a Map keeps its insertion order.
 */
const keys = ['today', 'yesterday', 'week', 'older'] as const;
type GroupKey = (typeof keys)[number];

const labels: Readonly<Record<GroupKey, TextKey>> = {
  today: 'mail.groupToday',
  yesterday: 'mail.groupYesterday',
  week: 'mail.groupThisWeek',
  older: 'mail.groupOlder',
};

/**
 * Local midnight of the week's Monday. Sunday is 0 in getDay, so (0 + 6) % 7 goes back 6 days,
 * Wednesday's (3 + 6) % 7 goes back 2, and Monday's 0.
 */
function mondayOf(day: Date): Date {
  const monday = new Date(day.getFullYear(), day.getMonth(), day.getDate());
  monday.setDate(monday.getDate() - ((monday.getDay() + 6) % 7));
  return monday;
}

/** Parts mails by day, each group in the order given; groups without a mail are left out. */
export function groupMessages(messages: readonly MailSummary[], now: Date, t: Translate): readonly MailGroup[] {
  const [yesterday, monday] = [dayBefore(now), mondayOf(now)];
  const keyOf = (mail: MailSummary): GroupKey => {
    const moment = momentOf(mail);
    if (!moment) return 'older';
    if (sameDay(moment, now)) return 'today';
    if (sameDay(moment, yesterday)) return 'yesterday';
    // Yesterday carries the time of day of now, which does no harm as its mails have already
    // returned. A mail dated after today fails the second test and falls under older.
    return moment >= monday && moment < yesterday ? 'week' : 'older';
  };
  const groups = new Map<GroupKey, MailSummary[]>(keys.map((key) => [key, []]));
  for (const mail of messages) groups.get(keyOf(mail))?.push(mail);
  return [...groups]
    .filter(([, found]) => found.length > 0)
    .map(([key, found]) => ({ id: `mail-group-${key}`, label: t(labels[key]), messages: found }));
}
