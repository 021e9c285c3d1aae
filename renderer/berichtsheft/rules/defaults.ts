import type { BerichtsheftReport, ReportNumberHint } from '../../../bridge/berichtsheft';
import type { ClassSchedule } from '../../../bridge/plan';
import { dayNumber, holds, isWeekend } from '../../workspace/plan/days';
import { scheduleModules } from '../../workspace/plan/modules';
import { fits, isBlank, type DraftDay, type ReportDraft } from './draft';
import { hoursUnset } from './hours';

/** The values that Tovilo itself put into a draft, by their places. They are saved, but are no changes of the trainee's. */
export interface AppliedValues {
  readonly number?: string;
  readonly section?: string;
  /** By date. */
  readonly hours?: ReadonlyMap<string, string>;
  readonly lines?: ReadonlyMap<string, readonly string[]>;
}

/** The section that the course plan names: one, or several to choose from. */
export type SectionSuggestion =
  { readonly kind: 'one'; readonly value: string } | { readonly kind: 'several'; readonly options: readonly string[] };

export interface DayOff {
  readonly date: string;
  readonly kind: 'holiday' | 'vacation';
  readonly title: string;
}

const noHours = '0';
const isWeekday = (date: string): boolean => !isWeekend(dayNumber(date));

/** The modules that the class has on these days. */
export function suggestReportSection(
  schedule: ClassSchedule | null | undefined,
  dates: readonly string[],
): SectionSuggestion | undefined {
  if (!schedule) return undefined;
  const first = new Map<string, string>();
  for (const { title, days } of scheduleModules(schedule)) {
    const name = title.trim();
    const day = days.find((each) => dates.includes(each));
    const known = first.get(name);
    if (name !== '' && day !== undefined && (known === undefined || day < known)) first.set(name, day);
  }
  const options = [...first].sort(([, one], [, other]) => (one < other ? -1 : 1)).map(([title]) => title);
  const [value] = options;
  if (value === undefined) return undefined;
  return options.length === 1 ? { kind: 'one', value } : { kind: 'several', options };
}

export const reportDaysOff = (
  schedule: ClassSchedule | null | undefined,
  dates: readonly string[],
): readonly DayOff[] =>
  dates.filter(isWeekday).flatMap((date) => {
    for (const entry of schedule?.entries ?? []) {
      const { kind, title } = entry;
      if ((kind === 'holiday' || kind === 'vacation') && holds(entry, date))
        return [{ date, kind, title: title.trim() }];
    }
    return [];
  });

/** How many weekdays of these belong to an internship. */
export const internshipDays = (schedule: ClassSchedule | null | undefined, dates: readonly string[]): number =>
  dates
    .filter(isWeekday)
    .filter((date) => schedule?.entries.some((entry) => entry.kind === 'internship' && holds(entry, date))).length;

interface Defaults {
  readonly number: ReportNumberHint | null;
  readonly section: SectionSuggestion | undefined;
  readonly daysOff: readonly DayOff[];
  readonly maxLengths?: BerichtsheftReport['maxLengths'];
}

/**
 * Puts in what is known about a week before anyone writes. Nothing that is there is replaced, and what is too long for
 * its field stays out: the week could not be saved with it.
 */
export function applyReportDefaults(
  draft: ReportDraft,
  { number, section, daysOff, maxLengths }: Defaults,
): { readonly fields: ReportDraft; readonly applied: AppliedValues } {
  const free = new Set(daysOff.map(({ date }) => date));
  const blankDaysOff = draft.days.filter(({ date, hours }) => free.has(date) && isBlank(hours));
  const applied: AppliedValues = {
    ...(number && isBlank(draft.number) && fits(number.value, maxLengths?.number) && { number: number.value }),
    ...(section?.kind === 'one' &&
      isBlank(draft.section) &&
      fits(section.value, maxLengths?.section) && { section: section.value }),
    ...(blankDaysOff.length > 0 && { hours: new Map(blankDaysOff.map(({ date }) => [date, noHours])) }),
  };
  return { fields: withReportDefaults(draft, applied), applied };
}

/** The draft with what Tovilo puts in; only places that nobody has filled yet take it. */
export const withReportDefaults = (draft: ReportDraft, applied: AppliedValues): ReportDraft => ({
  ...draft,
  number: isBlank(draft.number) ? (applied.number ?? draft.number) : draft.number,
  section: isBlank(draft.section) ? (applied.section ?? draft.section) : draft.section,
  days: draft.days.map((day) => {
    const hours = hoursUnset(day.hours) ? applied.hours?.get(day.date) : undefined;
    const lines = day.lines.every(isBlank) ? applied.lines?.get(day.date) : undefined;
    return hours === undefined && !lines ? day : { ...day, hours: hours ?? day.hours, lines: lines ?? day.lines };
  }),
});

const merged = <Value>(
  one: ReadonlyMap<string, Value> | undefined,
  other: ReadonlyMap<string, Value> | undefined,
): ReadonlyMap<string, Value> | undefined => (one && other ? new Map([...one, ...other]) : (other ?? one));

/** Both together; what was put in later counts. */
export function mergeReportDefaults(applied: AppliedValues, put: AppliedValues): AppliedValues {
  const hours = merged(applied.hours, put.hours);
  const lines = merged(applied.lines, put.lines);
  return { ...applied, ...put, ...(hours && { hours }), ...(lines && { lines }) };
}

/** The days on which proposed lines still stand as they were put in, and how many. */
export const standingLines = (
  { days }: ReportDraft,
  { lines: applied }: AppliedValues,
): readonly { readonly date: string; readonly count: number }[] =>
  days
    .map(({ date, lines }) => {
      const put = applied?.get(date);
      return { date, count: put ? lines.filter((line, at) => line !== '' && line === put[at]).length : 0 };
    })
    .filter(({ count }) => count > 0);

/**
 * How many differences from the saved week Tovilo has made: values that stand as it put them in. One that the week held
 * already is none, or it would hide a change of the trainee's.
 */
export function standingDefaults(saved: ReportDraft, draft: ReportDraft, applied: AppliedValues): number {
  const stands = <Value>(before: Value, now: Value, put: Value | undefined): number =>
    Number(now === put && now !== before);
  const ofDays = draft.days.map(({ date, hours, lines }, at) => {
    const before = saved.days[at];
    const put = applied.lines?.get(date);
    const standing = lines.map((line, row) => (line === '' ? 0 : stands(before?.lines[row], line, put?.[row])));
    return [stands(before?.hours, hours, applied.hours?.get(date)), ...standing];
  });
  return [
    stands(saved.number, draft.number, applied.number),
    stands(saved.section, draft.section, applied.section),
    ...ofDays.flat(),
  ].reduce((sum, one) => sum + one, 0);
}

/** The days from which the trainee took every proposed line. */
export const emptiedLines = ({ days }: ReportDraft, { lines }: AppliedValues): readonly string[] =>
  days.filter((day) => lines?.has(day.date) && day.lines.every(isBlank)).map(({ date }) => date);

/**
 * The days that the trainee means to stay empty, as when they were ill: from these proposed or saved lines were taken,
 * or they are over and somebody has typed 0 hours there. Any other 0 is there since the platform wants a number for every
 * day, and later days are only not written yet.
 */
export function daysLeftEmpty(
  saved: ReportDraft,
  draft: ReportDraft,
  {
    applied = {},
    typedHours,
    today,
  }: {
    readonly applied: AppliedValues | undefined;
    /** The days into whose hours the trainee has typed. */
    readonly typedHours: ReadonlySet<string>;
    readonly today: string;
  },
): readonly string[] {
  const emptied = new Set(emptiedLines(draft, applied));
  const isLeft = ({ date, lines, hours }: DraftDay, at: number): boolean =>
    emptied.has(date) ||
    saved.days[at]?.lines.every(isBlank) === false ||
    (date <= today && lines.length > 0 && typedHours.has(date) && !isBlank(hours) && hoursUnset(hours));
  return draft.days.filter((day, at) => day.lines.every(isBlank) && isLeft(day, at)).map(({ date }) => date);
}
