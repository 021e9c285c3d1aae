import { setTimeout as wait } from 'node:timers/promises';
import type { BrowserWindow, Rectangle } from 'electron';
import type { WindowSizingState } from '../../../bridge';
import { fixedWindowBounds, onSomeDisplay, sameSize } from './windowBounds';

interface Options {
  readonly window: BrowserWindow;
  readonly workAreaOf: (bounds: Rectangle) => Rectangle;
  readonly publish: (state: WindowSizingState) => void;
}

const fullscreenWithinMs = 2500;
const boundsTries = 8;
const boundsPauseMs = 32;

/** Keeps the main window at its fixed size; the person can only switch to full screen and back. */
export class WindowSizing {
  #changing = false;

  constructor(private readonly options: Options) {
    const { window } = options;
    // On Windows both events come a moment before the window answers the same.
    const follow = (fullscreen: boolean) => (): void => {
      if (this.#changing) return;
      options.publish({ fullscreen });
      // One that can't be resized would keep its size, however large the screen is.
      window.setResizable(true);
      setImmediate(() => {
        if (this.#changing || window.isDestroyed()) return;
        window.setResizable(false);
        this.fitToDisplay();
      });
    };
    window.on('enter-full-screen', follow(true));
    window.on('leave-full-screen', follow(false));
    window.on('moved', () => this.fitToDisplay());
  }

  get state(): WindowSizingState {
    return { fullscreen: this.options.window.isFullScreen() };
  }

  /** Its place is the person's to choose; only a window that comes back from hiding is also brought `intoSight`. */
  fitToDisplay({ intoSight = false } = {}): void {
    const { window, workAreaOf } = this.options;
    if (this.#changing || window.isDestroyed() || window.isFullScreen() || window.isMinimized()) return;
    const bounds = window.getBounds();
    const target = this.#fixedBounds();
    const isLost = intoSight && !onSomeDisplay(bounds, [workAreaOf(bounds)]);
    if (sameSize(bounds, target) && !isLost) return;
    this.#changing = true;
    try {
      window.setResizable(true);
      window.setBounds(target);
    } finally {
      window.setResizable(false);
      this.#changing = false;
    }
  }

  async toggleFullscreen(): Promise<WindowSizingState> {
    if (this.#changing) throw new Error('The window is already changing size.');
    const { window } = this.options;
    this.#changing = true;
    try {
      window.setResizable(true);
      const fullscreen = !window.isFullScreen();
      await setFullscreen(window, fullscreen);
      if (!fullscreen) await restoreWindowBounds(window, this.#fixedBounds());
      return this.state;
    } finally {
      if (!window.isDestroyed()) {
        window.setResizable(false);
        this.#publish();
      }
      this.#changing = false;
    }
  }

  #fixedBounds(): Rectangle {
    const bounds = this.options.window.getBounds();
    return fixedWindowBounds(this.options.workAreaOf(bounds), bounds);
  }

  #publish(): void {
    this.options.publish(this.state);
  }
}

async function setFullscreen(window: BrowserWindow, wanted: boolean): Promise<void> {
  if (window.isFullScreen() === wanted) return;
  await new Promise<void>((resolve) => {
    const done = (): void => {
      clearTimeout(timer);
      window.off('enter-full-screen', done);
      window.off('leave-full-screen', done);
      window.off('closed', done);
      resolve();
    };
    const timer = setTimeout(done, fullscreenWithinMs);
    window.on('enter-full-screen', done);
    window.on('leave-full-screen', done);
    window.on('closed', done);
    window.setFullScreen(wanted);
  });
  if (window.isDestroyed() || window.isFullScreen() !== wanted) {
    throw new Error('The window could not change full screen mode.');
  }
}

/** Some systems put the old size back once more after leaving full screen, so one try is not enough. */
async function restoreWindowBounds(window: BrowserWindow, bounds: Rectangle): Promise<void> {
  for (let tries = 1; !window.isDestroyed(); tries++) {
    window.setBounds(bounds);
    if (sameSize(window.getBounds(), bounds)) return;
    if (tries === boundsTries) break;
    await wait(boundsPauseMs);
  }
  throw new Error('The window could not restore its windowed size.');
}
