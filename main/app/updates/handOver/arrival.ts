import { app, type BrowserWindow } from 'electron';
import type { Log } from '../../../log';
import type { FirstShowing } from '../../window/mainWindow';
import { bridgeInFront, readBridgeWindow, releaseBridge, takesFocusAfterUpdate } from './bridge';
import { takeHandoff, type HandoffNote } from './note';
import { bridgeFolder, installedBridge } from './places';

/**
 * How the window comes back after an update: as the version before has left it. Where that was not installed, somebody
 * has started the app by hand and wants to see it.
 */
export async function readArrival(noteFile: string, log: Log): Promise<FirstShowing | undefined> {
  const note = await takeHandoff(noteFile, Date.now(), bridgeFolder());
  if (!note) return undefined;
  const isInstalled = app.getVersion() === note.version;
  log(isInstalled ? `Started after the update to ${note.version}.` : `The update to ${note.version} came to nothing.`);
  const release = async (): Promise<void> => {
    if (note.marker !== null) await releaseBridge(note.marker);
  };
  return {
    bounds: note.bounds,
    show: async (window, staysInTray) => {
      if (isInstalled) await show(window, note, staysInTray);
      else window.show();
      await release();
    },
    skip: () => void release(),
  };
}

async function show(window: BrowserWindow, note: HandoffNote, staysInTray: boolean): Promise<void> {
  if (note.minimized) {
    window.minimize();
    return;
  }
  if (note.hidden && staysInTray) return;
  const bridge = note.marker === null ? undefined : await readBridgeWindow(note.marker);
  const inFront = note.focused && bridge !== undefined ? await bridgeInFront(installedBridge(), bridge) : undefined;
  if (window.isDestroyed()) return;
  if (takesFocusAfterUpdate(note.focused, inFront)) {
    window.show();
    window.focus();
    return;
  }
  // Right where the bridge is: below whatever the student works with.
  placeAbove(window, bridge);
  window.showInactive();
  placeAbove(window, bridge);
}

function placeAbove(window: BrowserWindow, other: string | undefined): void {
  if (other === undefined) return;
  try {
    window.moveAbove(`window:${other}:0`);
  } catch {
    // The bridge has left by itself; the window then stands where the system puts it.
  }
}
