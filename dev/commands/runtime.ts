import { spawnSync } from 'node:child_process';
import { createRequire } from 'node:module';
import { existsSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { buildDesktop } from '../build/desktop';
import { desktopFolder, needsDesktop } from '../desktop';
import { ensureBrowser } from './browser';
import { root } from './processes';

/** The packages are new after every installation, and with them the question whether Electron can be had. */
const triedInVain = path.join(root, 'node_modules', '.tovilo-no-electron');

function fetchElectron(): void {
  if (!needsDesktop() || existsSync(triedInVain)) return;
  const installer = createRequire(import.meta.url).resolve('electron/install.js');
  const { status } = spawnSync(process.execPath, [installer], { stdio: 'ignore' });
  if (status !== 0) writeFileSync(triedInVain, '');
}

const hasDisplay = (): boolean =>
  process.platform !== 'linux' || Boolean(process.env['DISPLAY'] ?? process.env['WAYLAND_DISPLAY']);

/**
 * Makes `electron` start in this process's children: Electron's own program where it is there or can be had, else
 * dev/desktop on an installed browser. Without a display only the latter runs.
 */
export async function prepareRuntime(): Promise<void> {
  if (process.env['ELECTRON_OVERRIDE_DIST_PATH']) return;
  fetchElectron();
  if (!needsDesktop() && hasDisplay()) return;
  ensureBrowser();
  await buildDesktop();
  process.env['ELECTRON_OVERRIDE_DIST_PATH'] = desktopFolder();
}
