// Runs in every page before its own scripts.
import { contextBridge } from './contextBridge';
import { knowFilePaths } from './filePaths';
import { offerFunctionKeys } from './functionKeys';
import { IpcRenderer } from './ipcRenderer';
import { Line } from './line';
import { tellMenus } from './menu';
import { followWindow, guardFullScreen, tellObjections, tellPresses, watchSound } from './pageState';
import { showViews } from './views';

/**
 * The parameters are the names that a CommonJS script expects to find around it.
 */
type Preload = (require: (name: string) => unknown, module: object, exports: object, process: object) => void;

interface Options {
  /** The name under which this frame finds its way to the runtime. */
  readonly binding: string;
  readonly process: object;
  /** Whether a person sees the window. */
  readonly isRealWindow: boolean;
  readonly preload?: Preload;
}

/**
 * Frames get the first five helpers too, while what concerns the window as a whole is left to the
 * top page.
 */
export function start({ binding, process, isRealWindow, preload }: Options): void {
  const line = new Line(binding);
  watchSound(line);
  guardFullScreen(line);
  tellObjections(line);
  tellMenus(line);
  tellPresses(line);
  if (window !== window.top) return;
  followWindow(line);
  showViews(line, isRealWindow);
  if (isRealWindow) offerFunctionKeys(line);
  // Asks the runtime to close the window in place of the browser's own `close`.
  window.close = () => line.tell({ kind: 'close' });
  if (!preload) return;

  // `knowFilePaths` starts to hold back file events as soon as it is called, so pages without a
  // preload script keep their events untouched.
  const electron = { ipcRenderer: new IpcRenderer(line), contextBridge, webUtils: knowFilePaths(line) };
  const load = (name: string): unknown => {
    if (name === 'electron' || name === 'electron/renderer') return electron;
    throw new Error(`module not found: ${name}`);
  };
  const module = { exports: {} };
  // `exports` and `module.exports` begin as the same object, as in Node; what the script exports
  // is not read afterwards.
  preload(load, module, module.exports, process);
}
