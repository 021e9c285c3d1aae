import { germanDate, spanOf } from '../rows';
import { isPartOfHeader, type Table } from '../tableRows';
import { sameLine, type Borders, type Segment } from './lines';
import { linesOf, type Piece } from './text';

function grouped<Key, Value>(values: Iterable<Value>, keyOf: (value: Value) => Key): ReadonlyMap<Key, Value[]> {
  const groups = new Map<Key, Value[]>();
  for (const value of values) {
    const key = keyOf(value);
    const group = groups.get(key);
    if (group) group.push(value);
    else groups.set(key, [value]);
  }
  return groups;
}

/** Lines of one place as one, with what lies between its ends joined. */
function joined(segments: readonly Segment[]): readonly Segment[] {
  let at = -Infinity;
  const snapped = [...segments]
    .sort((one, other) => one.at - other.at)
    .map((segment) => {
      if (segment.at - at >= sameLine) at = segment.at;
      return { ...segment, at };
    });
  return [...grouped(snapped, (segment) => segment.at)].flatMap(([place, group]) => {
    const lines: { at: number; start: number; end: number }[] = [];
    for (const { start, end } of group.sort((one, other) => one.start - other.start)) {
      const line = lines.at(-1);
      if (line && start - line.end <= sameLine) line.end = Math.max(line.end, end);
      else lines.push({ at: place, start, end });
    }
    return lines;
  });
}

const reaches = ({ start, end }: Segment, place: number): boolean =>
  start - sameLine <= place && place <= end + sameLine;

const cross = (one: Segment, other: Segment): boolean => reaches(one, other.at) && reaches(other, one.at);

/** Takes the lines that cross this one out of the set. */
function takeCrossing(line: Segment, lines: Set<Segment>): readonly Segment[] {
  const crossing: Segment[] = [];
  for (const other of lines) if (cross(line, other)) crossing.push(other);
  for (const other of crossing) lines.delete(other);
  return crossing;
}

/** Lines that cross each other, directly or through others, make one grid. */
function grids({ upright, level }: Borders): readonly Borders[] {
  const left = { upright: new Set(upright), level: new Set(level) };
  const found: Borders[] = [];
  for (const first of left.upright) {
    left.upright.delete(first);
    const grid = { upright: [first], level: [] as Segment[] };
    // Both lists grow while they are walked through.
    for (const line of grid.upright) {
      for (const across of takeCrossing(line, left.level)) {
        grid.level.push(across);
        grid.upright.push(...takeCrossing(across, left.upright));
      }
    }
    if (grid.upright.length > 1 && grid.level.length > 1) found.push(grid);
  }
  return found;
}

/** The lines of one direction: where they are, and whether there is one at a place that passes another place. */
class Rulers {
  readonly places: readonly number[];
  readonly #lines: ReadonlyMap<number, readonly Segment[]>;

  constructor(lines: readonly Segment[], ends: readonly number[] = []) {
    this.#lines = grouped(lines, ({ at }) => at);
    const drawn = [...this.#lines.keys()];
    const beyond = ends.filter((end) => drawn.every((at) => Math.abs(at - end) > sameLine));
    this.places = [...drawn, ...beyond].sort((one, other) => one - other);
  }

  /** How many fields lie between the lines. */
  get fields(): number {
    return this.places.length - 1;
  }

  /** The field that a place lies in; undefined outside. */
  fieldAt(place: number): number | undefined {
    const above = this.places.findIndex((at) => at > place);
    return above > 0 ? above - 1 : undefined;
  }

  startOf = (field: number): number => this.places[field] ?? 0;
  middleOf = (field: number): number => (this.startOf(field) + this.startOf(field + 1)) / 2;
  passes = (at: number, place: number): boolean =>
    this.#lines.get(at)?.some(({ start, end }) => start <= place && place <= end) ?? false;
}

/** For each field of the grid, the first one of its cell: without a line between them, fields are one cell. */
function cellStarts(columns: Rulers, rows: Rulers): readonly number[] {
  const starts: number[] = [];
  for (let row = 0; row < rows.fields; row++) {
    for (let column = 0; column < columns.fields; column++) {
      const field = row * columns.fields + column;
      const besideLeft = column > 0 && !columns.passes(columns.startOf(column), rows.middleOf(row));
      const belowOther = row > 0 && !rows.passes(rows.startOf(row), columns.middleOf(column));
      const neighbour = besideLeft ? field - 1 : belowOther ? field - columns.fields : field;
      starts.push(starts[neighbour] ?? field);
    }
  }
  return starts;
}

/** The renderer may take the texts of two cells for one: they part at the blank that is nearest to the border. */
function parted(piece: Piece, borders: readonly number[]): readonly Piece[] {
  const border = borders.find((at) => at > piece.left + sameLine && at < piece.right - sameLine);
  if (border === undefined) return [piece];
  const wanted = ((border - piece.left) / (piece.right - piece.left)) * piece.text.length;
  const distance = (blank: number): number => Math.abs(blank - wanted);
  const blanks = Array.from(piece.text.matchAll(/(?<=\S) (?=\S)/g), ({ index }) => index);
  const [blank] = blanks.sort((one, other) => distance(one) - distance(other));
  if (blank === undefined) return [piece];
  const rest = { ...piece, text: piece.text.slice(blank + 1), left: border };
  return [{ ...piece, text: piece.text.slice(0, blank), right: border }, ...parted(rest, borders)];
}

/**
 * A table without the columns that only its headings have: a page may begin with the class beside the trainer, divided
 * where the plan below is not.
 */
function withOwnColumns(table: Table, isDivided: (row: number, column: number) => boolean): Table {
  const daysIn = (cells: readonly string[]): readonly string[] =>
    cells.filter((text) => germanDate(text) !== undefined);
  // A heading may name days, even the course's first beside its last, but no row of the plan is that long. Between a
  // row's days may be a weekday, divided from them in the rows only.
  const isLine = (cells: readonly string[]): boolean =>
    isPartOfHeader(cells) || daysIn(cells).some((from, at, days) => spanOf({ from, to: days[at + 1] ?? '' }));
  // An exam may stand in a row of its own, and be all that a page has of the plan.
  const isExamAlone = (cells: readonly string[]): boolean => germanDate(cells.join('')) !== undefined;
  const rowsThat = (are: (cells: readonly string[]) => boolean): readonly number[] =>
    table.flatMap((cells, row) => (are(cells) ? [row] : []));
  const ofPlan = rowsThat(isLine);
  const lines = ofPlan.length > 0 ? ofPlan : rowsThat(isExamAlone);
  if (lines.length === 0) return table;
  const isOwn = (column: number): boolean => column === 0 || lines.some((row) => isDivided(row, column));
  const own = (table[0] ?? []).flatMap((_, column) => (isOwn(column) ? [column] : []));
  return table.map((cells) =>
    own.map((column, at) =>
      cells
        .slice(column, own[at + 1])
        .filter((text) => text !== '')
        .join(' '),
    ),
  );
}

/** A table ends with its outermost lines, or has none at its sides: no page tells which. */
type Sides = 'drawn' | 'open';

/** Where most rows end that go beyond a place. One alone may go on over the page. */
function commonEnd(reaches: readonly number[], beyond = -Infinity): readonly number[] {
  const farthestFirst = reaches.filter((reach) => reach > beyond + sameLine).sort((one, other) => other - one);
  const [most = []] = [...grouped(farthestFirst, Math.round).values()].sort((one, other) => other.length - one.length);
  return (most.length > 1 ? most : farthestFirst.slice(1)).slice(0, 1);
}

/**
 * Where a grid begins and ends. A table may have no lines at its sides: it reaches as far as its rows' lines do. Some of
 * these may go on over the page, what stands above may be wider, and many end at a cell that stands beside several rows.
 */
function sidesOf({ upright, level }: Borders): readonly number[] {
  const rows = [...grouped(level, ({ at }) => at).values()];
  const places = upright.map(({ at }) => at);
  // Cells that no line parts begin at the left: a place within the table would unite all its rows there.
  const starts = rows.map((lines) => Math.min(...lines.map(({ start }) => start)));
  const [, left = Infinity] = starts.sort((one, other) => one - other);
  const ends = rows.map((lines) => Math.max(...lines.map(({ end }) => end)));
  return [...new Set([Math.min(left, ...places), ...commonEnd(ends), ...commonEnd(ends, Math.max(...places))])];
}

/** The texts of a grid's cells. A cell over several rows has its text in each, one over several columns in the first. */
function tableOf({ upright, level }: Borders, pieces: readonly Piece[], sides: Sides): Table {
  // A row that goes on over the page is open at its end: it reaches as far as the lines beside it.
  const ends = [Math.min(...upright.map(({ start }) => start)), Math.max(...upright.map(({ end }) => end))];
  const [columns, rows] = [
    new Rulers(upright, sides === 'open' ? sidesOf({ upright, level }) : []),
    new Rulers(level, ends),
  ];
  const starts = cellStarts(columns, rows);
  const columnOf = ({ left, right }: Piece): number | undefined => columns.fieldAt((left + right) / 2);

  const placed = pieces.flatMap((piece) => {
    // The middle of the letters, not the line that they stand on.
    const y = piece.y - piece.height / 3;
    const row = rows.fieldAt(y);
    if (row === undefined) return [];
    const borders = columns.places.filter((x) => columns.passes(x, y));
    return parted(piece, borders).flatMap((part) => {
      const column = columnOf(part);
      return column === undefined ? [] : [{ part, cell: starts[row * columns.fields + column] ?? -1 }];
    });
  });

  const texts = Array.from({ length: rows.fields }, () => Array.from({ length: columns.fields }, () => ''));
  for (const [cell, inside] of grouped(placed, (one) => one.cell)) {
    const row = texts[Math.floor(cell / columns.fields)];
    if (!row) continue;
    const parts = inside.map(({ part }) => part);
    const byColumn = grouped(parts, (part) => columnOf(part) ?? 0);
    // A shaded header may have no lines between its words: each then stands above its column.
    const apart = [...byColumn].every(([column, own]) =>
      own.every(({ left, right }) => left >= columns.startOf(column) && right <= columns.startOf(column + 1)),
    );
    if (apart) for (const [column, own] of byColumn) row[column] = linesOf(own);
    else row[cell % columns.fields] = linesOf(parts);
  }
  texts.forEach((row, at) => {
    const above = texts[at - 1] ?? [];
    above.forEach((text, column) => {
      const field = at * columns.fields + column;
      if (starts[field] === starts[field - columns.fields]) row[column] = text;
    });
  });
  return withOwnColumns(texts, (row, column) => {
    const field = row * columns.fields + column;
    return starts[field] !== starts[field - 1];
  });
}

/** The tables that a page's borders make, from top to bottom. */
export function tablesOf({ upright, level }: Borders, pieces: readonly Piece[], sides: Sides): readonly Table[] {
  const top = (grid: Borders): number => Math.min(...grid.level.map(({ at }) => at));
  return [...grids({ upright: joined(upright), level: joined(level) })]
    .sort((one, other) => top(one) - top(other))
    .map((grid) => tableOf(grid, pieces, sides));
}
