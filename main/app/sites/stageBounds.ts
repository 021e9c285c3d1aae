import type { Rectangle } from 'electron';

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Less room than this shows nothing that anybody could use. */
const least = 80;

const sides = ['x', 'y', 'width', 'height'] as const;

const isRectangle = (value: unknown): value is Rectangle =>
  typeof value === 'object' && value !== null && sides.every((side) => Number.isFinite(Reflect.get(value, side)));

/** The place in the window that a part of its page has, cut at the window's edges; null where a site has no room. */
export function stageBounds(part: unknown, zoomFactor: number, content: Size): Rectangle | null {
  if (!isRectangle(part)) return null;
  const scale = Number.isFinite(zoomFactor) && zoomFactor > 0 ? zoomFactor : 1;
  const left = Math.max(0, Math.round(part.x * scale));
  const top = Math.max(0, Math.round(part.y * scale));
  const width = Math.min(content.width, Math.round((part.x + part.width) * scale)) - left;
  const height = Math.min(content.height, Math.round((part.y + part.height) * scale)) - top;
  return width < least || height < least ? null : { x: left, y: top, width, height };
}
