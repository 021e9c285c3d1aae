import { dayLike, type WrittenRow } from './rows';

const date = String.raw`\d{2}\.\d{2}\.\d{4}`;

/**
 * A row of the plan in running text. Its title may go on over line breaks, but never over two days side by side, which
 * begin another row: a short row would else swallow the one below it.
 */
const textRow = new RegExp(
  [
    String.raw`^[ \t]*(${date})[ \t]+(${date})`,
    String.raw`[ \t]+(F[ \t]*/[ \t]*U[ \t]*\d*|\S+)`,
    String.raw`[ \t]+((?:(?!${dayLike}[ \t]+${dayLike})[^])*?)`,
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

const beginsWithDay = new RegExp(String.raw`^\s*${dayLike}`);
const daysSideBySide = new RegExp(String.raw`(?<!\S)${dayLike}(?:[ \t]+${dayLike})+(?!\S)`, 'g');

/** Two days side by side, as they are written. */
export const dayPair = (one: string, other: string): string => `${one.trim()} ${other.trim()}`;

/** Takes the known pairs out of these neighbours, each as often as it is known, and tells whether two days are left. */
function hasUnknownPair(days: readonly string[], known: Map<string, number>): boolean {
  let unknown = 0;
  for (let at = 0; at < days.length && unknown < 2; at++) {
    const pair = dayPair(days[at] ?? '', days[at + 1] ?? '');
    const left = known.get(pair) ?? 0;
    if (left > 0) {
      known.set(pair, left - 1);
      unknown = 0;
      at++;
    } else unknown++;
  }
  return unknown === 2;
}

/**
 * Lines that may be rows nobody has read: two days stand side by side in them that are not among the known pairs, or
 * once more than there; or, where the rows come from the text, they begin with a day and belong to none.
 */
export function unreadLines(text: string, pairs: readonly string[], rows?: readonly TextRow[]): readonly string[] {
  const known = new Map<string, number>();
  for (const pair of pairs) known.set(pair, (known.get(pair) ?? 0) + 1);
  const unread: string[] = [];
  let start = 0;
  let at = 0;
  for (const line of text.split('\n')) {
    while ((rows?.[at]?.end ?? Infinity) <= start) at++;
    const inRow = !rows || (rows[at]?.start ?? Infinity) <= start;
    const neighbours = line.match(daysSideBySide) ?? [];
    const unknown = neighbours.filter((days) => hasUnknownPair(days.split(/[ \t]+/), known));
    if (unknown.length > 0 || (!inRow && beginsWithDay.test(line))) unread.push(line);
    start += line.length + 1;
  }
  return unread;
}
