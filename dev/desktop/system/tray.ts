import { EventEmitter } from 'node:events';
import type { Tray as Official } from 'electron';
import { app } from '../app/app';
import type { PartOf } from '../partOf';

/** An icon that nobody sees; what a person would do with it comes as its events. */
export class Tray extends EventEmitter implements PartOf<Official> {
  #destroyed = false;

  constructor() {
    super();
    app.assertReady('Cannot create Tray');
  }

  setImage(): void {
    return;
  }

  setToolTip(): void {
    return;
  }

  setContextMenu(): void {
    return;
  }

  isDestroyed(): boolean {
    return this.#destroyed;
  }

  destroy(): void {
    this.#destroyed = true;
  }
}
