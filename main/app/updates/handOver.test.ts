/*
 * Runs the hand-over of an update to its end with a made-up window and installer, but with a real
 * folder for the note. Each case records the window, installs, and then compares the outcome, the
 * calls made and whether the note file is still there. The calls land in one list, so their order
 * counts too.
 */
import { existsSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { BrowserWindow } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { InstallStart } from '../leaving/exitApp';
import { HandOver } from './handOver';

// Nothing is installed here, so there is no bridge either.
vi.mock('electron', () => ({ app: { isPackaged: false, getPath: () => tmpdir() }, screen: {} }));

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-hand-over-'));
});
afterEach(() => rm(folder, { recursive: true, force: true }));

interface Case {
  readonly installs?: boolean;
  /** Whether the app is still on its way out. */
  readonly leaving?: boolean;
  readonly outcome: InstallStart;
  readonly happens: readonly string[];
  /** Whether the next start finds a note. */
  readonly leavesWord: boolean;
}

// The note is written before the hand-over asks whether the app is still leaving, so the last two
// cases find no file only because it is deleted again.
test.each<[what: string, given: Case]>([
  [
    'leaves word for the next version',
    { outcome: { started: true }, happens: ['starts 2.8.0', 'install'], leavesWord: true },
  ],
  [
    'leaves nothing behind when the installer does not start',
    {
      installs: false,
      outcome: { started: false, error: 'gone' },
      happens: ['starts 2.8.0', 'install', 'told 2.8.0'],
      leavesWord: false,
    },
  ],
  [
    'installs nothing below a student who has got the app back',
    { leaving: false, outcome: { started: false, error: null }, happens: [], leavesWord: false },
  ],
])('an update %s', async (_what, { happens, installs = true, leaving = true, leavesWord, outcome }) => {
  const done: string[] = [];
  const noteFile = path.join(folder, 'data', 'update-handoff.json');
  // Visible and not minimized, so the hand-over does try to put up a bridge.
  const window = {
    isVisible: () => true,
    isMinimized: () => false,
    isFocused: () => true,
    isMaximized: () => false,
    getNormalBounds: () => ({ x: 0, y: 0, width: 1280, height: 800 }),
  };
  const handOver = new HandOver({
    mainWindow: { window: window as unknown as BrowserWindow },
    noteFile,
    tried: { starts: (version) => done.push(`starts ${version}`), told: (version) => done.push(`told ${version}`) },
    leaving: () => leaving,
    startInstaller: () => {
      done.push('install');
      return installs ? Promise.resolve() : Promise.reject(new Error('gone'));
    },
    log: () => undefined,
  });
  // Has to come before install: without a record no note is written and nothing is told about the
  // version.
  handOver.record('2.8.0');
  expect(await handOver.install()).toEqual(outcome);
  expect([done, existsSync(noteFile)]).toEqual([happens, leavesWord]);
});
