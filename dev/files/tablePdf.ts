import { pdfOfDrawings, written } from './pdf';

/** How programs draw a table's borders: a line for each, a frame for each cell, or thin bars as browsers print them. */
export type BorderStyle = 'lines' | 'cells' | 'bars';

interface TableOptions {
  /** What stands above the table, line by line. */
  readonly above: readonly string[];
  readonly widths: readonly number[];
  readonly header: readonly string[];
  /** A cell's text may have line breaks; longer ones wrap. The cell above reaches down over null. */
  readonly rows: readonly (readonly (string | null)[])[];
  readonly borders: BorderStyle;
  /** The header is shaded and has no lines. */
  readonly shadedHeader?: boolean;
  /** The header stands on every page. */
  readonly repeatHeader?: boolean;
}

const [left, top, bottom, size, lineHeight, padding] = [40, 800, 40, 9, 11, 3];

const wrapped = (text: string, width: number): readonly string[] => {
  const most = Math.floor((width - 2 * padding) / (size * 0.52));
  return text.split('\n').flatMap((line) => {
    const lines: string[] = [];
    for (const word of line.split(' ')) {
      const last = lines.at(-1);
      if (last !== undefined && last.length + 1 + word.length <= most) lines[lines.length - 1] = `${last} ${word}`;
      else lines.push(word);
    }
    return lines;
  });
};

const textAt = (x: number, y: number, text: string): string =>
  `BT /F1 ${size} Tf ${x} ${y} Td (${written(text)}) Tj ET`;

interface Open {
  readonly above: boolean;
  readonly below: boolean;
}

function frame(style: BorderStyle, x: number, y: number, width: number, height: number, open: Open): string {
  const [right, above] = [x + width, y + height];
  if (style === 'cells' && !open.above && !open.below) return `${x} ${y} ${width} ${height} re S`;
  if (style === 'bars') {
    const bars = [
      ...(open.above ? [] : [[x, above, width, 0.75]]),
      ...(open.below ? [] : [[x, y, width, 0.75]]),
      [x, y, 0.75, height],
      [right, y, 0.75, height],
    ];
    return `q 0 g ${bars.map((bar) => `${bar.join(' ')} re f`).join(' ')} Q`;
  }
  // Within a transformation, as drawing programs write.
  const lines = [
    ...(open.below ? [] : [[0, 0, width, 0]]),
    ...(open.above ? [] : [[0, height, width, height]]),
    [0, 0, 0, height],
    [width, 0, width, height],
  ];
  const drawn = lines.map(([x1, y1, x2, y2]) => `${x1} ${y1} m ${x2} ${y2} l S`).join(' ');
  return `q 1 0 0 1 ${x} ${y} cm ${drawn} Q`;
}

/** A PDF with one table over as many pages as it takes. */
export function tablePdf(options: TableOptions): Uint8Array<ArrayBuffer> {
  const { above, borders, header, repeatHeader = false, rows, shadedHeader = false, widths } = options;
  const pages: string[][] = [];
  let y = 0;

  const addRow = (cells: readonly (string | null)[], isHeader: boolean, next?: readonly (string | null)[]): void => {
    const lines = cells.map((cell, at) => wrapped(cell ?? '', widths[at] ?? 0));
    const height = Math.max(...lines.map(({ length }) => length)) * lineHeight + 2 * padding;
    if (y - height < bottom) {
      pages.push([]);
      y = top;
      if (repeatHeader && !isHeader) addRow(header, true);
    }
    y -= height;
    let x = left;
    for (const [at, width] of widths.entries()) {
      const open = { above: cells[at] === null, below: next?.[at] === null };
      const box =
        isHeader && shadedHeader
          ? `q 0.85 g ${x} ${y} ${width} ${height} re f Q`
          : frame(borders, x, y, width, height, open);
      const texts = (lines[at] ?? []).map((line, row) =>
        textAt(x + padding, y + height - padding - size - row * lineHeight, line),
      );
      pages.at(-1)?.push(box, ...texts);
      x += width;
    }
  };

  pages.push(above.map((line, at) => textAt(left, top - at * 14, line)));
  y = top - above.length * 14;
  addRow(header, true);
  rows.forEach((row, at) => addRow(row, false, rows[at + 1]));
  return pdfOfDrawings(pages.map((page) => page.join('\n')));
}
