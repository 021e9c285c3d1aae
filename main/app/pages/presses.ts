import { app, type WebContents } from 'electron';

/** What a browser counts as a press; a key that is held down is pressed once. */
const kinds: ReadonlySet<string> = new Set(['mouseDown', 'rawKeyDown', 'keyDown', 'touchEnd']);

/** Where a press may have gone unseen, there is at most one new window in so long. */
const unseenMs = 5000;

interface Pressed {
  /** Since the page last opened a window. */
  isPressed: boolean;
  openedAt: number;
}

/** The presses and keys in each page. One lets the page open one window, as in a browser: untouched, it could open any number. */
export class Presses {
  readonly #pages = new WeakMap<WebContents, Pressed>();

  follow(page: WebContents): void {
    const state: Pressed = { isPressed: false, openedAt: -Infinity };
    this.#pages.set(page, state);
    page.on('input-event', (_event, { modifiers = [], type }) => {
      if (kinds.has(type) && !modifiers.includes('isautorepeat')) state.isPressed = true;
    });
  }

  /** Whether the page may open a window now, which uses the press up. */
  spend(page: WebContents): boolean {
    const state = this.#pages.get(page);
    if (!state) return false;
    // Nobody tells of a press in a frame of another site, nor of one that a screen reader makes.
    const isBlind = app.accessibilitySupportEnabled || Boolean(page.focusedFrame?.parent);
    const now = performance.now();
    const may = state.isPressed || (isBlind && now - state.openedAt >= unseenMs);
    state.isPressed = false;
    if (may) state.openedAt = now;
    return may;
  }
}
