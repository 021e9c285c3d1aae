import type { ReportStatus } from './workspace';

/** What the platform offers for a week. */
export const reportActions = ['edit', 'submit', 'revoke', 'print'] as const;
export type ReportAction = (typeof reportActions)[number];

/** One week of the report book, as the platform lists it. Days are "YYYY-MM-DD". */
export interface BerichtsheftEntry {
  /** By which the week is opened; a row without links has none. */
  readonly requestId?: string;
  /** The platform's own words for the period, the due date and the status. */
  readonly periodLabel: string;
  readonly periodStart?: string;
  readonly periodEnd?: string;
  readonly calendarWeek?: number;
  /** The year that the calendar week belongs to. */
  readonly calendarWeekYear?: number;
  readonly dueDateLabel: string;
  readonly dueDate?: string;
  readonly status: ReportStatus;
  readonly statusLabel: string;
  /** What the instructor wrote, with its line breaks. */
  readonly remarks?: string;
  readonly actions: { readonly [Action in ReportAction]?: true };
}

export interface BerichtsheftListing {
  /** The earliest first. */
  readonly entries: readonly BerichtsheftEntry[];
  /** The platform offers all weeks in one file. */
  readonly archive: boolean;
}

export interface BerichtsheftDay {
  readonly date: string;
  /** The day's heading. */
  readonly label: string;
  /** One text for each line field of the form. */
  readonly lines: readonly string[];
  readonly hours: string;
  /** The most characters that a line and the hours take, where the form says so. */
  readonly maxLineLength?: number;
  readonly maxHoursLength?: number;
}

/** A week's form as the platform shows it. */
export interface BerichtsheftReport {
  readonly requestId?: string;
  readonly userId?: string;
  readonly title: string;
  readonly number: string;
  readonly section: string;
  readonly remarks: string;
  /** The sum as the platform last counted it. */
  readonly totalHours: string;
  /** The week was spent at a company. */
  readonly external: boolean;
  readonly days: readonly BerichtsheftDay[];
  readonly canSubmit: boolean;
  /** The most characters that the fields of the whole week take, where the form says so. */
  readonly maxLengths?: { readonly [Field in 'number' | 'section' | 'remarks']?: number };
}

/** A proposal for the number of a report that has none yet. */
export type ReportNumberHint =
  | {
      readonly value: string;
      readonly basis: 'counted';
      /** The report whose number it was counted from. */
      readonly from: { readonly requestId: string; readonly number: string };
      /** How many weeks lie between; negative when counted back from a later week. */
      readonly weeks: number;
    }
  | { readonly value: string; readonly basis: 'position'; readonly position: number };

export interface OpenedReport extends BerichtsheftReport {
  /** Null where the week has a number, or nothing tells what it could be. */
  readonly numberHint: ReportNumberHint | null;
}

/** What is to be changed in a week; all else stays as the platform holds it. */
export interface ReportChanges {
  readonly number?: string;
  readonly section?: string;
  readonly remarks?: string;
  readonly external?: boolean;
  /** At most seven. */
  readonly days?: readonly ReportDayChanges[];
}

export interface ReportDayChanges {
  readonly date: string;
  /** Replace all lines of the day: those beyond them are emptied. */
  readonly lines?: readonly string[];
  readonly hours?: string;
}

export interface DraftDay {
  readonly date: string;
  /** One text for each line field of the week's form. */
  readonly lines: readonly string[];
  readonly hours: string;
}

/** All of a week that a trainee writes, as it stands somewhere. */
export interface ReportDraft {
  readonly number: string;
  readonly section: string;
  readonly external: boolean;
  readonly remarks: string;
  readonly days: readonly DraftDay[];
}

const asRead = (text: string): string =>
  text
    .replace(/\r\n?/g, '\n')
    .replace(/[^\S\n]+/g, ' ')
    .replaceAll('< ', '<')
    .trim();
const numberOf = (text: string): number => (/^\d+(?:[.,]\d+)?$/.test(text) ? Number(text.replace(',', '.')) : NaN);

/**
 * Whether two texts of a form say the same, such as a report's. The platform writes line ends, blanks and numbers in its
 * own way, and puts a blank behind each "<" that could begin a tag.
 */
export function sameText(text: string, another: string): boolean {
  const [one, other] = [asRead(text), asRead(another)];
  return one === other || numberOf(one) === numberOf(other);
}

const textFields = ['number', 'section', 'remarks'] as const;

/** Where a week differs between two places. */
export interface ReportDifferences {
  readonly fields: readonly ((typeof textFields)[number] | 'external')[];
  /** The dates of the days. */
  readonly days: readonly string[];
}

/** Nothing where somebody who has seen one has seen the other. */
export function reportDifferences(one: ReportDraft, other: ReportDraft): ReportDifferences | undefined {
  const textsOf = ({ days }: ReportDraft, date: string): readonly string[] => {
    const day = days.find((each) => each.date === date);
    return day ? [day.hours, ...day.lines] : [];
  };
  const dates = new Set([...one.days, ...other.days].map(({ date }) => date));
  const days = [...dates].filter((date) => {
    const [here, there] = [textsOf(one, date), textsOf(other, date)];
    const longer = here.length > there.length ? here : there;
    return longer.some((_, at) => !sameText(here[at] ?? '', there[at] ?? ''));
  });
  const fields = [
    ...textFields.filter((name) => !sameText(one[name], other[name])),
    ...(one.external === other.external ? [] : (['external'] as const)),
  ];
  return fields.length + days.length > 0 ? { fields, days } : undefined;
}

/** What the class did on a day, as a proposal for the report. */
export interface ReportFillDay {
  readonly date: string;
  readonly status: 'found' | 'missing';
  readonly lines: readonly string[];
  readonly moduleCode: null;
  readonly moduleName: string | null;
  /** The trainee has left the day empty. */
  readonly declined?: true;
}

export interface ReportFillSources {
  /** Whether there are proposals for the trainee's class at all. */
  readonly available: boolean;
  /** One for each day that was asked for, in that order. */
  readonly days: readonly ReportFillDay[];
  /** The number of the report before this one, where it is known. */
  readonly previousNumber: string | null;
}

/** What Today shows of a day's report: at most two lines. */
export type ReportDayPreview =
  | { readonly kind: 'report' | 'suggestion'; readonly lines: readonly string[] }
  /** There is a report, but it can't be changed any more. */
  | { readonly kind: 'locked' }
  | { readonly kind: 'missing' };

export interface SavedReportFile {
  readonly fileName: string;
  readonly filePath: string;
}

interface ListedWeek {
  readonly requestId?: string;
  readonly periodStart?: string;
  readonly periodEnd?: string;
  readonly actions: { readonly edit?: unknown };
}

/** The week that a day's report belongs to; none where the list leaves a choice. */
export function reportWeekForDay<Week extends ListedWeek>(weeks: readonly Week[], day: string): Week | undefined {
  const holding = new Map<string, Week>();
  for (const week of weeks) {
    const { requestId, periodStart, periodEnd } = week;
    if (!requestId || !periodStart || !periodEnd || day < periodStart || day > periodEnd) continue;
    const known = holding.get(requestId);
    if (!known || (!known.actions.edit && week.actions.edit)) holding.set(requestId, week);
  }
  const all = [...holding.values()];
  const editable = all.filter(({ actions }) => actions.edit);
  return only(editable) ?? only(all);
}

const only = <Value>(values: readonly Value[]): Value | undefined => (values.length === 1 ? values[0] : undefined);
