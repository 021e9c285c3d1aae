import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';

/** The folder to put in ELECTRON_OVERRIDE_DIST_PATH; `buildDesktop` fills it. */
export const desktopFolder = (): string => path.join(import.meta.dirname, '../../out/desktop');

/** Whether Electron's own program is missing, so that the app needs this runtime. */
export function needsDesktop(): boolean {
  const electron = path.dirname(createRequire(import.meta.url).resolve('electron/package.json'));
  const named = path.join(electron, 'path.txt');
  return !existsSync(named) || !existsSync(path.join(electron, 'dist', readFileSync(named, 'utf8')));
}
