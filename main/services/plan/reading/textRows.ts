import type { WrittenRow } from './rows';

const date = String.raw`\d{2}\.\d{2}\.\d{4}`;

/**
 * A row of the plan in running text. Its title may go on over line breaks, but never into the next row: a short row
 * would else swallow the one below it.
 */
const textRow = new RegExp(
  [
    String.raw`^[ \t]*(${date})[ \t]+(${date})`,
    String.raw`[ \t]+(F[ \t]*/[ \t]*U[ \t]*\d*|\S+)`,
    String.raw`[ \t]+((?:(?!\n[ \t]*${date}[ \t]+${date})[^])*?)`,
    String.raw`\s+(\d{1,3})`,
    String.raw`[ \t]+(${date}|-{2,}|[–—])[ \t]*$`,
  ].join(''),
  'gm',
);

export interface TextRow {
  readonly written: WrittenRow;
  /** Where it stands in the text. */
  readonly start: number;
  readonly end: number;
}

export const withPlainBreaks = (text: string): string => text.replace(/\r\n?/g, '\n');

/** The plan's rows in a text whose lines end with "\n". */
export const textRows = (text: string): readonly TextRow[] =>
  Array.from(text.matchAll(textRow), (match) => {
    const [whole, from = '', to = '', code = '', title = '', days = '', exam = ''] = match;
    return { written: { from, to, code, title, days, exam }, start: match.index, end: match.index + whole.length };
  });

/** Lines that begin with a date but belong to no row. */
export function strayLines(text: string, rows: readonly TextRow[]): readonly string[] {
  const stray: string[] = [];
  let start = 0;
  let at = 0;
  for (const line of text.split('\n')) {
    while ((rows[at]?.end ?? Infinity) <= start) at++;
    const inRow = (rows[at]?.start ?? Infinity) <= start;
    if (!inRow && /^\s*\d{1,2}[./]\d{1,2}[./]\d{2,4}/.test(line)) stray.push(line);
    start += line.length + 1;
  }
  return stray;
}
