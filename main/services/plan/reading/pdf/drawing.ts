import { OPS } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { PDFOperatorList } from 'pdfjs-dist/types/src/display/api';
import {
  BorderCollector,
  combined,
  moved,
  noChange,
  type Borders,
  type Matrix,
  type Point,
  type Filling,
} from './lines';

const strokes = new Set([
  OPS.stroke,
  OPS.closeStroke,
  OPS.fillStroke,
  OPS.eoFillStroke,
  OPS.closeFillStroke,
  OPS.closeEOFillStroke,
]);
const fills = new Set([
  OPS.fill,
  OPS.eoFill,
  OPS.fillStroke,
  OPS.eoFillStroke,
  OPS.closeFillStroke,
  OPS.closeEOFillStroke,
]);

/** How the renderer codes the steps of a path, and how many numbers follow each. */
const [moveTo, lineTo, curveTo] = [0, 1, 2];
const numbersAfter = [2, 2, 6, 0];

interface Shape {
  readonly points: readonly Point[];
  /** The straight lines of its outline. */
  readonly lines: readonly (readonly [Point, Point])[];
  readonly curved: boolean;
}

function shapesOf(path: ArrayLike<number>, matrix: Matrix): readonly Shape[] {
  const shapes: { points: Point[]; lines: [Point, Point][]; curved: boolean }[] = [];
  let last: Point | undefined;
  for (let at = 0; at < path.length;) {
    const step = path[at] ?? 0;
    const count = numbersAfter[step] ?? 0;
    const [x, y] = [path[at + count - 1], path[at + count]];
    at += 1 + count;
    const shape = shapes.at(-1);
    if (step === moveTo) {
      last = moved(matrix, x ?? 0, y ?? 0);
      shapes.push({ points: [last], lines: [], curved: false });
    } else if (shape && last) {
      // Without numbers the step closes the shape.
      const to = count === 0 ? shape.points[0] : moved(matrix, x ?? 0, y ?? 0);
      if (!to) continue;
      if (step === curveTo) shape.curved = true;
      else shape.lines.push([last, to]);
      if (step === lineTo || step === curveTo) shape.points.push(to);
      last = to;
    }
  }
  return shapes;
}

const isMatrix = (value: unknown): value is Matrix =>
  (Array.isArray(value) || value instanceof Float32Array) && value.length === 6;

/** The borders that a page draws: stroked lines, stroked or shaded cells, and thin filled bars. */
export function drawnBorders({ fnArray, argsArray }: PDFOperatorList, page: Matrix, filling: Filling): Borders {
  const collector = new BorderCollector(filling);
  const saved: Matrix[] = [];
  let matrix = page;
  fnArray.forEach((operator, at) => {
    const given = argsArray[at] as unknown;
    const args: readonly unknown[] = Array.isArray(given) ? given : [];
    if (operator === OPS.save) saved.push(matrix);
    else if (operator === OPS.restore || operator === OPS.paintFormXObjectEnd) matrix = saved.pop() ?? page;
    else if (operator === OPS.transform) matrix = isMatrix(args) ? combined(matrix, args) : matrix;
    else if (operator === OPS.paintFormXObjectBegin) {
      saved.push(matrix);
      matrix = combined(matrix, isMatrix(args[0]) ? args[0] : noChange);
    } else if (operator === OPS.constructPath) {
      const [painting, data] = args;
      const path = Array.isArray(data) ? (data[0] as unknown) : undefined;
      if (typeof painting !== 'number' || !(path instanceof Float32Array)) return;
      for (const { points, lines, curved } of shapesOf(path, matrix)) {
        if (strokes.has(painting)) for (const [from, to] of lines) collector.stroke(from, to);
        if (fills.has(painting) && !curved) collector.fill(points);
      }
    }
  });
  return collector.borders;
}
