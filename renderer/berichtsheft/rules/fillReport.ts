/*
 * Fills a draft week from what the class has recorded: lines, hours, report number and section.
 * fillReport finds the source for each day by date, lets fillDay decide that day alone, and works
 * out number and section for the week as a whole. It returns a new draft, an outcome that explains
 * what was taken or left, and the values put in, by which the rules for defaults later tell them
 * from the trainee's own. The given draft is not modified.
 */
import type { BerichtsheftReport, ReportFillDay, ReportFillSources } from '../../../bridge/berichtsheft';
import { dayNumber, isWeekend } from '../../workspace/plan/days';
import type { AppliedValues } from './defaults';
import { fits, isBlank, type DraftDay, type ReportDraft } from './draft';
import { hoursUnset } from './hours';

/** The lessons of a day in class. */
export const classDayHours = '10';

/**
 * 'unchanged' means that the day already held the proposal, 'kept' that other text stood there.
 * The remaining four leave the day alone because of its source.
 */
export type DayFillResult = 'filled' | 'unchanged' | 'kept' | 'declined' | 'missing' | 'too-many' | 'too-long';

export interface DayFillOutcome {
  readonly date: string;
  readonly result: DayFillResult;
  /** Null where the day's lines were not taken. */
  readonly hours: 'set' | 'kept' | null;
}

export interface ReportFillOutcome {
  readonly days: readonly DayFillOutcome[];
  readonly number:
    | { readonly result: 'filled'; readonly value: string }
    | { readonly result: 'unknown' }
    | { readonly result: 'kept' };
  readonly section:
    | { readonly result: 'filled'; readonly value: string }
    | { readonly result: 'unclear'; readonly why: 'days' | 'modules' | 'tooLong' }
    | { readonly result: 'kept' };
  /** How many values were changed. */
  readonly changes: number;
}

export interface FilledReport {
  readonly report: ReportDraft;
  readonly outcome: ReportFillOutcome;
  /** What was put in. */
  readonly put: AppliedValues;
}

/** The number after a report's, written as wide as that one. */
export function nextReportNumber(previous: string | null): string | undefined {
  const number = previous?.trim() ?? '';
  // Padding keeps leading zeros, so '009' becomes '010', while '99' grows to '100'. Anything but
  // one to six digits gives undefined, as there is no telling how it goes on.
  return /^\d{1,6}$/.test(number) ? String(Number(number) + 1).padStart(number.length, '0') : undefined;
}

const noSource = (date: string): ReportFillDay => ({
  date,
  status: 'missing',
  lines: [],
  moduleCode: null,
  moduleName: null,
});

/** The one module that the class had in the week, or why it can't be told. */
export function weekModule(
  sources: readonly ReportFillDay[],
): { readonly name: string } | { readonly why: 'days' | 'modules' } {
  const weekdays = sources.filter(({ date }) => !isWeekend(dayNumber(date)));
  // All weekdays must be found before a module is named. The check for none is needed because
  // some() is false on an empty list.
  if (weekdays.length === 0 || weekdays.some(({ status }) => status !== 'found')) return { why: 'days' };
  // Weekend days that were found have a say too. A missing name counts as '', so one unnamed day
  // beside 'Netze' makes two names and the answer is 'modules'.
  const names = new Set(sources.filter(({ status }) => status === 'found').map((day) => day.moduleName?.trim() ?? ''));
  const [name = ''] = names;
  return names.size === 1 && name !== '' ? { name } : { why: 'modules' };
}

interface FilledDay extends Pick<DayFillOutcome, 'result' | 'hours'> {
  readonly day: DraftDay;
  readonly changes: number;
}

/**
 * The order of the checks decides which reason is reported when several apply. A day is taken as a
 * whole or not at all: a day left for any reason keeps its hours as well.
 */
function fillDay(day: DraftDay, source: ReportFillDay, longest: number | undefined, unasked: boolean): FilledDay {
  const left = (result: DayFillResult): FilledDay => ({ day, result, hours: null, changes: 0 });
  if (source.status !== 'found') return left('missing');
  if (unasked && source.declined) return left('declined');
  if (source.lines.length > day.lines.length) return left('too-many');
  if (!source.lines.every((line) => fits(line, longest))) return left('too-long');
  // Padded to the form's number of lines: two source lines on a form of three give a third ''.
  // Comparing and storing then work place by place.
  const proposal = day.lines.map((_, at) => source.lines[at] ?? '');
  const different = proposal.filter((line, at) => line !== day.lines[at]).length;
  // Lines of nothing but spaces count as empty and may be replaced. A day with text passes only if
  // it matches the proposal exactly.
  if (different > 0 && !day.lines.every(isBlank)) return left('kept');
  // Blank hours and any zero, such as '0' or '0.00', are replaced. This also happens on an
  // 'unchanged' day, which then counts one change.
  const setsHours = hoursUnset(day.hours);
  return {
    day: {
      date: day.date,
      lines: different > 0 ? proposal : day.lines,
      hours: setsHours ? classDayHours : day.hours,
    },
    result: different > 0 ? 'filled' : 'unchanged',
    hours: setsHours ? 'set' : 'kept',
    changes: different + (setsHours ? 1 : 0),
  };
}

/** Puts the class's proposals where the trainee has written nothing yet. Unasked, it passes over what they declined. */
export function fillReport(
  draft: ReportDraft,
  sources: ReportFillSources,
  maxLineLength: (date: string) => number | undefined,
  unasked = false,
  maxLengths: BerichtsheftReport['maxLengths'] = {},
): FilledReport {
  const byDate = new Map(sources.days.map((source) => [source.date, source]));
  const sourceOf = ({ date }: DraftDay): ReportFillDay => byDate.get(date) ?? noSource(date);
  const days = draft.days.map((day) => fillDay(day, sourceOf(day), maxLineLength(day.date), unasked));

  const next = isBlank(draft.number) ? nextReportNumber(sources.previousNumber) : undefined;
  // A number too long for its field is dropped and reported as 'unknown'.
  const nextNumber = next !== undefined && fits(next, maxLengths.number) ? next : undefined;
  // Judged from the sources, not from what was filled, so a day whose own text was kept still
  // helps to name the module.
  const known = weekModule(draft.days.map(sourceOf));
  const module = 'name' in known && !fits(known.name, maxLengths.section) ? ({ why: 'tooLong' } as const) : known;
  const section = isBlank(draft.section) && 'name' in module ? module.name : undefined;

  const changedDays = days.filter(({ changes }) => changes > 0);
  const filledDays = days.filter(({ result }) => result === 'filled');
  const hourDays = changedDays.filter(({ hours }) => hours === 'set');
  // Holds whole days of lines, but only for 'filled' days. A day that already had the lines and
  // merely got its hours appears under hours alone.
  const put: AppliedValues = {
    ...(nextNumber !== undefined && { number: nextNumber }),
    ...(section !== undefined && { section }),
    ...(filledDays.length > 0 && { lines: new Map(filledDays.map(({ day }) => [day.date, day.lines])) }),
    ...(hourDays.length > 0 && { hours: new Map(hourDays.map(({ day }) => [day.date, day.hours])) }),
  };
  // Days without changes are handed back as the same objects, which lets diffOf skip those it also
  // finds in the saved week.
  return {
    report: {
      ...draft,
      number: nextNumber ?? draft.number,
      section: section ?? draft.section,
      days: days.map(({ day, changes }, at) => (changes > 0 ? day : (draft.days[at] ?? day))),
    },
    outcome: {
      days: days.map(({ day, result, hours }) => ({ date: day.date, result, hours })),
      number: !isBlank(draft.number)
        ? { result: 'kept' }
        : nextNumber === undefined
          ? { result: 'unknown' }
          : { result: 'filled', value: nextNumber },
      section: !isBlank(draft.section)
        ? { result: 'kept' }
        : 'name' in module
          ? { result: 'filled', value: module.name }
          : { result: 'unclear', why: module.why },
      changes:
        days.reduce((sum, { changes }) => sum + changes, 0) +
        (nextNumber === undefined ? 0 : 1) +
        (section === undefined ? 0 : 1),
    },
    put,
  };
}
