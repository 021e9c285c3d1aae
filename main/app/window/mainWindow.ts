import { pathToFileURL } from 'node:url';
import { BrowserWindow, nativeTheme, screen, type NativeImage, type Rectangle, type WebContents } from 'electron';
import type { NotificationName, Notifications, WindowSizingState } from '../../../bridge';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { MainTexts } from '../../texts';
import { sendTo } from './sendTo';
import { fixedWindowBounds, onSomeDisplay } from './windowBounds';
import { WindowSizing } from './windowSizing';

/** Something that would close the window or end the app; it can be held back. */
interface Leaving {
  preventDefault(): void;
}

interface Options {
  readonly pageFile: string;
  readonly preloadFile: string;
  readonly icon: NativeImage;
  readonly texts: MainTexts;
  readonly log: Log;
  /** The app is going: the window closes and does not come back. */
  readonly quitting: () => boolean;
  /** Where there is a tray, closing the window only hides it. */
  readonly staysInTray: () => boolean;
  readonly leave: (event: Leaving) => void;
  /** The computer shuts down or the person logs off. */
  readonly sessionEnds: (event: Leaving) => void;
  /** The page answers again, or does not. */
  readonly responsive: (responsive: boolean) => void;
  /** The window stands before the person for the first time. */
  readonly presented: () => void;
  /** Nothing in the page is unsaved any more. */
  readonly saved: () => void;
  /** The page was reloaded, crashed or closed: what it held is gone. */
  readonly pageLeft: (how: 'navigated' | 'gone' | 'closed') => void;
}

/** How the window comes on screen for the first time, unless that is in the middle and in front. */
export interface FirstShowing {
  /** Where it was; null when nobody knows. */
  readonly bounds: Rectangle | null;
  readonly show: (window: BrowserWindow, staysInTray: boolean) => Promise<void>;
  /** There is a window already. */
  readonly skip: () => void;
}

/** A page that crashes again so soon would go on doing so; showing the window loads it all the same. */
const crashesAgainMs = 60_000;

const dark = '#121417';
const light = '#d9dce1';
const titleBarHeight = 64;

const background = (): string => (nativeTheme.shouldUseDarkColors ? dark : light);
export const titleBar = (): Electron.TitleBarOverlay => ({
  color: background(),
  symbolColor: nativeTheme.shouldUseDarkColors ? light : dark,
  height: titleBarHeight,
});

/** Where the window was, if that is still on a display. */
function placeBefore(first: FirstShowing | undefined): Rectangle | undefined {
  const workAreas = screen.getAllDisplays().map(({ workArea }) => workArea);
  return first?.bounds && onSomeDisplay(first.bounds, workAreas) ? first.bounds : undefined;
}

/** The app's one main window, made when it is first wanted. */
export class MainWindow {
  #window: BrowserWindow | undefined;
  #sizing: WindowSizing | undefined;
  #pageIsGone = false;
  #crashedAt = -Infinity;
  /** Not known until the page tells: with its first picture it has loaded, but hears nothing yet. */
  #unsavedWork: boolean | undefined;

  constructor(private readonly options: Options) {}

  get window(): BrowserWindow | undefined {
    return this.#window?.isDestroyed() === false ? this.#window : undefined;
  }

  get page(): WebContents | undefined {
    return this.window?.webContents;
  }

  /** The page, once it can take part in a conversation. */
  get listeningPage(): WebContents | undefined {
    const { page } = this;
    const listens = this.#unsavedWork !== undefined;
    return listens && page && !page.isDestroyed() && !page.isCrashed() && !page.isLoading() ? page : undefined;
  }

  /** Neither hidden in the tray nor minimised. */
  get inSight(): boolean {
    return this.window?.isVisible() === true && !this.window.isMinimized();
  }

  /** Whether the page told that it holds unsaved work. */
  get unsavedWork(): boolean {
    return this.#unsavedWork === true;
  }

  set unsavedWork(unsaved: boolean) {
    this.#unsavedWork = unsaved;
    if (!unsaved) this.options.saved();
  }

  /** The page is gone, and with it whatever was unsaved. */
  #forgetPage(how: 'navigated' | 'gone' | 'closed'): void {
    this.#unsavedWork = undefined;
    this.options.saved();
    this.options.pageLeft(how);
  }

  get sizing(): WindowSizingState {
    return { fullscreen: this.window?.isFullScreen() === true };
  }

  async toggleFullscreen(): Promise<WindowSizingState> {
    if (!this.window || !this.#sizing) throw new Error('There is no window.');
    return this.#sizing.toggleFullscreen();
  }

  send<Name extends NotificationName>(name: Name, ...payload: Notifications[Name]): void {
    sendTo(this.page, name, ...payload);
  }

  show(): void {
    if (this.options.quitting()) return;
    const { window } = this;
    if (!window) {
      this.create();
      return;
    }
    if (this.#pageIsGone) this.#load(window);
    if (window.isMinimized()) window.restore();
    // The display that it was hidden on may be gone.
    this.#sizing?.fitToDisplay({ intoSight: true });
    window.show();
    window.focus();
  }

  create(first?: FirstShowing): void {
    if (this.window) {
      first?.skip();
      return;
    }
    const { icon, preloadFile } = this.options;
    const before = placeBefore(first);
    const { workArea } = before ? screen.getDisplayMatching(before) : screen.getPrimaryDisplay();
    const window = new BrowserWindow({
      ...fixedWindowBounds(workArea, before),
      show: false,
      resizable: false,
      maximizable: false,
      autoHideMenuBar: true,
      backgroundColor: background(),
      icon,
      ...(process.platform === 'win32' ? { titleBarStyle: 'hidden', titleBarOverlay: titleBar() } : {}),
      webPreferences: {
        preload: preloadFile,
        sandbox: true,
        contextIsolation: true,
        nodeIntegration: false,
        webSecurity: true,
      },
    });
    const sizing = new WindowSizing({
      window,
      workAreaOf: (bounds) => screen.getDisplayMatching(bounds).workArea,
      publish: (state) => this.send('windowSizingChanged', state),
    });
    this.#window = window;
    this.#sizing = sizing;
    this.#followWindow(window, sizing);
    window.once('ready-to-show', () => void this.#showFirstTime(window, first));
    this.#followPage(window, sizing);
    this.#load(window);
  }

  async #showFirstTime(window: BrowserWindow, first: FirstShowing | undefined): Promise<void> {
    if (window.isDestroyed()) return;
    if (first) await first.show(window, this.options.staysInTray());
    else window.show();
    if (!window.isDestroyed()) this.options.presented();
  }

  #load(window: BrowserWindow): void {
    this.#pageIsGone = false;
    // `loadFile` writes some signs of a folder's name otherwise than `appUrlCheck` expects them.
    window.loadURL(pathToFileURL(this.options.pageFile).href).catch((failure: unknown) => {
      this.options.log(`The page could not be loaded: ${errorDetail(failure)}`);
    });
  }

  #followWindow(window: BrowserWindow, sizing: WindowSizing): void {
    const { leave, quitting, sessionEnds, staysInTray } = this.options;
    const fit = (): void => sizing.fitToDisplay();
    const recolour = (): void => {
      window.setBackgroundColor(background());
      if (process.platform === 'win32') window.setTitleBarOverlay(titleBar());
    };
    // The person's choice, or the system's where that is followed.
    nativeTheme.on('updated', recolour);
    window.on('restore', fit);
    screen.on('display-metrics-changed', fit);
    screen.on('display-removed', fit);
    window.on('close', (event) => {
      if (staysInTray() && !quitting()) {
        event.preventDefault();
        window.hide();
      } else {
        leave(event);
      }
    });
    window.on('query-session-end', sessionEnds);
    window.on('closed', () => {
      nativeTheme.off('updated', recolour);
      screen.off('display-metrics-changed', fit);
      screen.off('display-removed', fit);
      if (this.#window === window) {
        this.#window = undefined;
        this.#sizing = undefined;
      }
      this.#forgetPage('closed');
    });
  }

  /** Whoever works in the window would be left with an empty one. */
  #reviveCrashed(window: BrowserWindow): void {
    const last = this.#crashedAt;
    this.#crashedAt = performance.now();
    if (this.#crashedAt - last < crashesAgainMs) return;
    // The crash may have let the app go, and a page cannot load from within the event.
    setImmediate(() => {
      if (this.#pageIsGone && !window.isDestroyed() && !this.options.quitting()) this.#load(window);
    });
  }

  #followPage(window: BrowserWindow, sizing: WindowSizing): void {
    const { log, responsive } = this.options;
    const page = window.webContents;
    page.on('render-process-gone', () => {
      this.#pageIsGone = true;
      this.#forgetPage('gone');
      this.#reviveCrashed(window);
    });
    page.on('did-navigate', () => this.#forgetPage('navigated'));
    page.on('unresponsive', () => responsive(false));
    page.on('responsive', () => responsive(true));
    page.on('before-input-event', (event, { alt, control, isAutoRepeat, key, meta, shift, type }) => {
      if (type !== 'keyDown' || key !== 'F11' || alt || control || meta || shift) return;
      event.preventDefault();
      if (isAutoRepeat) return;
      sizing.toggleFullscreen().catch((failure: unknown) => log(errorDetail(failure)));
    });
  }
}
