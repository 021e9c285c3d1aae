import { EventEmitter } from 'node:events';
import type { Display, Point, Rectangle, Screen as Official } from 'electron';
import type { PartOf } from '../partOf';

const bounds: Rectangle = { x: 0, y: 0, width: 1920, height: 1080 };
const taskBar = 40;
const workArea: Rectangle = { ...bounds, height: bounds.height - taskBar };

const display = {
  id: 1,
  bounds,
  workArea,
  size: { width: bounds.width, height: bounds.height },
  workAreaSize: { width: workArea.width, height: workArea.height },
  scaleFactor: 1,
  rotation: 0,
} as Display;

/** One display of the usual size. */
class Screen extends EventEmitter implements PartOf<Official> {
  getPrimaryDisplay(): Display {
    return display;
  }

  getAllDisplays(): Display[] {
    return [display];
  }

  getDisplayMatching(): Display {
    return display;
  }

  getDisplayNearestPoint(): Display {
    return display;
  }

  getCursorScreenPoint(): Point {
    return { x: 0, y: 0 };
  }
}

export const screen = new Screen();
