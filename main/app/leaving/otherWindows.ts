import type { WebContents } from 'electron';
import type { Refusal } from '../pages/leavingPages';
import { answersWithinMs } from '../pages/unsavedAnswer';

/** What is still open then goes without a question: a page that hangs over an answer must have been asked about before. */
const closeWithinMs = answersWithinMs + 1000;

/** Closes windows whose pages may object to it. */
export class OtherWindows {
  /** What to do when a page objects that was told to close and has not answered yet. */
  readonly #objections = new Map<WebContents, () => Refusal>();

  /** Answers the window that refused, or nothing when all are closed. */
  async close(all: readonly Electron.BrowserWindow[]): Promise<Electron.BrowserWindow | undefined> {
    const windows = all.filter((window) => !window.isDestroyed());
    if (windows.length === 0) return undefined;
    return new Promise((resolve) => {
      const open = new Set(windows);
      let refusal: Refusal = 'first';
      const finish = (refusing?: Electron.BrowserWindow): void => {
        clearTimeout(overdue);
        resolve(refusing);
      };
      const overdue = setTimeout(() => {
        for (const window of open) window.destroy();
        finish();
      }, closeWithinMs);
      for (const window of windows) {
        const page = window.webContents;
        window.once('closed', () => {
          this.#objections.delete(page);
          open.delete(window);
          if (open.size === 0) finish();
        });
        this.#objections.set(page, () => {
          const own = refusal;
          refusal = 'later';
          finish(window);
          return own;
        });
        window.close();
      }
    });
  }

  /** A page objects to being unloaded. Answers nothing when it was not told to close here, but by a person. */
  refused(page: WebContents): Refusal | undefined {
    const objection = this.#objections.get(page);
    this.#objections.delete(page);
    return objection?.();
  }
}
