import { EventEmitter } from 'node:events';
import { existsSync } from 'node:fs';
import path from 'node:path';
import type { KeyboardInputEvent, Rectangle, WebContents as Official, WebPreferences } from 'electron';
import { app } from '../app/app';
import type { DevToolsSession } from '../chromium/devtools';
import type { FromPage } from '../inside/messages';
import { preventable, reportUnlessClosed } from '../preventable';
import { session as sessions } from '../session';
import { downloadURL } from '../session/downloads';
import { uncarried } from '../session/schemes';
import type { Session } from '../session/session';
import { nativeTheme } from '../system/nativeTheme';
import type { NativeImage } from '../system/nativeImage';
import { Area } from './area';
import { capturePage } from './capture';
import { Frames, type Frame } from './frames';
import { History } from './history';
import { insideScript } from './insideScript';
import { readKeyEvent } from './keys';
import { Loading } from './loading';
import { menuParams } from './menuParams';
import { Messages } from './messages';
import { navigationGate } from './navigationGate';
import { Objection } from './objection';
import { Pulse } from './pulse';
import { targets, type Target } from './targets';
import type { PartOf } from '../partOf';

type OpenHandler = Parameters<Official['setWindowOpenHandler']>[0];

interface Size {
  readonly width: number;
  readonly height: number;
}

const all = new Map<number, WebContents>();
const zoomStep = 1.2;

/** One page of the browser, with the state that the app reads without waiting. */
export class WebContents
  extends EventEmitter
  implements PartOf<Official, 'capturePage' | 'mainFrame' | 'navigationHistory' | 'session'>
{
  static #lastId = 0;
  static #focused: WebContents | undefined;
  readonly id = ++WebContents.#lastId;
  readonly session: Session;
  readonly navigationHistory: History;
  readonly #frames = new Frames();
  readonly #messages: Messages;
  readonly #objection = new Objection();
  readonly #target: Promise<Target>;
  readonly #pulse: Pulse;
  readonly #area: Area;
  readonly #loading: Loading;
  #targetId = '';
  /** What the browser's new window will open, until it is asked to. */
  #opening: { url: string } | undefined = { url: 'about:blank' };
  #crashed = false;
  #destroyed = false;
  #audible = false;
  #muted = false;
  #visible = true;
  #openHandler: OpenHandler | undefined;

  constructor(
    private readonly preferences: WebPreferences,
    size: Size,
    isView = false,
  ) {
    super();
    this.#area = new Area({ size, isView, target: () => this.#target });
    this.session = sessions.fromPartition(preferences.partition ?? '');
    this.navigationHistory = new History({
      page: () => this.#settledPage(),
      expect: (url) => this.#loading.expect(url),
    });
    this.#loading = new Loading({
      contents: this,
      mainFrame: this.mainFrame,
      page: () => this.#settledPage(),
      mayUnload: () => this.#mayUnload(() => this.#objection.toNavigation()),
      settlePermissions: async (url) =>
        this.session.permissions.settle(this.official, url, await this.session.context()),
    });
    this.#messages = new Messages({
      frames: this.#frames,
      eventFrom: (frame) => ({ sender: this, senderFrame: frame, processId: this.id, frameId: this.id }),
      mayGoFullScreen: (frame) =>
        this.session.permissions.allows(this.official, 'fullscreen', frame.url, frame === this.mainFrame),
      mayPress: (event) => this.#mayPress(event),
      told: (message) => this.#told(message),
    });
    this.#pulse = new Pulse({
      beat: async () => (await this.page()).send('Runtime.evaluate', { expression: '0' }),
      changed: (responsive) => this.emit(responsive ? 'responsive' : 'unresponsive'),
    });
    this.#target = this.#open();
    this.#target.catch(reportUnlessClosed);
    if (nativeTheme.themeSource !== 'system') this.followTheme();
    all.set(this.id, this);
    this.session.pages.add(this);
    app.emit('web-contents-created', preventable(), this);
  }

  static getAllWebContents(): WebContents[] {
    return [...all.values()];
  }

  static fromId(id: number): WebContents | undefined {
    return all.get(id);
  }

  /** The page that a frame belongs to. */
  static fromFrame(frameId: string): WebContents | undefined {
    return WebContents.getAllWebContents().find((contents) => contents.#frames.has(frameId));
  }

  static fromDevToolsTargetId(targetId: string): WebContents | undefined {
    return WebContents.getAllWebContents().find((contents) => contents.#targetId === targetId);
  }

  static #inView(id: number, act: (page: DevToolsSession) => Promise<unknown>): void {
    const view = all.get(id);
    if (view) view.#send(act);
  }

  /** The app's choice of light or dark; without one, pages follow the system. */
  followTheme(): void {
    const { themeSource } = nativeTheme;
    const value = themeSource === 'system' ? '' : themeSource;
    this.#send((page) =>
      page.send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] }),
    );
  }

  /** For the app's own functions, which expect the whole of Electron's class. */
  get official(): Official {
    return this as unknown as Official;
  }

  get mainFrame(): Frame {
    return this.#frames.main;
  }

  async page(): Promise<DevToolsSession> {
    return (await this.#target).session;
  }

  /** The page once the browser is done with what was refused there. */
  async #settledPage(): Promise<DevToolsSession> {
    const page = await this.page();
    await this.#loading.settled;
    if (this.#destroyed) throw Object.assign(new Error('ERR_FAILED (-2): the page is closed'), { code: 'ERR_FAILED' });
    return page;
  }

  // Loading

  /** As Electron writes the address: only "?" and "#" are escaped, the rest is up to the browser. */
  loadFile(file: string): Promise<void> {
    const pathname = path.resolve(app.getAppPath(), file).replace(/[?#]/g, encodeURIComponent);
    return this.loadURL(`file://${pathname}`);
  }

  loadURL(url: string): Promise<void> {
    const opening = this.#opening;
    // A file is surely there: it can be opened together with its window, which saves a navigation.
    const opensWithWindow = opening?.url === 'about:blank' && url.startsWith('file:') && existsSync(new URL(url));
    return this.#loading.load(url, opensWithWindow ? () => (opening.url = url) : undefined);
  }

  getURL(): string {
    return this.#loading.url;
  }

  isLoading(): boolean {
    return this.#loading.active;
  }

  isLoadingMainFrame(): boolean {
    return this.#loading.active;
  }

  reload(): void {
    const again = async (): Promise<void> => {
      const page = await this.#settledPage();
      this.#loading.expect(this.getURL());
      await page.send('Page.reload');
    };
    again().catch(reportUnlessClosed);
  }

  downloadURL(url: string): void {
    void downloadURL(this.session, url, this).catch(reportUnlessClosed);
  }

  stop(): void {
    this.#send((page) => page.send('Page.stopLoading'));
  }

  setWindowOpenHandler(handler: OpenHandler): void {
    this.#openHandler = handler;
  }

  // Talking with the page

  send(channel: string, ...args: unknown[]): void {
    this.#messages.tell({ kind: 'event', channel, args });
  }

  async executeJavaScript(code: string, userGesture = false): Promise<unknown> {
    // As in Electron, a page that is still loading is awaited.
    if (this.#loading.active) await new Promise((done) => this.once('did-stop-loading', done));
    return this.#evaluate(code, userGesture);
  }

  sendInputEvent(event: KeyboardInputEvent): void {
    if (event.type !== 'char' && !this.#mayPress(event)) return;
    this.#send((page) => page.send('Input.dispatchKeyEvent', readKeyEvent(event).sent));
  }

  #mayPress(event: KeyboardInputEvent): boolean {
    const asked = preventable();
    this.emit('before-input-event', asked, readKeyEvent(event).announced);
    return !asked.defaultPrevented;
  }

  getUserAgent(): string {
    return this.session.getUserAgent();
  }

  // Editing: what the menu of a text field does

  cut(): void {
    this.#edit('Cut');
  }

  copy(): void {
    this.#edit('Copy');
  }

  paste(): void {
    this.#edit('Paste');
  }

  /** The browser marks no words here; the one at the caret counts as misspelled. */
  replaceMisspelling(text: string): void {
    this.#edit('MoveWordBackward', 'MoveWordForwardAndModifySelection');
    this.#send((page) => page.send('Input.insertText', { text }));
  }

  #edit(...commands: readonly string[]): void {
    this.#send((page) => page.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', commands: [...commands] }));
  }

  // Sound and size

  isCurrentlyAudible(): boolean {
    return this.#audible;
  }

  isAudioMuted(): boolean {
    return this.#muted;
  }

  setAudioMuted(muted: boolean): void {
    this.#muted = muted;
  }

  getZoomFactor(): number {
    return this.#area.zoom;
  }

  setZoomFactor(factor: number): void {
    if (!(factor > 0)) throw new Error("'zoomFactor' must be a double greater than 0.0");
    this.#area.zoomTo(factor).catch(reportUnlessClosed);
  }

  getZoomLevel(): number {
    return Math.log(this.#area.zoom) / Math.log(zoomStep);
  }

  setZoomLevel(level: number): void {
    this.setZoomFactor(zoomStep ** level);
  }

  /** Which of its frames has the keyboard, nobody knows here. */
  readonly focusedFrame = null;

  isFocused(): boolean {
    return WebContents.#focused === this;
  }

  focus(): void {
    WebContents.#focused = this;
    this.#send((page) => page.send('Page.bringToFront'));
  }

  place(bounds: Rectangle): Promise<void> {
    return this.#area.place(bounds);
  }

  /** Paints a view over the page, or takes it away. */
  showView(view: number, place: Rectangle | undefined, picture: Uint8Array<ArrayBuffer> | undefined): void {
    this.#messages.tell({ kind: 'view', view, place, picture });
  }

  /** The timers of a hidden page run here as quickly as any. */
  setBackgroundThrottling(): void {
    return;
  }

  /** Follows the window: a page in a hidden one is hidden. */
  setVisible(visible: boolean): void {
    this.#visible = visible;
    this.#messages.tell({ kind: 'visible', on: visible });
  }

  async capturePage(rect?: Rectangle): Promise<NativeImage> {
    return capturePage(await this.page(), rect);
  }

  // Ending

  isCrashed(): boolean {
    return this.#crashed;
  }

  isDestroyed(): boolean {
    return this.#destroyed;
  }

  forcefullyCrashRenderer(): void {
    // The page that would answer is gone.
    this.#send((page) => page.send('Page.crash'));
  }

  close({ waitForBeforeUnload = false }: { waitForBeforeUnload?: boolean } = {}): void {
    if (waitForBeforeUnload) void this.closeIfAllowed();
    else this.destroy();
  }

  async closeIfAllowed(): Promise<boolean> {
    const ask = (): void => this.#messages.tell({ kind: 'leave' });
    // A page that has only just come does not hear it yet.
    this.on('dom-ready', ask);
    const allowed = await this.#mayUnload(() => this.#objection.toClosing(ask));
    this.off('dom-ready', ask);
    if (allowed) this.destroy();
    return allowed;
  }

  destroy(): void {
    if (this.#destroyed) return;
    this.#destroyed = true;
    this.#pulse.stop();
    all.delete(this.id);
    this.session.pages.delete(this);
    navigationGate.pages.delete(this.#targetId);
    this.emit('destroyed');
    this.#target.then(({ id }) => targets.close(id)).catch(reportUnlessClosed);
  }

  // The browser's side

  async #open(): Promise<Target> {
    const browserContextId = await this.session.context();
    const where = { ...this.#area.creation, ...(browserContextId ? { browserContextId } : {}) };
    const { url = 'about:blank' } = this.#opening ?? {};
    this.#opening = undefined;
    const target = await targets.open({ url, ...where }, () => this.destroy());
    const { id, session: page } = target;
    this.#targetId = id;
    navigationGate.pages.set(id, this.#loading);
    this.#frames.follow(id, page);
    this.#messages.follow(page);
    this.#follow(page);
    this.#loading.follow(id, page);
    const source = insideScript(this.#messages.binding, this.preferences.preload);
    await Promise.all([
      page.send('Page.enable'),
      page.send('Runtime.enable'),
      page.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      page.send('Page.addScriptToEvaluateOnNewDocument', { source }),
      page.send('Emulation.setUserAgentOverride', { userAgent: this.getUserAgent() }),
      target.start(),
    ]);
    return target;
  }

  #follow(page: DevToolsSession): void {
    const isMain = (frameId: string): boolean => frameId === this.#targetId;
    const rememberPlace = (): void => void this.navigationHistory.refresh().catch(reportUnlessClosed);
    page.on('Page.navigatedWithinDocument', rememberPlace);
    page.on('Page.frameNavigated', ({ frame }) => {
      if (!isMain(frame.id)) return;
      this.#crashed = false;
      this.#audible = false;
      if (!this.#visible) this.setVisible(false);
      rememberPlace();
    });
    page.on('Page.lifecycleEvent', ({ name, frameId }) => {
      if (name === 'firstContentfulPaint' && isMain(frameId)) this.emit('-first-paint');
    });
    page.on('Page.windowOpen', ({ url, windowName, windowFeatures }) => {
      this.#openHandler?.({
        url: uncarried(url),
        frameName: windowName,
        features: windowFeatures.join(','),
        disposition: 'new-window',
        referrer: { url: this.getURL(), policy: 'default' },
      });
    });
    page.on('Inspector.targetCrashed', () => {
      this.#crashed = true;
      this.emit('render-process-gone', preventable(), { reason: 'crashed', exitCode: 1 });
    });
  }

  /** Whether the page lets itself be left, or the app overrules it. */
  async #mayUnload(objects: () => Promise<boolean>): Promise<boolean> {
    // Before its first document there is no page that could object, or even answer.
    if (this.#crashed || this.mainFrame.url === '' || !(await objects())) return true;
    const event = preventable();
    this.emit('will-prevent-unload', event);
    return event.defaultPrevented;
  }

  #told(message: Exclude<FromPage, { id: number } | { kind: 'send' }>): void {
    switch (message.kind) {
      case 'close':
        void this.closeIfAllowed();
        break;
      case 'leaving':
        this.#objection.told(message.objects);
        break;
      case 'audible':
        this.#audible = message.on;
        this.emit('audio-state-changed', preventable({ audible: message.on }));
        break;
      case 'full-screen':
        this.emit(message.on ? 'enter-html-full-screen' : 'leave-html-full-screen');
        break;
      case 'pressed':
        this.emit('input-event', preventable(), message.press);
        break;
      case 'menu':
        this.emit('context-menu', preventable(), menuParams(message.at));
        break;
      case 'mouse':
        if (message.input.type === 'mousePressed') WebContents.#focused = all.get(message.view);
        WebContents.#inView(message.view, (page) => page.send('Input.dispatchMouseEvent', message.input));
        break;
      case 'key':
        WebContents.#inView(message.view, (page) => page.send('Input.dispatchKeyEvent', message.input));
        break;
    }
  }

  async #evaluate(expression: string, userGesture: boolean): Promise<unknown> {
    const page = await this.page();
    const options = { expression, userGesture, awaitPromise: true, returnByValue: true, replMode: false };
    const { result, exceptionDetails } = await page.send('Runtime.evaluate', options);
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? 'Script failed to execute');
    return result.value as unknown;
  }

  #send(act: (page: DevToolsSession) => Promise<unknown>): void {
    this.page().then(act).catch(reportUnlessClosed);
  }
}
