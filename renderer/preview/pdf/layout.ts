/** Where a document's pages stand, in numbers. */
const zoomSteps = [0.5, 0.67, 0.75, 0.9, 1, 1.1, 1.25, 1.5, 1.75, 2, 2.5, 3] as const;
export const minZoom = 0.5;
export const maxZoom = 3;
/** Two zooms closer than this are the same. */
export const zoomTolerance = 0.001;

/** A PDF counts in points, the screen in pixels. */
export const pixelsPerPoint = 96 / 72;
export const pageGap = 16;

const maxCanvasPixels = 4096 * 4096;

export const zoomIn = (zoom: number): number => zoomSteps.find((step) => step > zoom + zoomTolerance) ?? maxZoom;

export const zoomOut = (zoom: number): number => zoomSteps.findLast((step) => step < zoom - zoomTolerance) ?? minZoom;

/** The zoom at which the widest page, in points, is as wide as the room there is, in pixels. */
export const fitWidthZoom = (width: number, widest: number): number =>
  width > 0 && widest > 0 ? Math.min(maxZoom, Math.max(minZoom, width / (widest * pixelsPerPoint))) : 1;

/** How many pixels a canvas gets for each of the page's, so that it is sharp and still fits the memory. */
export function outputScale(width: number, height: number, devicePixelRatio = 1): number {
  const sharp = Math.max(1, devicePixelRatio);
  return width * height * sharp ** 2 <= maxCanvasPixels
    ? sharp
    : Math.max(0.25, Math.sqrt(maxCanvasPixels / (width * height)));
}

export function pageTops(heights: readonly number[], gap: number): readonly number[] {
  let top = 0;
  return heights.map((height) => {
    const own = top;
    top += height + gap;
    return own;
  });
}

/** The number of the page at a position: the last one that begins at or above it. */
export function pageAt(tops: readonly number[], position: number): number {
  let [low, high] = [0, tops.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((tops[middle] ?? Infinity) <= position) low = middle + 1;
    else high = middle;
  }
  return Math.max(1, low);
}
