/*
 * Pins down the numbers behind the PDF layout, at their limits too: steps of zoom, fit to the
 * width, sharpness and the page at a position.
 */
import { expect, test } from 'vitest';
import { fitWidthZoom, outputScale, pageAt, pageTops, zoomIn, zoomOut } from './layout';

test.each([
  [1.2, 1.25, 1.1],
  [1.25, 1.5, 1.1],
  [0.5, 0.67, 0.5],
  [3, 3, 2.5],
])('from %d, zooming in leads to %d and out to %d', (zoom, larger, smaller) => {
  expect([zoomIn(zoom), zoomOut(zoom)]).toEqual([larger, smaller]);
});

test('pages are fitted to the width within the limits of zoom', () => {
  expect(fitWidthZoom(800, 595)).toBeCloseTo(1.0084, 4);
  // Too little room stops at 0.5, too much at 3, and a width of 0 gives 1.
  expect([fitWidthZoom(100, 595), fitWidthZoom(9000, 595), fitWidthZoom(0, 595)]).toEqual([0.5, 3, 1]);
});

test('a large page is drawn less sharp rather than not at all', () => {
  expect(outputScale(800, 1100, 2)).toBe(2);
  expect(outputScale(2000, 3000, 2)).toBeCloseTo(1.672, 3);
  // The root of 4096 * 4096 / 2,500,000,000 is about 0.08, which is raised to the least sharpness.
  expect(outputScale(50_000, 50_000, 1)).toBe(0.25);
});

test('the page at a position is the last one that begins there or above', () => {
  const tops = pageTops([1000, 1000, 1000], 16);
  expect(tops).toEqual([0, 1016, 2032]);
  expect([-5, 0, 1015, 1016, 2031, 2032, 9999].map((position) => pageAt(tops, position))).toEqual([
    1, 1, 1, 2, 2, 3, 3,
  ]);
  expect(pageAt([], 10)).toBe(1);
});
