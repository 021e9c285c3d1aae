import type { WebContents } from 'electron';

const closeWithinMs = 5000;

interface Closing {
  readonly windows: ReadonlyMap<WebContents, Electron.BrowserWindow>;
  readonly finish: (refusing?: Electron.BrowserWindow) => void;
}

/** Closes windows whose pages may object to it. */
export class OtherWindows {
  #closing: Closing | undefined;

  /** Answers the window that refused, or nothing when all are closed. */
  async close(all: readonly Electron.BrowserWindow[]): Promise<Electron.BrowserWindow | undefined> {
    const windows = all.filter((window) => !window.isDestroyed());
    if (windows.length === 0) return undefined;
    return new Promise((resolve) => {
      const open = new Set(windows);
      const overdue = setTimeout(() => {
        for (const window of open) window.destroy();
        closing.finish();
      }, closeWithinMs);
      const closing: Closing = {
        windows: new Map(windows.map((window) => [window.webContents, window])),
        finish: (refusing) => {
          clearTimeout(overdue);
          if (this.#closing === closing) this.#closing = undefined;
          resolve(refusing);
        },
      };
      this.#closing = closing;
      for (const window of windows) {
        window.once('closed', () => {
          open.delete(window);
          if (open.size === 0) closing.finish();
        });
        window.close();
      }
    });
  }

  /** A page objects to being unloaded. Answers whether that stopped the closing. */
  refused(page: WebContents): boolean {
    const window = this.#closing?.windows.get(page);
    if (!window) return false;
    this.#closing?.finish(window);
    return true;
  }
}
