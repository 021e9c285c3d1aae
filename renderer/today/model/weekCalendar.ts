/*
 * Builds the seven days of the current Berlin week and drops every known event into its day. The
 * sources are the class plan, the exam records and the open reports, each handing its events to a
 * shared `on` callback that finds the day's list. Only after all of them have run is each day
 * sorted. Days are "YYYY-MM-DD" text, compared as text and turned into day numbers for counting.
 */
import type { ExamRecord } from '../../../bridge/exams';
import type { ClassSchedule } from '../../../bridge/plan';
import type { BerichtsheftSummary } from '../../../bridge/workspace';
import { openReports } from '../../workspace/agenda';
import { liveStatus, timeOf } from '../../workspace/examTimes';
import { berlinClock, dayNumber, dayOfNumber, isWeekend } from '../../workspace/plan/days';
import { planEvents } from '../../workspace/plan/events';
import { scheduleModules } from '../../workspace/plan/modules';
import { examDay, planExams } from '../../workspace/plan/planExams';
import { defaultClassHours } from '../../workspace/plan/today';

/** The kinds in the order in which they stand at the same time of day. */
const kinds = ['break', 'class', 'exam', 'planExam', 'ihkExam', 'report'] as const;

export interface CalendarEvent {
  readonly id: string;
  readonly kind: (typeof kinds)[number];
  readonly title?: string;
  /** "HH:MM", as are the others. */
  readonly startTime?: string;
  readonly endTime?: string;
  /** Which of its module's class days it is, from 1. */
  readonly day?: number;
  readonly totalDays?: number;
  /** The calendar week of a report. */
  readonly week?: number | undefined;
  /** A navigation target as text. */
  readonly target?: string;
}

export interface CalendarDay {
  readonly date: string;
  readonly today: boolean;
  readonly events: readonly CalendarEvent[];
}

export interface WeekCalendar {
  /** The Monday. */
  readonly start: string;
  readonly days: readonly CalendarDay[];
}

interface Known {
  readonly now: number;
  readonly schedule: ClassSchedule | null | undefined;
  readonly exams: readonly ExamRecord[];
  readonly berichtsheft: BerichtsheftSummary | null | undefined;
}

/**
 * Adds an event to a day; days outside the week are ignored, so callers need not check the range.
 */
type On = (date: string, event: CalendarEvent) => void;

const twoDigits = (value: number): string => String(Math.floor(value)).padStart(2, '0');

/** The time of day in Berlin, "HH:MM". */
function clockOf(instant: string | undefined): string | undefined {
  const time = timeOf(instant);
  if (time === undefined) return undefined;
  const { minutes } = berlinClock(time);
  // Minutes since midnight: 450 gives 7.5, cut to "07", and a remainder of "30".
  return `${twoDigits(minutes / 60)}:${twoDigits(minutes % 60)}`;
}

function addPlan(
  schedule: ClassSchedule,
  exams: readonly ExamRecord[],
  [from, to]: readonly [string, string],
  on: On,
): void {
  const { start: startTime, end: endTime } = schedule.classHours ?? defaultClassHours;
  for (const { code, title, days, totalDays } of scheduleModules(schedule)) {
    for (const [at, date] of days.entries()) {
      // Skipping inside the loop keeps `at` counting from the module's first day, so a module
      // begun last week still shows its true class day.
      if (date < from || date > to) continue;
      on(date, { kind: 'class', id: `class:${code}:${date}`, title, startTime, endTime, day: at + 1, totalDays });
    }
  }
  for (const { date, listed, module } of planExams(schedule, exams)) {
    // A listed exam comes from `addExams` with its own times and target; adding it here too would
    // show it twice.
    if (!listed) on(date, { kind: 'planExam', id: `plan-exam:${module.code}:${date}`, title: module.title });
  }
  for (const event of planEvents(schedule, from, to)) {
    if (event.kind === 'moduleExam') continue;
    const { code, title } = event.entry;
    const isBreak = event.kind === 'break';
    // Clips the event to the week: a vacation from 2026-03-05 to 2026-03-09 in the week of the 2nd
    // runs from the 5th to the 8th, and the weekend check then leaves the 5th and 6th.
    for (
      let day = dayNumber(event.date > from ? event.date : from);
      day <= dayNumber(event.to < to ? event.to : to);
      day++
    ) {
      if (isBreak && isWeekend(day)) continue;
      const date = dayOfNumber(day);
      on(date, { kind: event.kind, id: `${isBreak ? 'break' : 'ihk'}:${code}:${date}`, title });
    }
  }
}

function addExams(exams: readonly ExamRecord[], now: number, today: string, on: On): void {
  for (const exam of exams) {
    const date = examDay(exam);
    // Past exams remain only while they are still open or upcoming; those of today or later stay
    // whatever their status.
    if (date === undefined || (date < today && !['open', 'upcoming'].includes(liveStatus(exam, now)))) continue;
    const { start, end } = exam.info ?? {};
    // One that has been open for days already, or was moved, has no time of its own on its title's day.
    const opened = timeOf(start);
    const isOtherDay = opened !== undefined && berlinClock(opened).date !== date;
    // Both times are dropped together, since an end without its start would mislead. Such an exam
    // then sorts among the events without a time.
    const [startTime, endTime] = isOtherDay ? [] : [clockOf(start), clockOf(end)];
    const target = `exam:${exam.refId}`;
    const title = exam.moduleName ?? exam.title;
    on(date, { kind: 'exam', id: target, title, target, ...(startTime && { startTime }), ...(endTime && { endTime }) });
  }
}

/**
 * Events without a time sort last, as "99:99" is above any real time. At equal times the position
 * in `kinds` decides; it is a single digit, so comparing text is enough.
 */
const sortText = ({ kind, startTime = '99:99' }: CalendarEvent): string => `${startTime} ${kinds.indexOf(kind)}`;

/** The week from Monday to Sunday, with all that is known of it. */
export function buildWeekCalendar({ now, schedule, exams, berichtsheft }: Known): WeekCalendar {
  const today = berlinClock(now).date;
  // Day 0 was a Thursday.
  const monday = dayNumber(today) - ((dayNumber(today) + 3) % 7);
  const dates = Array.from({ length: 7 }, (_, at) => dayOfNumber(monday + at));
  const [start, end] = [dayOfNumber(monday), dayOfNumber(monday + 6)];
  // Each day gets its list up front, so `on` can tell a day of this week from any other.
  const events = new Map<string, CalendarEvent[]>(dates.map((date) => [date, []]));
  const on: On = (date, event) => void events.get(date)?.push(event);
  if (schedule) addPlan(schedule, exams, [start, end], on);
  addExams(exams, now, today, on);
  for (const { report, day } of openReports(berichtsheft)) {
    const target = `report:${report.requestId}`;
    on(day, { kind: 'report', id: target, week: report.calendarWeek, target });
  }
  const days = dates.map((date) => ({
    date,
    today: date === today,
    events: (events.get(date) ?? []).sort((one, other) => sortText(one).localeCompare(sortText(other), 'en')),
  }));
  return { start, days };
}
