import { dayLike, entryOf, type WrittenRow } from './rows';

/** The texts of a table's cells, row by row; a cell that wraps has line breaks, one over several rows is in each. */
export type Table = readonly (readonly string[])[];

const roles: ReadonlyMap<string, keyof WrittenRow> = new Map([
  ['von', 'from'],
  ['bis', 'to'],
  ['kurzel', 'code'],
  ['titel', 'title'],
  ['tage', 'days'],
  ...['modulprufung', 'modulprufungen', 'modulprufungam', 'prufung', 'prufungstermin', 'klausur'].map(
    (heading) => [heading, 'exam'] as const,
  ),
]);

/** Where a table has what. A second "Von" begins another plan, in the same rows. */
type Columns = ReadonlyMap<keyof WrittenRow | 'planBeside', number>;

/** A heading without accents, hyphens and breaks. */
export const headerKey = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[^A-Za-z]/g, '')
    .toLowerCase();

/** What a row's cells are headings of. */
function headingsIn(row: readonly string[]): Columns {
  const columns = new Map<keyof WrittenRow | 'planBeside', number>();
  row.forEach((cell, at) => {
    const role = roles.get(headerKey(cell));
    if (role && !columns.has(role)) columns.set(role, at);
    else if (role === 'from' && !columns.has('planBeside')) columns.set('planBeside', at);
  });
  return columns;
}

/**
 * Where a header has what; undefined for anything else. "Zeitraum" may stand over "Von" and "Bis", with the other words
 * beside it: neighbouring rows make one header, and what stands nearer to the plan's rows counts.
 */
export function columnsOf(header: Table): Columns | undefined {
  const columns = new Map(header.flatMap((row) => [...headingsIn(row)]));
  return (['from', 'to', 'code', 'title'] as const).every((role) => columns.has(role)) ? columns : undefined;
}

const someDay = new RegExp(dayLike);
export const hasDay = (row: readonly string[]): boolean => row.some((cell) => someDay.test(cell));

/** A row of the plan may well be called "Titel", but it has days. */
export const isPartOfHeader = (row: readonly string[]): boolean =>
  columnsOf([row]) !== undefined || (headingsIn(row).size > 0 && !hasDay(row));

export interface TableRow {
  readonly cells: readonly string[];
  /** How many of the cells are the plan's own; those of another plan beside it follow. */
  readonly width: number;
  /** Its table has no header and other columns than the plan, and no row like the plan's: it may be something else. */
  readonly isUnclear: boolean;
  readonly written: WrittenRow;
}

const isWord = (cell = ''): boolean => /\p{L}/u.test(cell);

/** What the columns of days are called in any table; "Kursende" is one, "Auszubildende" is none. */
const dayHeading = /(?:^|\s|s)(?:vom|von|bis|ab|start|anfang|ende|tag)$|(?:beginn|datum|termine?|zeitraum|woche)$/i;

/**
 * Whether a row has headings for the plan's days, and beside them one that is none of the plan's. A part of the plan may
 * begin with "Prüfungswoche" alone, a page with "Kursbeginn" beside "Februar 2025".
 */
function isOtherHeader(cells: readonly string[], columns: Columns): boolean {
  const places = [columns.get('from'), columns.get('to')];
  const overDays = cells.filter((cell, at) => places.includes(at) && cell.trim() !== '');
  const beside = cells.filter((_, at) => !places.includes(at));
  return (
    overDays.length > 0 &&
    overDays.every((text) => dayHeading.test(text.trim())) &&
    beside.some((cell) => isWord(cell) && !/\d/.test(cell) && !roles.has(headerKey(cell)))
  );
}

/** Whether some row of a table has its number of days and its exam where the plan has them, as hardly another table. */
const isOfPlan = (table: Table, columns: Columns): boolean =>
  table.some((cells) => {
    const written = writtenIn(cells, columns);
    return entryOf(written)?.days !== undefined && (!columns.has('exam') || written.exam.trim() !== '');
  });

/**
 * Whether the words above a table's first days are the headings of something else than the plan. That has other columns,
 * or a heading for each, of which one may stand over two days. A page of the plan may begin with its class and trainer.
 */
function isOtherTable(table: Table, columns: Columns): boolean {
  const begin = table.findIndex(hasDay);
  const first = table[begin] ?? [];
  const isNamed = (at: number): boolean => table.slice(0, begin).some((row) => isWord(row[at]));
  const isSecondDay = (at: number): boolean => hasDay(first.slice(at - 1, at)) && hasDay(first.slice(at, at + 1));
  const lastColumn = Math.max(...[...roles.values()].map((role) => columns.get(role) ?? 0));
  return lastColumn >= first.length || first.every((_, at) => isNamed(at) || (isSecondDay(at) && isNamed(at - 1)));
}

interface TableRows {
  readonly headed: boolean;
  readonly rows: readonly TableRow[];
  /** Rows with days below the headings of something else. */
  readonly others: Table;
}

/** The rows below a header, through all tables: one that goes on over the page need not repeat its header. */
export function tableRows(tables: readonly Table[]): TableRows {
  let columns: Columns | undefined;
  let width = 0;
  const rows: TableRow[] = [];
  const others: (readonly string[])[] = [];
  for (const table of tables) {
    let header: Table = [];
    let hasBegun = false;
    let isOther = false;
    const goesOn = columns !== undefined && isOfPlan(table, columns);
    let isUnclear = !goesOn && table[0]?.length !== width;
    const addRow = (cells: readonly string[]): void => {
      if (!columns) return;
      hasBegun ||= hasDay(cells);
      // The plan's columns say nothing of what stands below other headings.
      isOther ||=
        !hasBegun &&
        ((!goesOn && isOtherHeader(cells, columns)) ||
          (isWord(cells[0]) && cells.filter(isWord).length > 1 && isOtherTable(table, columns)));
      if (!isOther) rows.push(tableRow(cells, columns, isUnclear));
      else if (hasDay(cells)) others.push(cells);
    };
    const endHeader = (): void => {
      // A row of the plan may have a heading's word for its title.
      if (!columnsOf(header)) header.forEach(addRow);
      header = [];
    };
    for (const cells of table) {
      if (!isPartOfHeader(cells)) {
        endHeader();
        addRow(cells);
        continue;
      }
      header = [...header, cells];
      const found = columnsOf(header);
      if (!found) continue;
      columns = found;
      width = cells.length;
      hasBegun = true;
      isOther = false;
      isUnclear = false;
    }
    endHeader();
  }
  return { headed: columns !== undefined, rows, others };
}

const tableRow = (cells: readonly string[], columns: Columns, isUnclear: boolean): TableRow => ({
  cells,
  width: columns.get('planBeside') ?? cells.length,
  isUnclear,
  written: writtenIn(cells, columns),
});

function writtenIn(cells: readonly string[], columns: Columns): WrittenRow {
  const text = (role: keyof WrittenRow): string => cells[columns.get(role) ?? -1] ?? '';
  return {
    from: text('from'),
    to: text('to'),
    code: text('code'),
    title: text('title'),
    days: text('days'),
    exam: text('exam'),
  };
}
