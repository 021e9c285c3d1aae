import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import type { ClassSchedule } from '../../../bridge/plan';
import { timeOf } from '../examTimes';
import { berlinClock } from './days';
import { moduleExams, type ModuleExam } from './events';

/** A module's code as the exams name it: "FISI25A_NET2" is "NET2". */
export const moduleCodeOf = (code: string): string =>
  code
    .slice(code.lastIndexOf('_') + 1)
    .trim()
    .toUpperCase();

/** The exam's day in Berlin; none while it has no date. */
export function examDay({ examDate, info }: ExamRecord): string | undefined {
  const start = timeOf(info?.start);
  return examDate ?? (start === undefined ? undefined : berlinClock(start).date);
}

const finished: readonly ExamStatus[] = ['closed', 'passed', 'failed'];

/** Whether it was over by then, as far as one knows. */
function wasBefore(exam: ExamRecord, day: string): boolean {
  const written = exam.result?.attempts.flatMap(({ date }) => timeOf(date) ?? []) ?? [];
  const days = [examDay(exam) ?? [], written.map((time) => berlinClock(time).date)].flat();
  return finished.includes(exam.status) && days.length > 0 && days.every((one) => one < day);
}

/**
 * The listed exam of a module. One that was over before the module began is another one: a trial run, or last year's.
 * Where several are left, such as a second try, the day decides.
 */
export function examOfPlan(exams: readonly ExamRecord[], { code, date, module }: PlannedExam): ExamRecord | undefined {
  const ofModule = exams.filter(
    (exam) => exam.moduleCode?.trim().toUpperCase() === code && !wasBefore(exam, module.from),
  );
  const found = ofModule.length > 1 ? ofModule.filter((exam) => examDay(exam) === date) : ofModule;
  return found.length === 1 ? found[0] : undefined;
}

interface PlannedExam extends ModuleExam {
  readonly code: string;
}

export interface PlanExam extends PlannedExam {
  /** The same exam on the platform, which knows it better. */
  readonly listed: ExamRecord | undefined;
}

/** The module exams of the plan, each with what the platform lists for it. */
export function planExams(schedule: ClassSchedule, exams: readonly ExamRecord[]): readonly PlanExam[] {
  const planned = moduleExams(schedule).map((exam) => ({ ...exam, code: moduleCodeOf(exam.module.code) }));
  const times = new Map<string, number>();
  for (const { code } of planned) times.set(code, (times.get(code) ?? 0) + 1);
  return planned.map((exam) => ({
    ...exam,
    listed: times.get(exam.code) === 1 ? examOfPlan(exams, exam) : undefined,
  }));
}
