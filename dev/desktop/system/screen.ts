import { EventEmitter } from 'node:events';
import type { Display, Point, Screen as Official } from 'electron';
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

export const screen = new Screen();
