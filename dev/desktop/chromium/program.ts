import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';

// Debian's commands are scripts; the programs behind them can be ended by their process id.
const debian = '/usr/lib/chromium';
const others = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge'];
const mac = ['Google Chrome', 'Microsoft Edge', 'Chromium'].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);
const windowsPrograms = ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA']
  .flatMap((name) => process.env[name] ?? [])
  .flatMap((folder) => [
    path.join(folder, 'Google', 'Chrome', 'Application', 'chrome.exe'),
    path.join(folder, 'Microsoft', 'Edge', 'Application', 'msedge.exe'),
  ]);

const candidates = (windows: boolean): readonly string[] => [
  ...(windows ? [] : [path.join(debian, 'chromium-headless-shell')]),
  path.join(debian, 'chromium'),
  ...(process.env['PATH'] ?? '')
    .split(path.delimiter)
    .flatMap((folder) => others.map((name) => path.join(folder, name))),
  ...mac,
  ...windowsPrograms,
];

/** The installed browser that stands in for Electron's; the one without windows starts fastest. */
export function findBrowser(windows: boolean): string {
  const found = process.env['TOVILO_BROWSER'] ?? candidates(windows).find((file) => existsSync(file));
  if (!found) throw new Error('No browser of the Chromium family is installed; TOVILO_BROWSER can name one.');
  return found;
}

/** The browser's version. Asking costs a tenth of a second, so the answer is kept beside this program. */
export function browserVersion(program: string): string {
  const note = path.join(__dirname, 'browser-version');
  const key = `${program} ${statSync(program).mtimeMs}`;
  const [known, version] = existsSync(note) ? readFileSync(note, 'utf8').split('\n') : [];
  if (known === key && version) return version;
  const answer = execFileSync(program, ['--version'], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] });
  const asked = /\d+(\.\d+){3}/.exec(answer)?.[0] ?? '';
  writeFileSync(note, `${key}\n${asked}`);
  return asked;
}
