import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';
import { berlinClock, dayNumber, holds, isWeekend } from './days';
import { nextClassDay, scheduleModules, type NextClassDay, type ScheduleModule } from './modules';

type ClassHours = NonNullable<ClassSchedule['classHours']>;
export const defaultClassHours: ClassHours = { start: '08:00', end: '16:15' };

/** A weekend and a Monday off are no long gap. */
const longestShortGap = 4;
/** The next module is announced while fewer class days than this remain after today. */
const announcedBefore = 3;

/** A class day: where it stands in its module, and how far it is. */
export interface InModule {
  readonly state: 'inModule';
  readonly date: string;
  readonly module: ScheduleModule;
  /** Today's class day, from 1. */
  readonly day: number;
  readonly totalDays: number;
  readonly completedDays: number;
  readonly remainingDays: number;
  readonly isLastDay: boolean;
  readonly classOver: boolean;
  readonly session: 'before' | 'running' | 'over';
  /** From 0 to 1. */
  readonly todayProgress: number;
  readonly classHours: ClassHours;
}

/** Where today stands in the plan. */
export type ModuleStatus =
  | { readonly state: 'weekend'; readonly date: string }
  | { readonly state: 'noSchedule'; readonly date: string }
  | { readonly state: 'dayOff'; readonly date: string; readonly entry: ScheduleEntry }
  | InModule
  | { readonly state: 'noClass'; readonly date: string; readonly entry?: ScheduleEntry };

interface Pause {
  readonly date: string;
  /** The next class day, where the plan has one. */
  readonly next: NextClassDay | undefined;
  /** It is many days away, or there is none. */
  readonly long: boolean;
}

/** What kind of day today is. */
export type DayOverview =
  | { readonly state: 'noSchedule'; readonly date: string }
  | {
      readonly state: 'classDay';
      readonly date: string;
      readonly status: InModule;
      /** Given while the current module is about to end. */
      readonly nextModule?: NextClassDay;
    }
  | ({ readonly state: 'weekend' } & Pause)
  /** Holidays, vacation, an internship or an IHK exam. */
  | ({ readonly state: 'break'; readonly entry: ScheduleEntry } & Pause)
  | ({ readonly state: 'noClass'; readonly beforeCourse: boolean } & Pause);

function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return hours * 60 + minutes;
}

/** The share of the class day that has passed. */
export function classDayProgress(minutes: number, hours: ClassHours = defaultClassHours): number {
  const start = minutesOf(hours.start);
  const span = minutesOf(hours.end) - start;
  if (span <= 0) return minutes >= start ? 1 : 0;
  return Math.min(1, Math.max(0, (minutes - start) / span));
}

export function getCurrentModuleStatus(
  schedule: ClassSchedule | null | undefined,
  now: Date | number = Date.now(),
): ModuleStatus {
  const { date, minutes } = berlinClock(now);
  if (isWeekend(dayNumber(date))) return { state: 'weekend', date };
  if (!schedule || schedule.entries.length === 0) return { state: 'noSchedule', date };
  const entries = schedule.entries.filter((entry) => holds(entry, date));
  const dayOff = entries.find(({ kind }) => kind === 'holiday' || kind === 'vacation');
  if (dayOff) return { state: 'dayOff', date, entry: dayOff };
  const module = scheduleModules(schedule).find(({ days }) => days.includes(date));
  if (module) return classDay(module, date, minutes, schedule.classHours ?? defaultClassHours);
  return { state: 'noClass', date, ...(entries[0] ? { entry: entries[0] } : {}) };
}

function classDay(module: ScheduleModule, date: string, minutes: number, classHours: ClassHours): InModule {
  const { totalDays } = module;
  const day = module.days.indexOf(date) + 1;
  const classOver = minutes >= minutesOf(classHours.end);
  return {
    state: 'inModule',
    date,
    module,
    day,
    totalDays,
    completedDays: classOver ? day : day - 1,
    remainingDays: totalDays - day,
    isLastDay: day === totalDays,
    classOver,
    session: classOver ? 'over' : minutes < minutesOf(classHours.start) ? 'before' : 'running',
    todayProgress: classDayProgress(minutes, classHours),
    classHours,
  };
}

export function dayOverview(schedule: ClassSchedule | null | undefined, now: Date | number = Date.now()): DayOverview {
  const status = getCurrentModuleStatus(schedule, now);
  const { date } = status;
  if (!schedule || schedule.entries.length === 0 || status.state === 'noSchedule') return { state: 'noSchedule', date };
  if (status.state === 'inModule') {
    const following = status.remainingDays < announcedBefore ? nextClassDay(schedule, status.module.to) : undefined;
    return { state: 'classDay', date, status, ...(following?.day === 1 ? { nextModule: following } : {}) };
  }
  const next = nextClassDay(schedule, date);
  const pause: Pause = { date, next, long: !next || dayNumber(next.date) - dayNumber(date) > longestShortGap };
  if (status.state === 'weekend') return { state: 'weekend', ...pause };
  if (status.entry) return { state: 'break', entry: status.entry, ...pause };
  return { state: 'noClass', beforeCourse: date < (schedule.entries[0]?.from ?? date), ...pause };
}
