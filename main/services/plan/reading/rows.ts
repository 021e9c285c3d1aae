import type { ScheduleEntry } from '../../../../bridge/plan';
import { isoDate } from '../../../ecampus/berlin';

/** What a plan may hold at most. */
export const limits = { entries: 1000, spanDays: 400, code: 40, text: 200, source: 240 } as const;

/** What a row of the plan says, as it stands in the document. */
export interface WrittenRow {
  readonly from: string;
  readonly to: string;
  readonly code: string;
  readonly title: string;
  readonly days: string;
  readonly exam: string;
}

/** What a reader takes for a day, be there such a day or not. */
export const dayLike = String.raw`\d{1,2}[./]\d{1,2}[./]\d{2,4}`;

/** "07.04.2025" as "2025-04-07", where there is such a day. */
export function germanDate(text: string): string | undefined {
  const [, day, month, year] = /^(\d{1,2})\.(\d{1,2})\.(\d{4})$/.exec(text.trim()) ?? [];
  return year === undefined ? undefined : isoDate(Number(year), Number(month), Number(day));
}

/** What the exam's cell says where there is none. */
export const saysNoExam = (text: string): boolean => /^(?:-{2,}|[–—])?$/.test(text.trim());

export const oneLine = (text: string): string => text.replace(/\s+/g, ' ').trim();

/** The lines of a cell as one; a word that was divided at its hyphen is whole again. */
export const joinLines = (text: string): string =>
  text
    .split(/\r\n|\r|\n/)
    .map(oneLine)
    .filter((line) => line !== '')
    .reduce((joined, line) => joined + (joined === '' || /\p{L}-$/u.test(joined) ? '' : ' ') + line, '');

const dayOff = [
  String.raw`^(?:gesetzlicher |beweglicher )?\p{L}*`,
  String.raw`(?:ferien(?:tage?)?|urlaub(?:stage?)?|feiertage?|unterrichtsfrei(?:er Tag|e Tage|e Zeit)?)(?!\p{L})`,
].join('');
const beginsWithDayOff = new RegExp(dayOff, 'iu');
/** "Urlaub und Arbeitszeit" is taught, "Osterferien 2027" is not. */
const isDayOff = new RegExp(String.raw`${dayOff}(?=\s*(?:$|[\d(/]))`, 'iu');

/** Whether a row without one of the usual codes says that there is no class. */
const saysDayOff = (code: string, title: string): boolean =>
  beginsWithDayOff.test(code) || (/[\p{L}\d]/u.test(code) ? isDayOff : beginsWithDayOff).test(title);

export function entryKind(code: string, title: string): ScheduleEntry['kind'] {
  const short = code.replace(/\s/g, '').toUpperCase();
  if (/^(?:F\d*|FT)$/.test(short)) return 'holiday';
  if (/^(?:U|F\/U|U\/F)\d*$/.test(short)) return 'vacation';
  if (saysDayOff(code, title)) return /ferien|urlaub|unterrichtsfrei/i.test(code + title) ? 'vacation' : 'holiday';
  if (short.startsWith('PRAK') || /^Praktikum(?![\p{L}\p{N}_])/iu.test(title.trim())) return 'internship';
  return /^IHK\d*$/.test(short) ? 'exam' : 'module';
}

const daysApart = (from: string, to: string): number => (Date.parse(to) - Date.parse(from)) / 86_400_000;

function daysOf(text: string): number | undefined {
  const days = /^\d{1,3}$/.test(text.trim()) ? Number(text) : Infinity;
  return days <= 400 ? days : undefined;
}

/** The first and the last day of a row; undefined when they are none. */
export function spanOf(row: Pick<WrittenRow, 'from' | 'to'>): Pick<ScheduleEntry, 'from' | 'to'> | undefined {
  const from = germanDate(row.from);
  const to = germanDate(row.to);
  if (from === undefined || to === undefined || to < from || daysApart(from, to) > limits.spanDays) return undefined;
  return { from, to };
}

/** The row as an entry of the plan; undefined when it is none. */
export function entryOf(row: WrittenRow): ScheduleEntry | undefined {
  const span = spanOf(row);
  const title = joinLines(row.title).slice(0, limits.text);
  const code = oneLine(row.code) || (saysDayOff('', title) ? title.slice(0, limits.code) : '');
  // With a day for its code, the row's first days are those of another column.
  if (!span || code === '' || code.length > limits.code || germanDate(code) !== undefined) return undefined;
  const days = daysOf(row.days);
  const examDate = germanDate(row.exam);
  return {
    ...span,
    code,
    title: title || code,
    ...(days === undefined ? {} : { days }),
    ...(examDate === undefined ? {} : { examDate }),
    kind: entryKind(code, title || code),
  };
}
