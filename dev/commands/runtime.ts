import { spawnSync } from 'node:child_process';
import { existsSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import { buildDesktop } from '../build/desktop';
import { desktopFolder, needsDesktop } from '../desktop';
import { root } from '../runningApp';
import { ensureBrowser } from './browser';

/** Goes with the packages: after an installation the question whether Electron can be had is open again. */
const triedInVain = path.join(root, 'node_modules', '.tovilo-no-electron');

function fetchElectron(): void {
  if (!needsDesktop() || existsSync(triedInVain)) return;
  const installer = createRequire(import.meta.url).resolve('electron/install.js');
  const { status } = spawnSync(process.execPath, [installer], { stdio: 'ignore' });
  // Elsewhere nothing takes its place, so the next start tries again.
  if (status !== 0 && process.platform === 'linux') writeFileSync(triedInVain, '');
}

export const hasDisplay = (): boolean =>
  process.platform !== 'linux' || Boolean(process.env['DISPLAY'] ?? process.env['WAYLAND_DISPLAY']);

/**
 * Makes `electron` start from this process: Electron's own program where it is there or can be had, else dev/desktop on
 * an installed browser. Without a display only the latter runs. Answers whether it is Electron's own.
 */
export async function prepareRuntime({ windows = false } = {}): Promise<boolean> {
  if (process.env['ELECTRON_OVERRIDE_DIST_PATH']) return false;
  fetchElectron();
  if (!needsDesktop() && hasDisplay()) return true;
  ensureBrowser(windows);
  await buildDesktop();
  process.env['ELECTRON_OVERRIDE_DIST_PATH'] = desktopFolder();
  if (windows) process.env['TOVILO_WINDOWS'] = '1';
  return false;
}
