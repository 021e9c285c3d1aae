import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';

const headless = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'microsoft-edge'];
const programFiles = ['ProgramFiles', 'ProgramFiles(x86)', 'LocalAppData'];

function candidates(): readonly string[] {
  if (process.platform === 'darwin')
    return ['Google Chrome', 'Microsoft Edge', 'Chromium'].map(
      (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
    );
  if (process.platform === 'win32')
    return programFiles
      .map((name) => process.env[name] ?? '')
      .flatMap((folder) => [
        path.join(folder, 'Microsoft/Edge/Application/msedge.exe'),
        path.join(folder, 'Google/Chrome/Application/chrome.exe'),
      ]);
  const folders = (process.env['PATH'] ?? '').split(path.delimiter);
  return headless.flatMap((name) => folders.map((folder) => path.join(folder, name)));
}

/** An installed browser of the Chromium family; one without windows where there is one, since it starts fastest. */
export const installedBrowser = (): string | undefined => candidates().find((file) => existsSync(file));

/** Installs a package where that needs no question: as root on Debian and its like. */
export function installPackage(name: string): boolean {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return false;
  process.stderr.write(`Installing ${name}…\n`);
  const apt = (...args: string[]): boolean =>
    spawnSync('apt-get', ['-qq', ...args], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    }).status === 0;
  const install = (): boolean => apt('install', '-y', '--no-install-recommends', name);
  // The package lists of a fresh machine are often missing or old.
  return install() || (apt('update') && install());
}

/** Sees to it that there is a browser for tests and for the app's window, or says what to do. */
export function ensureBrowser(): void {
  if (installedBrowser() !== undefined || installPackage('chromium-headless-shell')) return;
  throw new Error(
    'Tovilo needs a browser of the Chromium family here: install Chromium, Chrome or Edge and try again.',
  );
}
