import type { ExamRecord, ExamResult, ExamsProgress, ExamStatus } from '../../../bridge/exams';
import type { TextKey, Translate } from '../../../texts';
import { dateFormat, fullPlanDayLabel, noon, numberFormat, percentText } from '../../kit/texts/formats';
import type { Tint } from '../../kit/look/tints';
import { clockTime, daysUntil, hoursAndMinutes, liveStatus, timeOf } from '../../workspace/examTimes';
import { berlinClock } from '../../workspace/plan/days';

interface StatusLook {
  readonly label: TextKey;
  readonly tint: Tint;
}

export const statusLooks: Readonly<Record<ExamStatus, StatusLook>> = {
  upcoming: { label: 'exams.status.upcoming', tint: 'blue' },
  open: { label: 'exams.status.open', tint: 'amber' },
  closed: { label: 'exams.status.closed', tint: 'slate' },
  passed: { label: 'exams.status.passed', tint: 'green' },
  failed: { label: 'exams.status.failed', tint: 'red' },
  unknown: { label: 'exams.status.unknown', tint: 'slate' },
};

export function statusLabel({ info, result }: ExamRecord, live: ExamStatus, t: Translate): string {
  // Its end may have come since it was read: whoever was taking it then has not missed it.
  const isTaken = result?.attempts.length || info?.attemptsMade || info?.player === 'resume';
  if (live === 'closed' && !isTaken) return t('exams.status.expired');
  if (live === 'open' && info?.player === 'resume') return t('exams.status.running');
  return t(statusLooks[live].label);
}

export const nameOf = ({ moduleName, title }: Pick<ExamRecord, 'moduleName' | 'title'>): string => moduleName ?? title;

const timeZone = 'Europe/Berlin';
const shortDay: Intl.DateTimeFormatOptions = {
  weekday: 'short',
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  timeZone,
};
const longDay: Intl.DateTimeFormatOptions = {
  weekday: 'long',
  day: 'numeric',
  month: 'long',
  year: 'numeric',
  timeZone,
};
const longPlanDay: Intl.DateTimeFormatOptions = { ...longDay, timeZone: 'UTC' };

type Times = Pick<ExamRecord, 'examDate' | 'info'>;

/** The exam's day: "Mo., 03.03.2025", or "Montag, 3. März 2025". */
export function dateText({ examDate, info }: Times, form: 'short' | 'long'): string | undefined {
  const isShort = form === 'short';
  if (examDate !== undefined) {
    return isShort ? fullPlanDayLabel(examDate) : dateFormat(longPlanDay).format(noon(examDate));
  }
  const start = timeOf(info?.start);
  return start === undefined ? undefined : dateFormat(isShort ? shortDay : longDay).format(start);
}

const dayAndTime: Intl.DateTimeFormatOptions = {
  day: '2-digit',
  month: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  timeZone,
};

/** Between which times the exam can be begun, with their days where it is open for more than one. */
export function windowText({ examDate, info }: Times, t: Translate): string | undefined {
  const [start, end] = [timeOf(info?.start), timeOf(info?.end)];
  if (start !== undefined && end !== undefined && daysUntil(end, start) > 0) {
    const format = dateFormat(dayAndTime);
    return t('exams.window', { start: `${format.format(start)} `, end: ` ${format.format(end)}` });
  }
  // Beside it stands the day of the title, which keeps the old one when the exam is moved.
  const withDay = (time: number): string =>
    examDate === undefined || berlinClock(time).date === examDate ? clockTime(time) : dateFormat(moment).format(time);
  if (start !== undefined && end !== undefined)
    return t('exams.window', { start: withDay(start), end: clockTime(end) });
  if (start !== undefined) return t('exams.windowFrom', { time: withDay(start) });
  return end === undefined ? undefined : t('exams.windowUntil', { time: withDay(end) });
}

export const durationText = (minutes: number | undefined, t: Translate): string | undefined =>
  minutes === undefined ? undefined : hoursAndMinutes(minutes, t);

/** A moment by itself, to the minute. */
export const moment: Intl.DateTimeFormatOptions = {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  timeZone,
};

const twoDigits: Intl.NumberFormatOptions = { maximumFractionDigits: 2 };
export const pointsFigure = (points: number): string => numberFormat(twoDigits).format(points);

export function pointsText(result: ExamResult | undefined, t: Translate): string | undefined {
  if (result?.points === undefined) return undefined;
  const points = pointsFigure(result.points);
  return result.maxPoints === undefined
    ? t('exams.points', { points })
    : t('exams.pointsOf', { points, max: pointsFigure(result.maxPoints) });
}

/** How far a score bar is filled, in percent. */
export const scoreStyle = (percent: number | undefined): number => Math.min(100, Math.max(0, percent ?? 0));

interface ExamFigures {
  readonly judged: number;
  readonly passed: number;
  /** Of all results that name a percentage. */
  readonly average: number | undefined;
  readonly open: number;
  readonly upcoming: number;
}

export function examFigures(exams: readonly ExamRecord[], now: number): ExamFigures {
  const count = (status: ExamStatus): number => exams.filter((exam) => liveStatus(exam, now) === status).length;
  const percents = exams.flatMap(({ result }) => result?.percent ?? []);
  const passed = count('passed');
  return {
    judged: passed + count('failed'),
    passed,
    average: percents.length > 0 ? percents.reduce((sum, each) => sum + each, 0) / percents.length : undefined,
    open: count('open'),
    upcoming: count('upcoming'),
  };
}

/** The whole list in one line. */
export function summaryText(exams: readonly ExamRecord[], now: number, t: Translate): string {
  const { judged, passed, average, open, upcoming } = examFigures(exams, now);
  const parts = [
    judged > 0 && t('exams.summaryPassedOf', { passed, judged }),
    average !== undefined && t('exams.summaryAverage', { percent: percentText(average) }),
    open > 0 && t('exams.summaryOpen', { count: open }),
    upcoming > 0 && t('exams.summaryUpcoming', { count: upcoming }),
  ].filter((part) => part !== false);
  return parts.length > 0 ? parts.join(' · ') : t('exams.count', { count: exams.length });
}

export function progressText(progress: ExamsProgress | null, t: Translate): string {
  switch (progress?.phase) {
    case 'listing':
      return t('exams.progressFound', { count: progress.total });
    case 'details':
      return t('exams.progressReading', { current: progress.current, total: progress.total });
    default:
      return t('exams.progressSearching');
  }
}
