import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { chromium } from 'playwright';
import { findBrowser } from '../desktop/chromium/program';

/** The installed browser of the Chromium family that suits: one with real windows, or the one that starts fastest. */
export function installedBrowser(windows = false): string | undefined {
  try {
    return findBrowser(windows);
  } catch {
    return undefined;
  }
}

/** Installs a package where that needs no question: as root on Debian and its like. */
function installPackage(name: string): boolean {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return false;
  process.stderr.write(`Installing ${name}…\n`);
  const apt = (...args: string[]): boolean =>
    // A fresh machine is often updating itself, and holds the lock for some minutes.
    spawnSync('apt-get', ['-qq', '-o', 'DPkg::Lock::Timeout=600', ...args], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    }).status === 0;
  const install = (): boolean => apt('install', '-y', '--no-install-recommends', name);
  // The package lists of a fresh machine are often missing or old.
  return install() || (apt('update') && install());
}

/** Sees to it that there is a browser, or says what to do. */
export function ensureBrowser(windows = false): void {
  if (installedBrowser(windows) !== undefined) return;
  if (installPackage(windows ? 'chromium' : 'chromium-headless-shell')) return;
  throw new Error('This needs a browser of the Chromium family: install Chromium, Chrome or Edge and try again.');
}

/** Which browser the tests ran in: some faults show in one version only. */
export async function browserVersion(): Promise<string> {
  try {
    const browser = await chromium.launch({ executablePath: findBrowser(false) });
    const version = browser.version();
    await browser.close();
    return version;
  } catch {
    return 'none';
  }
}
