import { EventEmitter } from 'node:events';
import type { NativeTheme as Official } from 'electron';
import type { PartOf } from '../partOf';

type Source = Official['themeSource'];

/** The system is light; the app can choose otherwise, and its pages follow. */
class NativeTheme extends EventEmitter implements PartOf<Official> {
  #source: Source = 'system';

  get themeSource(): Source {
    return this.#source;
  }

  set themeSource(source: Source) {
    if (source === this.#source) return;
    this.#source = source;
    this.emit('updated');
  }

  get shouldUseDarkColors(): boolean {
    return this.#source === 'dark';
  }
}

export const nativeTheme = new NativeTheme();
