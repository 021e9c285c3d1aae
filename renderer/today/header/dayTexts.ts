/*
 * Turns a day's overview into the sentences of the header. The translate function is passed in, so
 * these are plain functions that need no hook. On a day off, dayOffText gives the reason and
 * continuesText the way on; before a course the first already names the date and module, so the
 * second stays silent.
 */
import type { Translate } from '../../../texts';
import { dateFormat, planDayLabel } from '../../kit/texts/formats';
import type { DayOverview, InModule } from '../../workspace/plan/today';

/**
 * Excluding the other two states lets the functions below read next without a check of the state.
 */
type DayOff = Exclude<DayOverview, { readonly state: 'noSchedule' | 'classDay' }>;

/**
 * The label is built from a UTC instant and must be formatted in UTC too, or the hour would shift
 * with the computer's zone. "8:15" is padded to "08:15" first, because the ISO form needs two
 * digits.
 */
const clock: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit', timeZone: 'UTC' };

/** A time "HH:MM" as the language writes it. */
const clockLabel = (time: string): string =>
  dateFormat(clock).format(new Date(`1970-01-01T${time.padStart(5, '0')}:00Z`));

/** How far the day's classes are. */
export function sessionText({ session, classHours }: InModule, t: Translate): string {
  const [start, end] = [clockLabel(classHours.start), clockLabel(classHours.end)];
  if (session === 'before') return t('today.classBefore', { start, end });
  return session === 'running' ? t('today.classRunning', { end }) : t('today.classOver');
}

export const dayText = ({ day, totalDays: total, isLastDay }: InModule, t: Translate): string =>
  t(isLastDay ? 'today.lastDay' : 'today.dayOf', { day, total });

/** Why there are no classes today. */
export function dayOffText(overview: DayOff, t: Translate): string {
  if (overview.state === 'weekend') return t('today.weekend');
  if (overview.state === 'noClass') {
    const { beforeCourse, next } = overview;
    // Before a course, but with no known first day, the general sentence has to do.
    if (!beforeCourse || !next) return t('today.noClass');
    return t('today.courseStarts', { date: planDayLabel(next.date), module: next.module.title });
  }
  // Weekend and noClass have returned, so only a break is left, and only that carries an entry.
  const { kind, title, from, to } = overview.entry;
  switch (kind) {
    case 'holiday':
      return t('today.holiday', { title });
    case 'internship':
      return t('today.internshipUntil', { date: planDayLabel(to) });
    case 'exam':
      return t('today.ihkExam', { title });
    default:
      // An entry of a single day shows its own title; a longer one shows the day it ends.
      return from === to ? title : t('today.vacationUntil', { date: planDayLabel(to) });
  }
}

/** When classes go on, and with what. */
export function continuesText(overview: DayOff, t: Translate): string | undefined {
  const { next } = overview;
  if (!next || (overview.state === 'noClass' && overview.beforeCourse)) return undefined;
  const date = planDayLabel(next.date);
  const { title, totalDays: total } = next.module;
  // Day 4 of 10 continues a module and names the day; day 1 starts one and names its title.
  return next.day > 1
    ? t('today.continuesDay', { date, day: next.day, total })
    : t('today.continuesModule', { date, module: title });
}
