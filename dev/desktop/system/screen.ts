import { EventEmitter } from 'node:events';
import type { Display, Point, Screen as Official } from 'electron';
import { app } from '../app/app';
import type { PartOf } from '../partOf';

export interface ScreenSize {
  readonly width: number;
  readonly height: number;
  readonly workWidth: number;
  readonly workHeight: number;
}

const toDisplay = ({ width, height, workWidth, workHeight }: ScreenSize): Display =>
  ({
    id: 1,
    bounds: { x: 0, y: 0, width, height },
    size: { width, height },
    workArea: { x: 0, y: 0, width: workWidth, height: workHeight },
    workAreaSize: { width: workWidth, height: workHeight },
    scaleFactor: 1,
    rotation: 0,
  }) as Display;

/** One display, of the usual size unless a person sits before it. */
class Screen extends EventEmitter implements PartOf<Official> {
  #display = toDisplay({ width: 1920, height: 1080, workWidth: 1920, workHeight: 1040 });

  measured(size: ScreenSize): void {
    this.#display = toDisplay(size);
  }

  readonly getPrimaryDisplay = (): Display => this.#display;
  readonly getDisplayMatching = this.getPrimaryDisplay;
  readonly getDisplayNearestPoint = this.getPrimaryDisplay;
  readonly getAllDisplays = (): Display[] => [this.#display];
  readonly getCursorScreenPoint = (): Point => ({ x: 0, y: 0 });
}

/** The runtime's own view of the display, which it has from the start. */
export const display = new Screen();

/** The app's: before it is ready, nothing can be asked of it, not even to be told later. */
export const screen = new Proxy(display, {
  get(target, name) {
    if (!app.isReady()) throw new Error("The 'screen' module can't be used before the app 'ready' event");
    const value: unknown = Reflect.get(target, name);
    return typeof value === 'function' ? (value.bind(target) as unknown) : value;
  },
});
