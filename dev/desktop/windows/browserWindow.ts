/*
 * Keeps what an app may ask of its windows, such as bounds, focus, visibility and full screen, and
 * passes changes on to the page in each. Showing, hiding and focusing emit their events at once,
 * while moves and new sizes are told only after the page has been placed. A map shared by the
 * class finds open windows by id or page, and a static field holds the focused one. Closing asks
 * the window's listeners first and its page second; the end of the page then destroys the window.
 */
import { EventEmitter } from 'node:events';
import type { BrowserWindow as Official, BrowserWindowConstructorOptions, Rectangle } from 'electron';
import { app, type ClosableWindow } from '../app/app';
import { WebContents } from '../page/webContents';
import { preventable, reportUnlessClosed } from '../preventable';
import { settings } from '../settings';
import { screen } from '../system/screen';
import { ContentView } from './webContentsView';
import type { PartOf } from '../partOf';

const all = new Map<number, BrowserWindow>();

/**
 * Centres the window in the work area along each axis that the options leave open. With the
 * default 800 by 600 in a work area of 1920 by 1040, x is (1920 - 800) / 2 = 560 and y is (1040 -
 * 600) / 2 = 220.
 */
function placed({ width = 800, height = 600, x, y }: BrowserWindowConstructorOptions): Rectangle {
  const { workArea } = screen.getPrimaryDisplay();
  return {
    x: x ?? Math.round(workArea.x + (workArea.width - width) / 2),
    y: y ?? Math.round(workArea.y + (workArea.height - height) / 2),
    width,
    height,
  };
}

/** A window is what the app asked for; the browser's own window follows it. It has no frame, so its content fills it. */
export class BrowserWindow
  extends EventEmitter
  implements PartOf<Official, 'contentView' | 'getParentWindow' | 'webContents'>, ClosableWindow
{
  static #lastId = 0;
  static #focused: BrowserWindow | undefined;
  readonly id = ++BrowserWindow.#lastId;
  readonly webContents: WebContents;
  readonly contentView: ContentView;
  readonly #parent: BrowserWindow | undefined;
  readonly #modal: boolean;
  #bounds: Rectangle;
  #title: string;
  #resizable: boolean;
  #visible = false;
  #minimized = false;
  #fullScreen = false;
  /**
   * Counts only while #fullScreen is true; #bounds keeps the normal rectangle meanwhile, so
   * leaving has something to go back to.
   */
  #fullBounds: Rectangle = { x: 0, y: 0, width: 0, height: 0 };
  #filledBy: WebContents | undefined;
  #wasFullScreen = false;
  #destroyed = false;

  constructor(options: BrowserWindowConstructorOptions = {}) {
    super();
    app.assertReady('Cannot create BrowserWindow');
    this.#bounds = placed(options);
    this.#title = options.title ?? app.name;
    this.#resizable = options.resizable ?? true;
    this.#parent = options.parent as BrowserWindow | undefined;
    this.#modal = options.modal ?? false;
    all.set(this.id, this);
    app.windows.add(this);
    this.webContents = new WebContents(options.webPreferences ?? {}, this.#bounds);
    this.contentView = new ContentView(this.webContents, (page) => this.#followPage(page));
    // A page that ends by itself takes its window along.
    this.webContents.on('destroyed', () => this.destroy());
    this.webContents.once('-first-paint', () => this.emit('ready-to-show'));
    this.#followPage(this.webContents);
    for (const event of ['unresponsive', 'responsive']) this.webContents.on(event, () => this.emit(event));
    // Goes to the page directly and not through #place, so the first position emits neither 'move'
    // nor 'resize'.
    if (settings.windows) this.webContents.place(this.#bounds).catch(reportUnlessClosed);
    // Only an explicit false keeps the window hidden. Otherwise 'show' and 'focus' are emitted
    // within the constructor, before the caller can listen for them on the new window.
    if (options.show !== false) this.show();
    if (options.fullscreen) this.setFullScreen(true);
    // Comes last, so that listeners get a window whose page, bounds and visibility are set.
    app.emit('browser-window-created', preventable(), this);
  }

  static getAllWindows(): BrowserWindow[] {
    return [...all.values()];
  }

  static getFocusedWindow(): BrowserWindow | null {
    return BrowserWindow.#focused ?? null;
  }

  static fromId(id: number): BrowserWindow | null {
    return all.get(id) ?? null;
  }

  /** A view's page too belongs to the window that shows it. */
  static fromWebContents(contents: WebContents): BrowserWindow | null {
    const shows = ({ contentView, webContents }: BrowserWindow): boolean =>
      [webContents, ...contentView.children.map((view) => view.webContents)].includes(contents);
    return BrowserWindow.getAllWindows().find(shows) ?? null;
  }

  loadURL(url: string): Promise<void> {
    return this.webContents.loadURL(url);
  }

  loadFile(file: string): Promise<void> {
    return this.webContents.loadFile(file);
  }

  getParentWindow(): BrowserWindow | null {
    return this.#parent ?? null;
  }

  isModal(): boolean {
    return this.#modal;
  }

  // Showing

  show(): void {
    // Does nothing for a window that is already visible, which then only gets the focus.
    this.showInactive();
    this.focus();
  }

  showInactive(): void {
    if (this.#visible) return;
    this.#visible = true;
    this.#tellPage();
    this.emit('show');
  }

  hide(): void {
    if (!this.#visible) return;
    this.#visible = false;
    this.#tellPage();
    this.blur();
    this.emit('hide');
  }

  focus(): void {
    if (this.isFocused() || !this.#visible) return;
    // The old window must blur before the field is overwritten, because blur() returns early for a
    // window that isn't the focused one. Its 'blur' therefore comes before the new window's
    // 'focus'.
    BrowserWindow.#focused?.blur();
    BrowserWindow.#focused = this;
    this.webContents.focus();
    this.emit('focus');
    app.emit('browser-window-focus', preventable(), this);
  }

  blur(): void {
    if (!this.isFocused()) return;
    // Cleared before the events, so that a listener who asks for the focused window gets null.
    BrowserWindow.#focused = undefined;
    this.emit('blur');
    app.emit('browser-window-blur', preventable(), this);
  }

  minimize(): void {
    if (this.#minimized) return;
    // #visible stays as it is: isVisible() still answers true for a minimized window, though its
    // page is told that it can't be seen.
    this.#minimized = true;
    this.#tellPage();
    this.blur();
    this.emit('minimize');
  }

  restore(): void {
    if (!this.#minimized) return;
    this.#minimized = false;
    this.#tellPage();
    this.emit('restore');
    // Has no effect if the window was hidden while minimized, since focus() needs #visible.
    this.focus();
  }

  isVisible(): boolean {
    return this.#visible;
  }

  isFocused(): boolean {
    return BrowserWindow.#focused === this;
  }

  isMinimized(): boolean {
    return this.#minimized;
  }

  isMaximized(): boolean {
    return false;
  }

  // Size and place

  getBounds(): Rectangle {
    // A copy, so that a caller who changes it doesn't move the window's own numbers.
    return { ...(this.#fullScreen ? this.#fullBounds : this.#bounds) };
  }

  getNormalBounds(): Rectangle {
    return { ...this.#bounds };
  }

  getContentBounds(): Rectangle {
    return this.getBounds();
  }

  getSize(): number[] {
    const { width, height } = this.getBounds();
    return [width, height];
  }

  getContentSize(): number[] {
    return this.getSize();
  }

  setBounds(bounds: Partial<Rectangle>): void {
    const before = this.#bounds;
    // Sides that are not given stay: { width: 900 } on a window of 800 by 600 changes no x or y,
    // so only 'resize' and 'resized' follow. Equal bounds end below without placing the page or
    // emitting anything.
    this.#bounds = { ...before, ...bounds };
    const { x, y, width, height } = this.#bounds;
    const moved = x !== before.x || y !== before.y;
    const resized = width !== before.width || height !== before.height;
    if (!moved && !resized) return;
    this.#place(() => {
      if (moved) for (const event of ['move', 'moved']) this.emit(event);
      if (resized) for (const event of ['resize', 'resized']) this.emit(event);
    });
  }

  isFullScreen(): boolean {
    return this.#fullScreen;
  }

  setFullScreen(fullScreen: boolean): void {
    if (fullScreen === this.#fullScreen) return;
    // As on Windows, it is told before the window is any different.
    this.emit(fullScreen ? 'enter-full-screen' : 'leave-full-screen');
    // Read before the flag changes, because getBounds() chooses by it: on entering this is the
    // normal size, on leaving the full one.
    const { width, height } = this.getBounds();
    this.#fullScreen = fullScreen;
    // One that can't be resized keeps the size that it has, whatever the screen's is.
    const kept = this.#resizable ? {} : { width, height };
    // A fixed window of 800 by 600 enters at the screen's corner, still 800 by 600. One that
    // became fixed while it filled a screen of 1920 by 1080 leaves with that size at its normal x
    // and y.
    if (fullScreen) this.#fullBounds = { ...screen.getPrimaryDisplay().bounds, ...kept };
    else this.#bounds = { ...this.#bounds, ...kept };
    this.#place(() => this.emit('resize'));
  }

  /** A page that fills the screen takes its window along, and gives it back as it was. */
  #followPage(page: WebContents): void {
    page.on('enter-html-full-screen', () => {
      // Remembered only for the first page to fill the screen. When a second follows, the window
      // is full already, and its state would no longer be the one to return to.
      if (this.#filledBy === undefined) this.#wasFullScreen = this.#fullScreen;
      this.#filledBy = page;
      this.setFullScreen(true);
    });
    page.on('leave-html-full-screen', () => {
      // A window that was in full screen before the page asked for it stays there.
      if (this.#filledBy === page) this.setFullScreen(this.#wasFullScreen);
      this.#filledBy = undefined;
    });
  }

  isResizable(): boolean {
    return this.#resizable;
  }

  setResizable(resizable: boolean): void {
    this.#resizable = resizable;
  }

  // What only a window with a frame shows

  getTitle(): string {
    return this.#title;
  }

  setTitle(title: string): void {
    this.#title = title;
  }

  removeMenu(): void {
    return;
  }

  setMenuBarVisibility(): void {
    return;
  }

  setBackgroundColor(): void {
    return;
  }

  setTitleBarOverlay(): void {
    return;
  }

  /** Other programs' windows are not known here. */
  moveAbove(): void {
    return;
  }

  /** None, in as many bytes as a real one. */
  getNativeWindowHandle(): Buffer {
    return Buffer.alloc(8);
  }

  // Closing

  close(): void {
    void this.closeIfAllowed();
  }

  /**
   * Resolves to whether the window may go: true for one already destroyed, false if a 'close'
   * listener prevents it, else the page's answer. Listeners must decide synchronously, as the flag
   * is read right after emit returns.
   */
  async closeIfAllowed(): Promise<boolean> {
    if (this.#destroyed) return true;
    const event = preventable();
    this.emit('close', event);
    return !event.defaultPrevented && this.webContents.closeIfAllowed();
  }

  destroy(): void {
    if (this.#destroyed) return;
    // Set before anything else, so that a 'destroyed' event from the page, which calls this method
    // again, finds nothing left to do.
    this.#destroyed = true;
    this.blur();
    all.delete(this.id);
    // Children go first, and theirs before them, so their 'closed' comes ahead of the parent's.
    // The loop runs over a copy, which lets each child delete itself from the map.
    for (const window of BrowserWindow.getAllWindows()) if (window.#parent === this) window.destroy();
    this.webContents.destroy();
    this.emit('closed');
    app.windowClosed(this);
  }

  isDestroyed(): boolean {
    return this.#destroyed;
  }

  #tellPage(): void {
    this.webContents.setVisible(this.#visible && !this.#minimized);
  }

  #place(done: () => void): void {
    this.webContents
      .place(this.getBounds())
      .then(() => {
        // The window may be destroyed while its page is being placed; its listeners then hear no
        // more of size or place.
        if (!this.#destroyed) done();
      })
      .catch(reportUnlessClosed);
  }
}
