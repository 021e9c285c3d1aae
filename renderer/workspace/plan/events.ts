import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import type { Language } from '../../../texts';
import { scheduleModules, type ScheduleModule } from './modules';

export interface ModuleExam {
  readonly date: string;
  readonly module: ScheduleModule;
}

/** An entry of the plan with its first day and its last. */
export interface EntryDays {
  readonly date: string;
  readonly to: string;
  readonly entry: ScheduleEntry;
}

export type PlanEvent =
  | ({ readonly kind: 'moduleExam' } & ModuleExam)
  | ({ readonly kind: 'ihkExam' } & EntryDays)
  /** Holidays, vacation or an internship. */
  | ({ readonly kind: 'break' } & EntryDays);

const daysOf = (entry: ScheduleEntry): EntryDays => ({ date: entry.from, to: entry.to, entry });

export const moduleExams = (schedule: ClassSchedule): readonly ModuleExam[] =>
  scheduleModules(schedule).flatMap((module) =>
    module.examDate === undefined ? [] : [{ date: module.examDate, module }],
  );

export const ihkExams = (schedule: ClassSchedule): readonly EntryDays[] =>
  schedule.entries.filter(({ kind }) => kind === 'exam').map(daysOf);

const breaks = (schedule: ClassSchedule): readonly EntryDays[] =>
  schedule.entries.filter(({ kind }) => kind !== 'module' && kind !== 'exam').map(daysOf);

/** The exams and breaks that touch these days, by their first day. */
export function planEvents(schedule: ClassSchedule | null | undefined, from: string, to: string): readonly PlanEvent[] {
  if (!schedule) return [];
  const events: readonly PlanEvent[] = [
    ...moduleExams(schedule).map((exam) => ({ kind: 'moduleExam' as const, ...exam })),
    ...ihkExams(schedule).map((exam) => ({ kind: 'ihkExam' as const, ...exam })),
    ...breaks(schedule).map((pause) => ({ kind: 'break' as const, ...pause })),
  ];
  const lastDay = (event: PlanEvent): string => (event.kind === 'moduleExam' ? event.date : event.to);
  return events
    .filter((event) => event.date <= to && lastDay(event) >= from)
    .sort((one, other) => (one.date === other.date ? 0 : one.date < other.date ? -1 : 1));
}

/** A day of the plan in full, as the language writes it. */
export function planDate(date: string, language: Language): string {
  const [year = '', month = '', day = ''] = date.split('-');
  return language === 'en' ? `${month}/${day}/${year}` : `${day}.${month}.${year}`;
}
