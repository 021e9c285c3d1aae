import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import { dayOfNumber, daysBetween, isWeekend } from './days';

/** A module of the course plan with its class days. */
export interface ScheduleModule {
  readonly code: string;
  readonly title: string;
  /** The first class day and the last. */
  readonly from: string;
  readonly to: string;
  readonly totalDays: number;
  readonly days: readonly string[];
  readonly examDate?: string;
}

export interface NextClassDay {
  readonly date: string;
  readonly module: ScheduleModule;
  /** Which of the module's class days it is, from 1. */
  readonly day: number;
}

/** Whether nobody learns on these days: an internship is no break. */
const isBreak = ({ kind }: ScheduleEntry): boolean => kind === 'holiday' || kind === 'vacation';

/** Rows of one code make one module, whatever stands between them but another module. */
function moduleRows({ entries }: ClassSchedule): readonly (readonly ScheduleEntry[])[] {
  const groups: ScheduleEntry[][] = [];
  for (const entry of entries) {
    if (entry.kind !== 'module') continue;
    const group = groups.at(-1);
    if (group?.[0]?.code === entry.code) group.push(entry);
    else groups.push([entry]);
  }
  return groups;
}

function moduleOf(rows: readonly ScheduleEntry[], breakDays: ReadonlySet<number>): ScheduleModule | undefined {
  const numbers = new Set(rows.flatMap(daysBetween).filter((day) => !isWeekend(day) && !breakDays.has(day)));
  const days = [...numbers].sort((one, other) => one - other).map(dayOfNumber);
  const [row, from, to] = [rows[0], days[0], days.at(-1)];
  if (!row || from === undefined || to === undefined) return undefined;
  const examDate = rows.findLast((one) => one.examDate !== undefined)?.examDate;
  return {
    code: row.code,
    title: row.title,
    from,
    to,
    totalDays: days.length,
    days,
    ...(examDate === undefined ? {} : { examDate }),
  };
}

// Screens ask whenever they draw; a plan never changes, a new one takes its place.
const known = new WeakMap<ClassSchedule, readonly ScheduleModule[]>();

/** The plan's modules in its order; one without class days is left out. */
export function scheduleModules(schedule: ClassSchedule): readonly ScheduleModule[] {
  const before = known.get(schedule);
  if (before) return before;
  const breakDays = new Set(schedule.entries.filter(isBreak).flatMap(daysBetween));
  const modules = moduleRows(schedule).flatMap((rows) => moduleOf(rows, breakDays) ?? []);
  known.set(schedule, modules);
  return modules;
}

/** The first class day after a day, over all modules. */
export function nextClassDay(schedule: ClassSchedule | null | undefined, after: string): NextClassDay | undefined {
  let next: NextClassDay | undefined;
  for (const module of schedule ? scheduleModules(schedule) : []) {
    const at = module.days.findIndex((day) => day > after);
    const date = module.days[at];
    if (date !== undefined && (!next || date < next.date)) next = { date, module, day: at + 1 };
  }
  return next;
}
