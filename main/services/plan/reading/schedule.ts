import type { ClassSchedule, ScheduleEntry, ScheduleWarning } from '../../../../bridge/plan';
import { entryOf, germanDate, limits, oneLine, saysNoExam, type WrittenRow } from './rows';
import { SchedulePdfError } from './problem';
import { planRows } from './planRows';
import { hasDay, tableRows, type Table, type TableRow } from './tableRows';
import { dayPair, textRows, unreadLines, withPlainBreaks } from './textRows';

/** What a document shows: the tables of each page, and its whole text. */
export interface DocumentPages {
  readonly tables: readonly (readonly Table[])[];
  readonly text: string;
}

export interface ScheduleReview {
  readonly schedule: ClassSchedule;
  readonly warnings: readonly ScheduleWarning[];
}

export const entriesFromTables = (tables: readonly Table[]): readonly ScheduleEntry[] =>
  planRows(tableRows(tables).rows).flatMap(({ written }) => entryOf(written) ?? []);

export const entriesFromText = (text: string): readonly ScheduleEntry[] =>
  textRows(withPlainBreaks(text)).flatMap(({ written }) => entryOf(written) ?? []);

/** The line below "Kursablaufplan", unless it is another heading or a date. */
export function courseTitleOf(text: string): string | undefined {
  const lines = withPlainBreaks(text).split('\n').map(oneLine);
  const heading = lines.findIndex((line) => line.toLowerCase() === 'kursablaufplan');
  const title = heading < 0 ? '' : (lines[heading + 1] ?? '');
  const isTitle = title !== '' && !title.endsWith(':') && !/^\d{1,2}\.\d{1,2}\.\d{4}$/.test(title);
  return isTitle ? title.slice(0, limits.text) : undefined;
}

const clockTime = (hours: string, minutes: string): string | undefined =>
  Number(hours) < 24 && Number(minutes) < 60 ? `${hours.padStart(2, '0')}:${minutes}` : undefined;

export function classHoursOf(text: string): ClassSchedule['classHours'] {
  const time = String.raw`(\d{1,2})[:.](\d{2})`;
  const hours = new RegExp(String.raw`Unterrichtszeiten:?\s*${time}\s*(?:Uhr\s*)?(?:-|–|bis)\s*${time}`, 'i');
  const [, startHour = '', startMinute = '', endHour = '', endMinute = ''] = hours.exec(text) ?? [];
  if (endMinute === '') return undefined;
  const start = clockTime(startHour, startMinute);
  const end = clockTime(endHour, endMinute);
  return start !== undefined && end !== undefined && start < end ? { start, end } : undefined;
}

const issuedOf = (text: string): string | undefined =>
  germanDate(/Stand:?\s*(\d{1,2}\.\d{1,2}\.\d{4})/.exec(text)?.[1] ?? '');

export function scheduleFromPages({ tables, text }: DocumentPages): ClassSchedule {
  const listed = entriesFromTables(tables.flat());
  const entries = listed.length > 0 ? listed : entriesFromText(text);
  if (entries.length === 0) throw new SchedulePdfError('schedule-not-a-plan');
  if (entries.length > limits.entries) {
    throw new SchedulePdfError(
      'schedule-unreadable',
      'Der Kursablaufplan hat zu viele Einträge für eine vollständige Prüfung.',
    );
  }
  const title = courseTitleOf(text);
  const issued = issuedOf(text);
  const classHours = classHoursOf(text);
  return {
    ...(title === undefined ? {} : { title }),
    ...(issued === undefined ? {} : { issued }),
    ...(classHours === undefined ? {} : { classHours }),
    entries,
  };
}

const sourceOf = (cells: readonly string[]): readonly string[] => cells.map((cell) => cell.slice(0, limits.source));

function rowWarning({ cells, isUnclear, written }: TableRow, row: number): readonly ScheduleWarning[] {
  const source = sourceOf(cells);
  const entry = entryOf(written);
  if (!entry || isUnclear) return [{ kind: 'invalid-row', row, source }];
  const { examDate, from, to } = entry;
  const unclear = examDate === undefined ? !saysNoExam(written.exam) : examDate < from || examDate > to;
  return [
    ...(written.title.trim() === '' ? [{ kind: 'missing-title' as const, row, source }] : []),
    ...(unclear ? [{ kind: 'ambiguous-date' as const, row, source }] : []),
  ];
}

/** The days that stand side by side in a table's row, which is either read or warned of. */
function dayPairsOf({ cells, width }: Pick<TableRow, 'cells' | 'width'>): readonly string[] {
  const filled = cells.slice(0, width).filter((cell) => cell.trim() !== '');
  return filled.slice(1).map((cell, before) => dayPair(filled[before] ?? '', cell));
}

function rowWarnings({ tables, text }: DocumentPages): readonly ScheduleWarning[] {
  const { headed, others, rows: all } = tableRows(tables.flat());
  const rows = planRows(all);
  const lines = withPlainBreaks(text);
  const inText = rows.some(({ written }) => entryOf(written)) ? [] : textRows(lines);
  const read = inText.filter(({ written }) => entryOf(written));
  const elsewhere = others.map((cells) => ({ cells, width: cells.length }));
  const known = [
    ...[...all, ...elsewhere].flatMap(dayPairsOf),
    ...read.map(({ written: { from, to } }) => dayPair(from, to)),
  ];
  return [
    ...rows.flatMap((row, at) => rowWarning(row, at + 1)),
    ...others.map((cells) => ({ kind: 'invalid-row' as const, source: sourceOf(cells) })),
    ...unreadLines(lines, known, headed ? undefined : inText).map((line) => ({
      kind: 'invalid-row' as const,
      source: [line.slice(0, limits.source)],
    })),
  ];
}

/** How many rows of the plan there are, with their number of days and their exams. */
function factsIn(rows: readonly Pick<TableRow, 'written'>[], text: string): number {
  let facts = 0;
  for (const [at, { written }] of rows.entries()) {
    const entry = entryOf(written);
    if (!entry) continue;
    const isAsAbove = (role: keyof WrittenRow): boolean => written[role] === rows[at - 1]?.written[role];
    const hasNoExam = saysNoExam(written.exam);
    // Where a marked text is taken for a cell, its row is there twice. Another module on the same days has its own title
    // and exam; without an exam, it may be either.
    if (
      isAsAbove('from') &&
      isAsAbove('to') &&
      isAsAbove('code') &&
      (isAsAbove('title') || isAsAbove('exam') || hasNoExam)
    ) {
      if (!hasNoExam) facts--;
      continue;
    }
    // Where a border is missed, two rows have the lines of both, which stand apart in the text.
    const united = (['title', 'exam'] as const).filter(
      (role) => isAsAbove(role) && written[role].includes('\n') && !text.includes(written[role]),
    );
    facts += 1 + Number(entry.days !== undefined) + Number(hasDay([written.exam]) && !united.includes('exam'));
    // Where a border beside it is missed, an exam has its neighbour's text in its line.
    const isJoined = hasDay([written.exam]) && entry.examDate === undefined && !written.exam.includes('\n');
    // That decides between readings else alike.
    if (united.length > 0 || isJoined) facts -= 1 / 10_000;
  }
  return facts;
}

/** How much of a plan is found when the pages are read so: its rows with their days and exams, less what is unclear. */
export function planIn(pages: DocumentPages): number {
  const text = withPlainBreaks(pages.text);
  // Running text counts less than tables, as it may also hold rows of something else.
  const facts = factsIn(planRows(tableRows(pages.tables.flat()).rows), text) || factsIn(textRows(text), text) / 2;
  // An exam without a clear day is found all the same: a reading that misses it must not be the better one.
  return facts - rowWarnings(pages).filter(({ kind }) => kind !== 'ambiguous-date').length;
}

function overlaps(entries: readonly ScheduleEntry[]): readonly ScheduleWarning[] {
  const byDay = [...entries].sort((one, other) => (one.from === other.from ? 0 : one.from < other.from ? -1 : 1));
  return byDay.flatMap((entry, at) => {
    const before = byDay[at - 1];
    return before && entry.from <= before.to
      ? [{ kind: 'overlap' as const, source: [before.code, entry.code, entry.from] }]
      : [];
  });
}

/** The plan, with what the trainee should compare with the document. */
export function scheduleReviewFromPages(pages: DocumentPages): ScheduleReview {
  const schedule = scheduleFromPages(pages);
  const { entries, issued } = schedule;
  const examined = entries.some(({ examDate, kind }) => examDate !== undefined && kind === 'module');
  return {
    schedule,
    warnings: [
      ...rowWarnings(pages),
      ...(issued === undefined ? [{ kind: 'missing-issued' as const }] : []),
      ...(examined ? [] : [{ kind: 'no-exams' as const }]),
      ...overlaps(entries),
    ],
  };
}
