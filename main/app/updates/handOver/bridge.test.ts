/*
 * Checks the way from a measured screen to a running bridge and back to the question of who gets
 * the focus. The first tests compare the command line as text. The later ones put small shell
 * scripts in the program's place and let them really start, so that marker, pictures and exit
 * codes pass through the file system and real processes. A fresh temporary folder for each test
 * keeps their leftovers apart.
 */
import { existsSync } from 'node:fs';
import { chmod, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  bridgeArgs,
  bridgeInFront,
  readBridgeWindow,
  startBridge,
  takesFocusAfterUpdate,
  tidyBridgeDir,
} from './bridge';
import { bridgeScreen, type PicturedWindow } from './bridgeScreen';
import type { ScreenMeasure } from './pageScripts';

const measure: ScreenMeasure = {
  width: 1280,
  track: { left: 480, top: 440, width: 320, height: 4 },
  radius: 2,
  fill: '#EF5A06',
  background: '#f4f4f6',
  phase: 1500,
  glow: { left: 560, top: 280, width: 152, height: 152 },
  glowPhase: 5000,
};
/**
 * The content is 1920 wide for a page of 1280, so page measures grow by 1.5. The handle's bytes
 * are read from the lowest up: 0x0002040a is 132106.
 */
const window: PicturedWindow = {
  content: { x: 100, y: 50, width: 1920, height: 1200 },
  width: 1280,
  maximized: false,
  handle: Buffer.from([0x0a, 0x04, 0x02, 0, 0, 0, 0, 0]),
  titleBar: { symbolColor: '#121417', height: 64 },
};
const pictures = { picture: Buffer.from('low'), takenAt: 10_000, bright: Buffer.from('high') };
const screen = bridgeScreen(measure, window, pictures);
const called = {
  picture: 'p.png',
  brightPicture: 'b.png',
  marker: 'm',
  relaunch: 'Tovilo.exe',
  appId: 'de.tovilo.desktop',
  timeoutSeconds: 180,
  now: 10_250,
};

// The bar's left edge of 480 becomes 720, counted from the content and not from the display. 250
// ms have passed since the picture: the bar's phase is 1500 + 250 = 1750, less one cycle of 1600,
// so 150; the glow's is 5250, less two cycles of 2200, so 850.
test('the bridge is told where everything is on a scaled display, and how far its cycles are', () => {
  expect(bridgeArgs(screen, called).join(' ')).toBe(
    '--image p.png --rect 100,50,1920,1200 --background #f4f4f6 --fill #ef5a06 --marker m --title Tovilo ' +
      '--relaunch Tovilo.exe --app-id de.tovilo.desktop --timeout 180 --corners round --phase 150 ' +
      '--glow-image b.png --glow-rect 840,420,228,228 --glow-phase 850 --bar 720,660,480,6 --radius 3 ' +
      '--behind 132106 --caption #121417 --caption-button 69,96',
  );
});

// A clock that stands before the picture's time counts as no time passed, and a phase that is no
// number becomes 0. The slice skips the picture and the rectangle, which are the same as above.
test('what a screen does not have is left out', () => {
  const bare = bridgeScreen(
    { ...measure, track: { left: 0, top: 0, width: 2, height: 4 }, fill: 'red', background: null, phase: NaN },
    { ...window, maximized: true, handle: Buffer.alloc(8), titleBar: undefined },
    { ...pictures, bright: undefined },
  );
  expect(
    bridgeArgs(bare, { ...called, now: 0 })
      .slice(4)
      .join(' '),
  ).toBe(
    '--background #111114 --fill #5b6ef5 --marker m --title Tovilo --relaunch Tovilo.exe ' +
      '--app-id de.tovilo.desktop --timeout 180 --corners square --phase 0',
  );
});

/** Scripts take the native program's place; Windows starts none under such a name. */
const here = process.platform !== 'win32';
let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-bridge-'));
});
afterEach(() => rm(folder, { recursive: true, force: true }));

/** A busy machine only lets one wait. */
const patience = 60_000;

async function program(script: string): Promise<string> {
  const file = path.join(folder, 'bridge.exe');
  await writeFile(file, `#!/bin/sh\n${script}\n`);
  await chmod(file, 0o755);
  return file;
}

/**
 * Starts a script as the bridge and lists what its folder holds once startBridge has settled. The
 * random token of 16 hex digits becomes a star, so that names can be compared.
 */
async function start(script: string, readyWithinMs = patience) {
  const said: string[] = [];
  const runsIn = path.join(folder, 'tovilo-update');
  const marker = await startBridge({
    program: await program(script),
    folder: runsIn,
    screen,
    relaunch: 'Tovilo.exe',
    appId: 'de.tovilo.desktop',
    log: (text) => said.push(text),
    readyWithinMs,
  });
  const left = (await readdir(runsIn)).map((name) => name.replace(/[0-9a-f]{16}/, '*')).sort();
  return { said, marker, left, runsIn };
}

// The tenth argument is the marker's path: four flags with their values and "--marker" itself come
// before it. The spaces around the number and the carriage return after "ready" must not matter.
test.runIf(here)('a bridge that shows itself gets its pictures and stays', async () => {
  // It writes down its window, as the real one does, and leaves when the marker is gone.
  const {
    said,
    marker = '',
    left,
    runsIn,
  } = await start(
    'printf " 4711\\n" > "${10}"; printf "starting\\nready\\r\\n"; while [ -e "${10}" ]; do sleep 0.05; done',
  );
  expect([said, left]).toEqual([[], ['bridge.exe', 'marker-*', 'screen-*-bright.png', 'screen-*.png']]);
  expect(await readFile(marker.replace('marker-', 'screen-') + '-bright.png', 'utf8')).toBe('high');
  expect(await readBridgeWindow(marker)).toBe('4711');
  await tidyBridgeDir(runsIn);
  expect(await readdir(runsIn)).toEqual([]);
  expect(await readBridgeWindow(marker)).toBeUndefined();
});

// With exec the sleep takes the shell's place, so the kill after the time limit hits it directly.
// "already" shows that a line has to be "ready" as a whole.
test.runIf(here).each([
  ['never says that it is there', 'exec sleep 60', 'it did not show itself in time', 300],
  ['ends at once', 'echo already; exit 3', 'it ended (3)', undefined],
])('without a bridge that %s the update goes on', async (_what, script, why, readyWithinMs) => {
  const { said, marker, left } = await start(script, readyWithinMs);
  expect(marker).toBeUndefined();
  expect(said).toEqual([`The update goes on without its bridge: ${why}`]);
  expect(left).not.toContain('marker-*');
});

// Starts no process, so it can run on Windows too. The copy is tried under a second name before
// startBridge gives up, and the folder exists because it is made before the copy.
test('a missing program costs only the bridge', async () => {
  const said: string[] = [];
  const options = { screen, relaunch: '', appId: '', log: (text: string) => said.push(text) };
  const missing = path.join(folder, 'none.exe');
  expect(await startBridge({ ...options, program: missing, folder: path.join(folder, 'b') })).toBeUndefined();
  expect(said).toEqual([expect.stringMatching(/^The update bridge could not be prepared: ENOENT/)]);
  expect(existsSync(path.join(folder, 'b'))).toBe(true);
});

// Exit code 0 means in front, 1 means elsewhere, and anything else means unknown. A script that
// gets other arguments ends with 1, so the answers for 0 and 2 also prove what was passed. Unknown
// still takes the focus, but a window that did not have it before never does.
test.runIf(here)('only somebody who is known to work elsewhere is left alone', async () => {
  const answers: unknown[] = [];
  for (const code of [0, 1, 2]) {
    const file = await program(`[ "$1 $2" = "--is-foreground 4711" ] && exit ${code}`);
    answers.push(await bridgeInFront(file, '4711', patience));
  }
  expect(answers).toEqual([true, false, undefined]);
  expect(await bridgeInFront(path.join(folder, 'none.exe'), '4711')).toBeUndefined();
  expect([true, false, undefined].map((inFront) => takesFocusAfterUpdate(true, inFront))).toEqual([true, false, true]);
  expect(takesFocusAfterUpdate(false, true)).toBe(false);
});
