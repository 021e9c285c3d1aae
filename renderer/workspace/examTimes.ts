import type { ExamRecord, ExamStatus } from '../../bridge/exams';
import type { Translate } from '../../texts';
import { dateFormat } from '../kit/texts/formats';
import { translate } from '../kit/texts/texts';
import { berlinClock, dayNumber } from './plan/days';

// When an exam is, how it stands at a moment, and how long that still lasts: what every screen says of exams. Whatever
// zone this computer is set to, the platform lives by Berlin's clock.

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/** The moment that a text names; undefined where there is none. */
export function timeOf(instant: string | undefined): number | undefined {
  const time = instant === undefined ? NaN : Date.parse(instant);
  return Number.isNaN(time) ? undefined : time;
}

/** When a day "YYYY-MM-DD" begins in Berlin. */
export function startOfDay(day: string): number | undefined {
  const time = timeOf(`${day}T00:00:00Z`);
  // It is one or two o'clock there by then.
  return time === undefined ? undefined : time - berlinClock(time).minutes * minute;
}

/** When the exam begins; of one that names only its day, the day's beginning. */
export const startOf = ({ info, examDate }: Pick<ExamRecord, 'info' | 'examDate'>): number | undefined =>
  timeOf(info?.start) ?? (examDate === undefined ? undefined : startOfDay(examDate));

/** The earlier one first; what has no time comes last. */
export function compareTimes(one: number | undefined, other: number | undefined): number {
  if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
  return one - other;
}

/** How many calendar days from now, whatever the hour. */
export const daysUntil = (time: number, now: number): number =>
  dayNumber(berlinClock(time).date) - dayNumber(berlinClock(now).date);

/** How the exam stands now: it begins and ends without being read again. */
export function liveStatus({ status, info }: Pick<ExamRecord, 'status' | 'info'>, now: number): ExamStatus {
  const [start, end] = [timeOf(info?.start), timeOf(info?.end)];
  const isOver = end !== undefined && now > end;
  if (status === 'upcoming' && start !== undefined && now >= start && !isOver) return 'open';
  return (status === 'upcoming' || status === 'open') && isOver ? 'closed' : status;
}

export function hoursAndMinutes(minutes: number, t: Translate = translate): string {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  if (hours === 0) return t('exams.minutes', { minutes: rest });
  return rest === 0 ? t('exams.hours', { hours }) : t('exams.hoursMinutes', { hours, minutes: rest });
}

const wholeMinutes = (span: number): number => Math.max(1, Math.round(span / minute));

export const clockText = (span: number, t: Translate = translate): string => hoursAndMinutes(wholeMinutes(span), t);

const clock: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit', timeZone: 'Europe/Berlin' };

export const clockTime = (time: number): string => dateFormat(clock).format(time);

/** "in 2 Std.", "morgen um 08:00", "in 9 Tagen". */
export function untilText(start: number, now: number, timeKnown: boolean, t: Translate = translate): string {
  const span = start - now;
  if (span < hour) return t('exams.inSpan', { span: t('exams.minutes', { minutes: wholeMinutes(span) }) });
  const days = daysUntil(start, now);
  if (days <= 0) return t('exams.inSpan', { span: clockText(span, t) });
  if (days > 1) return t('exams.inDays', { count: days });
  return timeKnown ? t('exams.tomorrowAt', { time: clockTime(start) }) : t('exams.tomorrow');
}

/** How far a day "YYYY-MM-DD" is away: "heute", "morgen", "in 3 Tagen". */
export function daysText(day: string, today: string, t: Translate = translate): string {
  const days = dayNumber(day) - dayNumber(today);
  if (days <= 0) return t('today.dueToday');
  return days === 1 ? t('exams.tomorrow') : t('exams.inDays', { count: days });
}

/** How long until an exam begins; one that names only its day does not begin at midnight. */
export function untilExamText(
  { info, examDate }: Pick<ExamRecord, 'info' | 'examDate'>,
  now: number,
  timeWanted: boolean,
  t: Translate = translate,
): string | undefined {
  const start = timeOf(info?.start);
  if (start !== undefined) return untilText(start, now, timeWanted, t);
  return examDate === undefined ? undefined : daysText(examDate, berlinClock(now).date, t);
}

/** "noch 45 Min.", "noch 2 Tage". */
export function remainingText(end: number, now: number, t: Translate = translate): string {
  const span = end - now;
  if (span < day) return t('exams.remaining', { span: clockText(span, t) });
  return t('exams.remainingDays', { count: Math.round(span / day) });
}
