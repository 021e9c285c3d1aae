/** A, b, c, d, e, f as a PDF writes them. */
export type Matrix = readonly [number, number, number, number, number, number];
export const noChange: Matrix = [1, 0, 0, 1, 0, 0];

/** A piece of a border: along `at`, from `start` to `end`. */
export interface Segment {
  readonly at: number;
  readonly start: number;
  readonly end: number;
}

export interface Borders {
  /** `at` is their x. */
  readonly upright: readonly Segment[];
  /** `at` is their y. */
  readonly level: readonly Segment[];
}

/** Lines nearer than this are one, as the frames of neighbouring cells; filled bars up to this width are lines. */
export const sameLine = 3;

export const combined = (outer: Matrix, inner: Matrix): Matrix => [
  outer[0] * inner[0] + outer[2] * inner[1],
  outer[1] * inner[0] + outer[3] * inner[1],
  outer[0] * inner[2] + outer[2] * inner[3],
  outer[1] * inner[2] + outer[3] * inner[3],
  outer[0] * inner[4] + outer[2] * inner[5] + outer[4],
  outer[1] * inner[4] + outer[3] * inner[5] + outer[5],
];

export interface Point {
  readonly x: number;
  readonly y: number;
}

export const moved = ([a, b, c, d, e, f]: Matrix, x: number, y: number): Point => ({
  x: a * x + c * y + e,
  y: b * x + d * y + f,
});

export interface DrawnBorders {
  readonly lines: Borders;
  /** Upright bars that are lines, or single letters and blanks marked in colour. */
  readonly bars: readonly Segment[];
  /** Where shaded areas end: cells, or texts marked in colour. */
  readonly edges: Borders;
}

/** No letter is as narrow as a bar below this width. */
const narrowestLetter = 1.7;

interface Shade {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
  readonly colour: unknown;
}

const widestMargin = 12;
/** How many cells may be shaded before the areas of their texts are. */
const shadedAtOnce = 40;

/** Word processors shade a cell twice: all of it, and once more without its margins, where its text may stand. */
const isTextArea = (shade: Shade, cell: Shade): boolean =>
  shade.colour === cell.colour &&
  shade.left > cell.left &&
  shade.right < cell.right &&
  shade.left - cell.left < widestMargin &&
  cell.right - shade.right < widestMargin &&
  shade.top > cell.top - sameLine &&
  shade.bottom < cell.bottom + sameLine;

/** Gathers what is drawn along a page's axes, as the borders of tables are. */
export class BorderCollector implements DrawnBorders {
  readonly lines = { upright: [] as Segment[], level: [] as Segment[] };
  readonly bars: Segment[] = [];
  readonly edges = { upright: [] as Segment[], level: [] as Segment[] };
  readonly #shades: Shade[] = [];

  /** A line from one point to the other. */
  stroke(from: Point, to: Point): void {
    const [width, height] = [Math.abs(to.x - from.x), Math.abs(to.y - from.y)];
    if (width <= sameLine && height > sameLine) {
      this.lines.upright.push({ at: (from.x + to.x) / 2, start: Math.min(from.y, to.y), end: Math.max(from.y, to.y) });
    } else if (height <= sameLine && width > sameLine) {
      this.lines.level.push({ at: (from.y + to.y) / 2, start: Math.min(from.x, to.x), end: Math.max(from.x, to.x) });
    }
  }

  /** A filled shape: a bar is a line, and a shaded cell ends where it ends. */
  fill(points: readonly Point[], colour: unknown): void {
    const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
    const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
    const straight = points.every(({ x, y }) => near(x, left, right) && near(y, top, bottom));
    if (!straight) return;
    if (right - left < narrowestLetter || bottom - top <= sameLine) {
      this.stroke({ x: left, y: top }, { x: right, y: bottom });
      return;
    }
    if (right - left <= sameLine) {
      this.bars.push({ at: (left + right) / 2, start: top, end: bottom });
      return;
    }
    const shade = { left, right, top, bottom, colour };
    if (this.#shades.slice(-shadedAtOnce).some((cell) => isTextArea(shade, cell))) return;
    this.#shades.push(shade);
    this.edges.upright.push({ at: left, start: top, end: bottom }, { at: right, start: top, end: bottom });
    this.edges.level.push({ at: top, start: left, end: right }, { at: bottom, start: left, end: right });
  }
}

const near = (value: number, one: number, other: number): boolean =>
  Math.min(Math.abs(value - one), Math.abs(value - other)) < 0.01;
