import type { WrittenRow } from './rows';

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

type Columns = ReadonlyMap<keyof WrittenRow, number>;

/** A heading without accents, hyphens and breaks. */
export const headerKey = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[^A-Za-z]/g, '')
    .toLowerCase();

/** Where a header row has what; undefined for any other row. */
export function columnsOf(row: readonly string[]): Columns | undefined {
  const columns = new Map<keyof WrittenRow, number>();
  row.forEach((cell, at) => {
    const role = roles.get(headerKey(cell));
    if (role && !columns.has(role)) columns.set(role, at);
  });
  return (['from', 'to', 'code', 'title'] as const).every((role) => columns.has(role)) ? columns : undefined;
}

export interface TableRow {
  readonly cells: readonly string[];
  readonly written: WrittenRow;
}

/** The rows below a header, through all tables: one that goes on over the page need not repeat its header. */
export function tableRows(tables: readonly Table[]): { readonly headed: boolean; readonly rows: readonly TableRow[] } {
  let columns: Columns | undefined;
  const rows: TableRow[] = [];
  for (const cells of tables.flat()) {
    const header = columnsOf(cells);
    if (header) columns = header;
    else if (columns) rows.push({ cells, written: writtenRow(cells, columns) });
  }
  return { headed: columns !== undefined, rows };
}

function writtenRow(cells: readonly string[], columns: Columns): WrittenRow {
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
