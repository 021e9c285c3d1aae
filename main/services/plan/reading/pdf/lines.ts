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

/**
 * What is filled may be a line, a shaded cell, or a text marked in colour, be it a single letter. Its shape doesn't tell,
 * so a document is read with the ends of each of these for borders, from the fewest to all.
 */
export const fillings = ['thin bars', 'bars', 'cells', 'all'] as const;
export type Filling = (typeof fillings)[number];

interface Area {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

const widestMargin = 12;
/** How many cells may be shaded before the areas of their texts are. */
const shadedAtOnce = 40;

/** Word processors shade a cell twice: all of it, and once more without its margins, where its text may stand. */
const isTextArea = (area: Area, cell: Area): boolean =>
  area.left > cell.left &&
  area.right < cell.right &&
  area.left - cell.left < widestMargin &&
  cell.right - area.right < widestMargin &&
  area.top > cell.top - sameLine &&
  area.bottom < cell.bottom + sameLine;

const narrowestLetter = 1.7;

/** Gathers what is drawn along a page's axes, as the borders of tables are. */
export class BorderCollector {
  readonly #upright: Segment[] = [];
  readonly #level: Segment[] = [];
  readonly #cells: Area[] = [];

  constructor(private readonly filling: Filling) {}

  get borders(): Borders {
    return { upright: this.#upright, level: this.#level };
  }

  /** A line from one point to the other. */
  stroke(from: Point, to: Point): void {
    const [width, height] = [Math.abs(to.x - from.x), Math.abs(to.y - from.y)];
    if (width <= sameLine && height > sameLine) {
      this.#upright.push({ at: (from.x + to.x) / 2, start: Math.min(from.y, to.y), end: Math.max(from.y, to.y) });
    } else if (height <= sameLine && width > sameLine) {
      this.#level.push({ at: (from.y + to.y) / 2, start: Math.min(from.x, to.x), end: Math.max(from.x, to.x) });
    }
  }

  /** A filled shape: a bar is a line, and a shaded cell ends where it ends. */
  fill(points: readonly Point[]): void {
    const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
    const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
    const straight = points.every(({ x, y }) => near(x, left, right) && near(y, top, bottom));
    if (!straight) return;
    const widestBar = this.filling === 'thin bars' ? narrowestLetter : sameLine;
    if (right - left <= widestBar || bottom - top <= sameLine) {
      this.stroke({ x: left, y: top }, { x: right, y: bottom });
      return;
    }
    if (this.filling === 'thin bars' || this.filling === 'bars') return;
    if (this.filling === 'cells') {
      const area = { left, right, top, bottom };
      if (this.#cells.slice(-shadedAtOnce).some((cell) => isTextArea(area, cell))) return;
      this.#cells.push(area);
    }
    const corners = [
      { x: left, y: top },
      { x: right, y: top },
      { x: right, y: bottom },
      { x: left, y: bottom },
    ];
    corners.forEach((corner, at) => this.stroke(corner, corners[(at + 1) % 4] ?? corner));
  }
}

const near = (value: number, one: number, other: number): boolean =>
  Math.min(Math.abs(value - one), Math.abs(value - other)) < 0.01;
