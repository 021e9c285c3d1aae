/*
 * Derives milestones and a month grid from the entries of a class schedule. Days are handled as
 * "YYYY-MM-DD" text, which sorts in calendar order, and are turned into UTC midnights for
 * arithmetic, so no clock change can make a day shorter or longer. The grid picks one entry for
 * each day by kind.
 */
import type { ClassSchedule, ScheduleEntry } from '../../../bridge/plan';

export const milestones = ['ap1', 'ap2', 'internship'] as const;
export type Milestone = (typeof milestones)[number];

const isOral = /mündlich|oral/i;
/**
 * The lookarounds demand a word of its own: "Teil 12" or an "ap" at the end of a longer word does
 * not match.
 */
const partOfExam = /(?<!\p{L})(?:teil|part|ap)\s*(1|2|ii|i)(?![\p{L}\d])/iu;

function milestoneOf({ kind, title }: ScheduleEntry): Milestone | undefined {
  if (kind === 'internship') return 'internship';
  const part = kind === 'exam' && !isOral.test(title) ? partOfExam.exec(title)?.[1]?.toLowerCase() : undefined;
  if (part === undefined) return undefined;
  return part === '1' || part === 'i' ? 'ap1' : 'ap2';
}

/** The first day of each thing that the whole course leads to. */
export function courseMilestones({ entries }: ClassSchedule): Readonly<Partial<Record<Milestone, string>>> {
  const found: Partial<Record<Milestone, string>> = {};
  for (const entry of entries) {
    const milestone = milestoneOf(entry);
    const known = milestone && found[milestone];
    // Entries may come in any order; the earliest start wins.
    if (milestone && (known === undefined || entry.from < known)) found[milestone] = entry.from;
  }
  return found;
}

const dayMs = 86_400_000;
const atMidnight = (day: string): number => Date.parse(`${day}T00:00:00Z`);

export const calendarDaysBetween = (from: string, to: string): number => (atMidnight(to) - atMidnight(from)) / dayMs;

/** "2026-03" moved by so many months. */
export function shiftCalendarMonth(month: string, delta: number): string {
  const first = new Date(`${month}-01T00:00:00Z`);
  // Starting from the 1st keeps the month from spilling over, as the 31st would in a shorter
  // month. A delta of -1 from "2026-01" gives "2025-12".
  first.setUTCMonth(first.getUTCMonth() + delta);
  return first.toISOString().slice(0, 7);
}

interface CalendarDay {
  readonly date: string;
  /** What the course plan says of the day. */
  readonly plan: ScheduleEntry | undefined;
}

/**
 * Turns the Sunday-based weekday into Monday 0 to Sunday 6.
 */
const weekdayOf = (day: string): number => (new Date(atMidnight(day)).getUTCDay() + 6) % 7;

/** The entry that tells most of the day; on weekends there is neither class nor work. */
function entryOf(date: string, entries: readonly ScheduleEntry[]): ScheduleEntry | undefined {
  const covering = entries.filter(({ from, to }) => from <= date && date <= to);
  const ofKind = (...kinds: readonly ScheduleEntry['kind'][]) => covering.find(({ kind }) => kinds.includes(kind));
  const special = ofKind('exam') ?? ofKind('holiday', 'vacation');
  // Exams and days off are settled before the weekend check, so they show on Saturdays too, while
  // modules and internships do not.
  if (special || weekdayOf(date) > 4) return special;
  return ofKind('internship') ?? covering[0];
}

/** A month "2026-03" with its empty cells before the first day, Monday first. */
export function courseCalendarMonth(
  month: string,
  schedule: ClassSchedule | null,
): { readonly leading: number; readonly days: readonly CalendarDay[] } {
  const first = `${month}-01`;
  const next = `${shiftCalendarMonth(month, 1)}-01`;
  // `to` is inclusive and `next` exclusive, so entries that merely reach into the month are kept.
  const entries = (schedule?.entries ?? []).filter(({ from, to }) => from < next && to >= first);
  const days = Array.from({ length: calendarDaysBetween(first, next) }, (_, at) => {
    const date = new Date(atMidnight(first) + at * dayMs).toISOString().slice(0, 10);
    return { date, plan: entryOf(date, entries) };
  });
  return { leading: weekdayOf(first), days };
}
