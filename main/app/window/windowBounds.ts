import type { Rectangle, Size } from 'electron';

const fixedSize: Size = { width: 1280, height: 800 };

const within = (value: number, low: number, high: number): number => Math.min(Math.max(value, low), high);

/**
 * A window of this size, smaller only on a smaller display, in the middle of `around` and on the display. By itself, a
 * window that is higher than the display has its title bar above it, where nobody can take hold of it or close it.
 */
export function windowBounds(wanted: Size, workArea: Rectangle, around: Rectangle = workArea): Rectangle {
  const size = { width: Math.min(wanted.width, workArea.width), height: Math.min(wanted.height, workArea.height) };
  const x = Math.round(around.x + (around.width - size.width) / 2);
  const y = Math.round(around.y + (around.height - size.height) / 2);
  return {
    x: within(x, workArea.x, workArea.x + workArea.width - size.width),
    y: within(y, workArea.y, workArea.y + workArea.height - size.height),
    ...size,
  };
}

/** The main window's one size. */
export const fixedWindowBounds = (workArea: Rectangle, around?: Rectangle): Rectangle =>
  windowBounds(fixedSize, workArea, around);

/** Whether enough of a window at this place is in sight to be taken hold of. */
export const onSomeDisplay = (bounds: Rectangle, workAreas: readonly Rectangle[]): boolean =>
  workAreas.some(
    (area) =>
      Math.min(bounds.x + bounds.width, area.x + area.width) - Math.max(bounds.x, area.x) >= 200 &&
      Math.min(bounds.y + bounds.height, area.y + area.height) - Math.max(bounds.y, area.y) >= 100,
  );

/** Sizes that a display scaled by a fraction gives back differ by a pixel. */
export const sameSize = (one: Rectangle, other: Rectangle): boolean =>
  Math.abs(one.width - other.width) <= 1 && Math.abs(one.height - other.height) <= 1;
