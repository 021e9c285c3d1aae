import type { Alignment } from './model';

/** The texts between a row's bars. A bar inside a code span or behind a backslash parts nothing. */
export function cells(line: string): readonly string[] {
  let row = line.trim();
  if (row.startsWith('|')) row = row.slice(1);
  if (row.endsWith('|') && !row.endsWith('\\|')) row = row.slice(0, -1);

  const found: string[] = [];
  let cell = '';
  let inCode = false;
  for (const piece of row.split(/(\\\||`|\|)/)) {
    if (piece === '|' && !inCode) {
      found.push(cell.trim());
      cell = '';
    } else {
      if (piece === '`') inCode = !inCode;
      cell += piece === '\\|' ? '|' : piece;
    }
  }
  return [...found, cell.trim()];
}

/** Whether the line is the one under a table's head, such as "|---|:-:|". */
export function isDelimiterRow(line: string | undefined): boolean {
  if (line === undefined || !/^ {0,3}[|:-]/.test(line)) return false;
  const row = line.trim().replace(/^\|/, '').replace(/\|$/, '');
  return row.split('|').every((cell) => /^:?-+:?$/.test(cell.trim()));
}

export function alignOf(delimiter: string): Alignment {
  const left = delimiter.startsWith(':');
  const right = delimiter.endsWith(':');
  return left && right ? 'center' : right ? 'right' : left ? 'left' : null;
}
