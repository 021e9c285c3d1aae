/** What a single line is, read on its own. An indent of four spaces or more makes it text. */
export const isBlank = (line: string | undefined): boolean => line?.trim() === '';

export const indentOf = (line: string): number => line.length - line.trimStart().length;

const isTextIndent = (line: string): boolean => line.startsWith('    ');

/** Without spaces and tabs at either end. */
const trimSpaces = (text: string): string => {
  const isSpace = (at: number): boolean => text.charAt(at) === ' ' || text.charAt(at) === '\t';
  let start = 0;
  let end = text.length;
  while (start < end && isSpace(start)) start += 1;
  while (end > start && isSpace(end - 1)) end -= 1;
  return text.slice(start, end);
};

/** Replaces the tabs a line begins with by spaces, up to the next column that is a multiple of four. */
export function expandTabs(line: string): string {
  const lead = /^[ \t]*/.exec(line)?.[0] ?? '';
  if (!lead.includes('\t')) return line;
  let column = 0;
  for (const character of lead) column += character === '\t' ? 4 - (column % 4) : 1;
  return ' '.repeat(column) + line.slice(lead.length);
}

export interface Fence {
  readonly indent: number;
  readonly run: string;
  readonly info: string;
}

export function fenceOf(line: string): Fence | undefined {
  const [, indent, run, info] = /^( {0,3})(`{3,}|~{3,})(.*)$/s.exec(line) ?? [];
  return indent === undefined || run === undefined ? undefined : { indent: indent.length, run, info: info ?? '' };
}

export const closesFence = (line: string, { run }: Fence): boolean => {
  const closing = fenceOf(line);
  return (
    closing !== undefined &&
    closing.run.charAt(0) === run.charAt(0) &&
    closing.run.length >= run.length &&
    trimSpaces(closing.info) === ''
  );
};

export function isRule(line: string): boolean {
  if (isTextIndent(line) || !/^ *[-*_]/.test(line)) return false;
  const marks = line.replace(/[ \t]+/g, '');
  return marks.length >= 3 && marks === marks.charAt(0).repeat(marks.length);
}

export interface Heading {
  readonly level: number;
  readonly text: string;
}

export function headingOf(line: string): Heading | undefined {
  const [start, marks] = /^ {0,3}(#{1,6})(?=[ \t]|$)/.exec(line) ?? [];
  if (start === undefined || marks === undefined) return undefined;
  const text = trimSpaces(line.slice(start.length));
  let end = text.length;
  while (end > 0 && text.charAt(end - 1) === '#') end -= 1;
  const closed = end > 0 && end < text.length && /[ \t]/.test(text.charAt(end - 1));
  return { level: marks.length, text: closed ? trimSpaces(text.slice(0, end)) : text };
}

/** The line without its quote marker. */
export function unquoted(line: string): string | undefined {
  const marker = /^ {0,3}> ?/.exec(line)?.[0];
  return marker === undefined ? undefined : line.slice(marker.length);
}

export interface ListItem {
  readonly ordered: boolean;
  readonly number: number;
  /** What items of one list have in common: the bullet, or what follows the number. */
  readonly kind: string;
  /** The column where the item's text begins. */
  readonly column: number;
  readonly content: string;
}

export function listItemOf(line: string): ListItem | undefined {
  const [, indent, marker, spaces] = /^( {0,3})([-*+]|\d{1,9}[.)])(?: ( {0,3})|$)/.exec(line) ?? [];
  if (indent === undefined || marker === undefined) return undefined;
  const column = indent.length + marker.length + 1 + (spaces?.length ?? 0);
  return {
    ordered: marker.length > 1,
    number: marker.length > 1 ? Number(marker.slice(0, -1)) : 1,
    kind: marker.slice(-1),
    column,
    content: line.slice(column),
  };
}

/** Whether the line ends a paragraph that it follows without a blank line. */
export function startsBlock(line: string): boolean {
  if (fenceOf(line) || headingOf(line) || isRule(line) || unquoted(line) !== undefined) return true;
  const item = listItemOf(line);
  return item !== undefined && !isBlank(item.content) && item.number === 1;
}
