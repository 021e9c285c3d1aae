import { dayLike, type WrittenRow } from './rows';

/** The texts of a table's cells, row by row; a cell that wraps has line breaks. */
export type Table = readonly (readonly string[])[];

const roles: ReadonlyMap<string, keyof WrittenRow> = new Map([
  ['von', 'from'],
  ['bis', 'to'],
  ['kurzel', 'code'],
  ['titel', 'title'],
  ['tage', 'days'],
  ['modulprufung', 'exam'],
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

/** A row of the plan may well be called "Titel", but it has days. */
const isPartOfHeader = (row: readonly string[]): boolean =>
  columnsOf([row]) !== undefined || (headingsIn(row).size > 0 && !row.some((cell) => someDay.test(cell)));

export interface TableRow {
  readonly cells: readonly string[];
  /** How many of the cells are the plan's own; those of another plan beside it follow. */
  readonly width: number;
  readonly written: WrittenRow;
}

/** The rows below a header, through all tables: one that goes on over the page need not repeat its header. */
export function tableRows(tables: readonly Table[]): { readonly headed: boolean; readonly rows: readonly TableRow[] } {
  let columns: Columns | undefined;
  const rows: TableRow[] = [];
  for (const table of tables) {
    let header: Table = [];
    for (const cells of table) {
      header = isPartOfHeader(cells) ? [...header, cells] : [];
      const found = columnsOf(header);
      if (found) columns = found;
      else if (columns) rows.push(tableRow(cells, columns));
    }
  }
  return { headed: columns !== undefined, rows };
}

function tableRow(cells: readonly string[], columns: Columns): TableRow {
  const text = (role: keyof WrittenRow): string => cells[columns.get(role) ?? -1] ?? '';
  return {
    cells,
    width: columns.get('planBeside') ?? cells.length,
    written: {
      from: text('from'),
      to: text('to'),
      code: text('code'),
      title: text('title'),
      days: text('days'),
      exam: text('exam'),
    },
  };
}
