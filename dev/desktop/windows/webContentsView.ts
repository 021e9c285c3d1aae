/*
 * Shows a page inside a window by way of pictures: the view's own page is recorded as a
 * screencast, and its latest frame goes to the window's page together with the view's bounds.
 * ContentView keeps the order of the views and has them enter and leave. New bounds, visibility,
 * frames and documents all end in show(), which passes on the current state.
 */
import type { Rectangle, WebContentsView as Official, WebContentsViewConstructorOptions } from 'electron';
import type { DevToolsSession } from '../chromium/devtools';
import { WebContents } from '../page/webContents';
import type { PartOf } from '../partOf';
import { reportUnlessClosed } from '../preventable';

/**
 * Reads eight digits with the alpha first: '#00ffffff' is transparent, '#ffffff00' and '#000000'
 * are not.
 */
const isTransparent = (color: string): boolean => color === 'transparent' || /^#00[\da-f]{6}$/i.test(color);

/** A page of its own whose picture is painted over the page of a window. */
export class WebContentsView implements PartOf<Official, 'webContents'> {
  readonly webContents: WebContents;
  #window: WebContents | undefined;
  #bounds: Rectangle = { x: 0, y: 0, width: 0, height: 0 };
  #visible = true;
  #transparent = false;
  #picture: Uint8Array<ArrayBuffer> | undefined;

  constructor({ webPreferences = {} }: WebContentsViewConstructorOptions = {}) {
    this.webContents = new WebContents(webPreferences, { width: 800, height: 600 }, true);
    this.webContents.once('destroyed', () => this.leave());
  }

  getBounds(): Rectangle {
    return { ...this.#bounds };
  }

  setBounds(bounds: Rectangle): void {
    const { width, height } = this.#bounds;
    this.#bounds = { ...bounds };
    const resized = bounds.width !== width || bounds.height !== height;
    // An empty rectangle only takes the picture away; the page keeps the size it had.
    if (resized && bounds.width > 0 && bounds.height > 0) this.webContents.place(bounds).catch(reportUnlessClosed);
    this.show();
  }

  getVisible(): boolean {
    return this.#visible;
  }

  setVisible(visible: boolean): void {
    this.#visible = visible;
    this.webContents.setVisible(visible);
    this.show();
  }

  setBackgroundColor(color: string): void {
    this.#transparent = isTransparent(color);
    // Without a colour, the command takes back an earlier override.
    const background = this.#transparent ? { color: { r: 0, g: 0, b: 0, a: 0 } } : {};
    this.#send((page) => page.send('Emulation.setDefaultBackgroundColorOverride', background));
  }

  /** The window's page shows the view from now on. */
  enter(window: WebContents): void {
    this.#window = window;
    this.#send(async (page) => {
      // Listens before the screencast starts, so that the first frame isn't missed. Each frame is
      // acknowledged, since Chromium stops sending when too many are left unanswered.
      page.on('Page.screencastFrame', ({ data, sessionId }) => {
        this.#picture = new Uint8Array(Buffer.from(data, 'base64'));
        this.show();
        this.#send(() => page.send('Page.screencastFrameAck', { sessionId }));
      });
      // JPEG has no transparency, hence PNG. The choice is made at the start; a colour set later
      // changes the format only when the view enters again.
      await page.send('Page.startScreencast', this.#transparent ? { format: 'png' } : { format: 'jpeg', quality: 80 });
    });
  }

  leave(): void {
    // Must come before #window is cleared, as the old picture would otherwise stay in the window's
    // page.
    this.#window?.showView(this.webContents.id, undefined, undefined);
    this.#window = undefined;
    if (!this.webContents.isDestroyed()) this.#send((page) => page.send('Page.stopScreencast'));
  }

  show(): void {
    const seen = this.#visible && this.#bounds.width > 0 && this.#bounds.height > 0;
    this.#window?.showView(this.webContents.id, seen ? this.#bounds : undefined, seen ? this.#picture : undefined);
  }

  #send(act: (page: DevToolsSession) => Promise<unknown>): void {
    this.webContents.page().then(act).catch(reportUnlessClosed);
  }
}

/** What lies over the page of a window, the topmost last. */
export class ContentView {
  children: readonly WebContentsView[] = [];

  constructor(
    private readonly window: WebContents,
    /** A page that fills the screen takes the window along. */
    private readonly followPage: (page: WebContents) => void,
  ) {
    // A new document has none of the pictures.
    window.on('dom-ready', () => {
      for (const view of this.children) view.show();
    });
  }

  addChildView(view: WebContentsView): void {
    // Adding a view again moves it to the top: [a, b] with a added becomes [b, a].
    this.removeChildView(view);
    this.children = [...this.children, view];
    this.followPage(view.webContents);
    view.enter(this.window);
    view.show();
  }

  removeChildView(view: WebContentsView): void {
    if (!this.children.includes(view)) return;
    this.children = this.children.filter((child) => child !== view);
    view.leave();
  }
}
