import { execFile, spawn, type ChildProcess } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { copyFile, mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { createInterface } from 'node:readline';
import type { Rectangle } from 'electron';
import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import { hexColor, type BridgeScreen } from './bridgeScreen';

/*
 * The update bridge is a small program beside the app. While the installer runs it shows a picture of the update screen
 * where the window was, with the bar and the pulse going on, until the new version deletes its marker file.
 */

interface Called {
  readonly picture: string;
  readonly brightPicture: string;
  readonly marker: string;
  readonly relaunch: string;
  readonly appId: string;
  readonly timeoutSeconds: number;
  readonly now: number;
}

const barCycleMs = 1600;
const pulseCycleMs = 2200;

const digits = /^[1-9]\d{0,19}$/;

const list = (...numbers: readonly number[]): string => numbers.map((number) => String(Math.round(number))).join(',');
const rect = ({ height, width, x, y }: Rectangle): string => list(x, y, width, height);

function phaseAfter(phase: number | undefined, elapsed: number, cycle: number): string {
  const now = Math.round((phase ?? NaN) + elapsed);
  return Number.isFinite(now) ? String(((now % cycle) + cycle) % cycle) : '0';
}

export function bridgeArgs(screen: BridgeScreen, called: Called): string[] {
  const { bar, caption, glow, handle } = screen;
  const elapsed = Math.max(0, called.now - screen.takenAt);
  const args: (readonly string[])[] = [
    ['--image', called.picture],
    ['--rect', rect(screen.content)],
    ['--background', screen.background],
    ['--fill', screen.fill],
    ['--marker', called.marker],
    ['--title', 'Tovilo'],
    ['--relaunch', called.relaunch],
    ['--app-id', called.appId],
    ['--timeout', String(called.timeoutSeconds)],
    ['--corners', screen.corners],
    ['--phase', phaseAfter(screen.phase, elapsed, barCycleMs)],
  ];
  if (glow) {
    args.push(['--glow-image', called.brightPicture], ['--glow-rect', rect(glow.place)]);
    args.push(['--glow-phase', phaseAfter(glow.phase, elapsed, pulseCycleMs)]);
  }
  if (bar) args.push(['--bar', rect(bar.place)], ['--radius', list(bar.radius)]);
  if (handle !== undefined && digits.test(handle)) args.push(['--behind', handle]);
  if (caption) {
    args.push(['--caption', hexColor(caption.colour, '#ffffff')]);
    args.push(['--caption-button', list(caption.width, caption.height)]);
  }
  return args.flat();
}

interface Options {
  /** The bridge as it was installed. */
  readonly program: string;
  /** Where it runs from: the installer replaces everything in the app's own folder. */
  readonly folder: string;
  readonly screen: BridgeScreen;
  readonly relaunch: string;
  readonly appId: string;
  readonly log: Log;
  readonly readyWithinMs?: number;
}

/** Puts the bridge on screen; answers the path of its marker, or nothing when the update goes on without it. */
export async function startBridge(options: Options): Promise<string | undefined> {
  const { appId, folder, log, program, readyWithinMs = 4000, relaunch, screen } = options;
  const token = randomBytes(8).toString('hex');
  const marker = path.join(folder, `marker-${token}`);
  const picture = path.join(folder, `screen-${token}.png`);
  const brightPicture = path.join(folder, `screen-${token}-bright.png`);
  const { name, ext } = path.parse(program);
  let copy = path.join(folder, `${name}${ext}`);
  try {
    await mkdir(folder, { recursive: true });
    await copyFile(program, copy).catch(() => {
      // One from an earlier update still runs.
      copy = path.join(folder, `${name}-${token}${ext}`);
      return copyFile(program, copy);
    });
    await writeFile(picture, screen.picture);
    if (screen.glow) await writeFile(brightPicture, screen.glow.picture);
    await writeFile(marker, '');
  } catch (failure) {
    log(`The update bridge could not be prepared: ${errorDetail(failure)}`);
    await releaseBridge(marker);
    return undefined;
  }
  const called = { picture, brightPicture, marker, relaunch, appId, timeoutSeconds: 180, now: Date.now() };
  const problem = await show(copy, bridgeArgs(screen, called), readyWithinMs);
  if (problem === undefined) return marker;
  log(`The update goes on without its bridge: ${problem}`);
  await releaseBridge(marker);
  return undefined;
}

/** Starts the bridge and waits until it says that it is on screen; answers what is the matter when it isn't. */
const show = (program: string, args: readonly string[], withinMs: number): Promise<string | undefined> =>
  new Promise<string | undefined>((settle) => {
    const bridge: ChildProcess = spawn(program, args, {
      // The folder in which a program runs can't be replaced, so it doesn't run in the app's.
      cwd: path.dirname(program),
      detached: true,
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const timer = setTimeout(() => done('it did not show itself in time'), withinMs);
    const done = (problem?: string): void => {
      clearTimeout(timer);
      bridge.stdout?.destroy();
      bridge.unref();
      if (problem !== undefined) bridge.kill();
      settle(problem);
    };
    bridge.on('error', (failure) => done(errorDetail(failure)));
    bridge.on('exit', (code) => done(`it ended (${code ?? 'killed'})`));
    if (!bridge.stdout) return;
    createInterface(bridge.stdout).on('line', (line) => {
      if (line === 'ready') done();
    });
  }).catch(errorDetail);

/** The bridge leaves the screen when its marker is gone. */
export const releaseBridge = (marker: string): Promise<void> => rm(marker, { force: true }).catch(() => undefined);

/** Removes what bridges have left; whatever is still in use stays for the next time. */
export async function tidyBridgeDir(folder: string): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  await Promise.all(names.map((name) => rm(path.join(folder, name), { force: true }).catch(() => undefined)));
}

/** The bridge's own window, by its number in the system. */
export async function readBridgeWindow(marker: string): Promise<string | undefined> {
  const text = (await readFile(marker, 'utf8').catch(() => '')).trim();
  return digits.test(text) ? text : undefined;
}

/** Whether the student has the bridge's window before them; nothing when nobody can say. */
export const bridgeInFront = (program: string, window: string, withinMs = 1500): Promise<boolean | undefined> =>
  new Promise<boolean | undefined>((answer) => {
    const asked = execFile(program, ['--is-foreground', window], { windowsHide: true, timeout: withinMs }, () => {
      answer(asked.exitCode === 0 ? true : asked.exitCode === 1 ? false : undefined);
    });
  }).catch(() => undefined);

/** Who worked in another program meanwhile is not interrupted. */
export const takesFocusAfterUpdate = (focused: boolean, inFront: boolean | undefined): boolean =>
  focused && inFront !== false;
