/*
 * Pictures the window's page while it shows an update being installed, and hands the result to the
 * bridge program. The page is measured first, then pictured, then pictured again with its pulse at
 * the brightest, because the measuring script leaves a mark on the page that holds the pulse low
 * and the brightening script changes it. Errors thrown on the way are logged and end in undefined
 * instead of a rejection.
 */
import { existsSync } from 'node:fs';
import { app, screen, type BrowserWindow, type WebContents } from 'electron';
import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import { titleBar } from '../../window/mainWindow';
import { within } from '../../within';
import { startBridge } from './bridge';
import { bridgeScreen, type BridgeScreen, type PicturedWindow } from './bridgeScreen';
import { bridgeFolder, installedBridge } from './places';
import { brighteningScript, measuringScript, restoringScript, type ScreenMeasure } from './pageScripts';

const longestMs = 3000;

/** A page that hangs must not hold up the update. */
async function inTime<Result>(what: string, work: Promise<Result>): Promise<Result> {
  // A fresh symbol can't be mistaken for a result, not even for the undefined that the brightening
  // script ends with. The work can't be cancelled, so a late script may still be running in the
  // page afterwards.
  const late = Symbol();
  const result = await within(longestMs, work, () => late);
  if (typeof result === 'symbol') throw new Error(`${what} took too long`);
  return result;
}

/** Puts a picture of the update screen in the window's place; answers its marker, or nothing when there is none. */
export async function putUpUpdateBridge(window: BrowserWindow, log: Log): Promise<string | undefined> {
  if (!app.isPackaged || !existsSync(installedBridge())) return undefined;
  try {
    const shown = await captureScreen(window, log);
    if (!shown) return undefined;
    // Awaited here so that a rejection reaches the catch below instead of the caller.
    return await startBridge({
      program: installedBridge(),
      folder: bridgeFolder(),
      screen: shown,
      relaunch: app.getPath('exe'),
      appId: 'de.tovilo.desktop',
      log,
    });
  } catch (failure) {
    log(`The update bridge could not be put up: ${errorDetail(failure)}`);
    return undefined;
  }
}

async function captureScreen(window: BrowserWindow, log: Log): Promise<BridgeScreen | undefined> {
  const page = window.webContents;
  // The page of a window behind others would hardly run, and paint nothing.
  page.setBackgroundThrottling(false);
  try {
    const measuring = page.executeJavaScript(measuringScript) as Promise<ScreenMeasure | null>;
    const measure = await inTime('measuring the update screen', measuring);
    // Written this way round to turn away NaN as well as 0: bridgeScreen divides by this width.
    if (!measure || !(measure.width > 0)) return undefined;
    // The phases were read as measuring ended, so the time belongs here, before a picture that may
    // itself take up to three seconds.
    const takenAt = Date.now();
    const picture = await inTime('the picture of the update screen', page.capturePage());
    if (picture.isEmpty()) return undefined;
    const bright = measure.glow ? await takeBright(page, log) : undefined;
    return bridgeScreen(measure, pictured(window), { picture: picture.toPNG(), takenAt, bright });
  } finally {
    // Runs after a timeout too, and isn't awaited, so a hanging page can't delay the answer.
    page.executeJavaScript(restoringScript).catch(() => undefined);
    page.setBackgroundThrottling(true);
  }
}

/** Without it the bridge shows everything but the pulse. */
async function takeBright(page: WebContents, log: Log): Promise<Uint8Array | undefined> {
  try {
    await inTime('the brighter update screen', page.executeJavaScript(brighteningScript));
    const picture = await inTime('the brighter picture of the update screen', page.capturePage());
    return picture.isEmpty() ? undefined : picture.toPNG();
  } catch (failure) {
    log(`The update bridge shows no pulse: ${errorDetail(failure)}`);
    return undefined;
  }
}

function pictured(window: BrowserWindow): PicturedWindow {
  const bounds = window.getContentBounds();
  const onWindows = process.platform === 'win32';
  // At a scale of 150 %, a content 1280 wide becomes 1920 on Windows, and bridgeScreen draws the
  // 46 wide caption buttons at 69.
  return {
    content: onWindows ? screen.dipToScreenRect(window, bounds) : bounds,
    width: bounds.width,
    maximized: window.isMaximized(),
    handle: window.getNativeWindowHandle(),
    titleBar: onWindows && !window.isFullScreen() ? titleBar() : undefined,
  };
}
