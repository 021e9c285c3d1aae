import { EventEmitter } from 'node:events';
import { mkdirSync } from 'node:fs';
import path from 'node:path';
import type { App as Official, BrowserWindow as OfficialWindow } from 'electron';
import { browser } from '../chromium/browser';
import { findBrowser } from '../chromium/program';
import { preventable, reportUnlessClosed } from '../preventable';
import { settings } from '../settings';
import { CommandLine } from './commandLine';
import { InstanceLock } from './instanceLock';
import { systemPath } from './paths';
import type { PartOf } from '../partOf';

/** What the app needs to know of its windows to quit. */
export interface ClosableWindow extends Pick<OfficialWindow, 'destroy'> {
  /** Asks the app and the page; false when one of them objects. */
  closeIfAllowed(): Promise<boolean>;
}

interface Program {
  readonly folder: string;
  readonly name: string;
  readonly version: string;
}

export class App extends EventEmitter implements PartOf<Official, 'commandLine'> {
  readonly commandLine = new CommandLine();
  readonly isPackaged = settings.packaged;
  readonly windows = new Set<ClosableWindow>();
  name = 'Electron';
  /** How pages and requests introduce themselves, unless the app says otherwise. */
  get userAgent(): string {
    const { chrome, electron } = process.versions;
    const name = `${this.name.replaceAll(' ', '')}/${this.getVersion()}`;
    return `Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) ${name} Chrome/${chrome} Electron/${electron} Safari/537.36`;
  }

  /** No screen reader is looked for. */
  readonly accessibilitySupportEnabled = false;

  /** Asked to write down what they keep before the browser ends. */
  readonly beforeExit: (() => Promise<void>)[] = [];
  /** Called as soon as there is a browser to speak with. */
  readonly onBrowser: (() => Promise<void>)[] = [];
  readonly #paths = new Map<string, string>();
  #program: Program = { folder: process.cwd(), name: 'Electron', version: '' };
  #lock: InstanceLock | undefined;
  #state: 'starting' | 'running' | 'quitting' | 'gone' = 'starting';
  #isReady: () => void = () => undefined;
  readonly #ready = new Promise<void>((done) => {
    this.#isReady = done;
  });

  /** Before the app's first line. */
  introduce(program: Program): void {
    this.#program = program;
    this.name = program.name;
  }

  /** After the app's main script has run. */
  start(): void {
    if (this.#state !== 'starting') return;
    const profile = path.join(this.getPath('userData'), 'Chromium');
    mkdirSync(profile, { recursive: true });
    const { windows } = settings;
    browser.start({ program: findBrowser(windows), profile, windows, switches: this.commandLine.switches });
    const prepared = Promise.all(this.onBrowser.map((prepare) => prepare()));
    const ready = (): void => {
      this.#state = 'running';
      this.emit('ready', preventable(), {});
      this.#isReady();
    };
    // Only a person's screen is worth waiting for; whatever else the browser is told reaches it in order.
    if (windows) void prepared.then(ready);
    else ready();
    prepared.catch(reportUnlessClosed);
  }

  isReady(): boolean {
    return this.#state !== 'starting';
  }

  whenReady(): Promise<void> {
    return this.#ready;
  }

  getName(): string {
    return this.name;
  }

  setName(name: string): void {
    this.name = name;
  }

  getVersion(): string {
    return this.#program.version;
  }

  getAppPath(): string {
    return this.#program.folder;
  }

  getPath(kind: Parameters<Official['getPath']>[0]): string {
    return this.#paths.get(kind) ?? systemPath(kind, this.name);
  }

  setPath(kind: string, folder: string): void {
    this.#paths.set(kind, folder);
  }

  /** Only Windows groups windows by it. */
  setAppUserModelId(): void {
    return;
  }

  /** Only Windows leads notifications back to an app by it. */
  setToastActivatorCLSID(): void {
    return;
  }

  /** What Electron has only once the app is ready. */
  assertReady(what: string): void {
    if (!this.isReady()) throw new Error(`${what} before app is ready`);
  }

  requestSingleInstanceLock(data?: Record<string, unknown>): boolean {
    this.#lock ??= new InstanceLock(this.getPath('userData'), (start) => {
      this.emit('second-instance', preventable(), start.argv, start.folder, start.data);
    });
    return this.#lock.take(data);
  }

  hasSingleInstanceLock(): boolean {
    return this.#lock?.held ?? false;
  }

  releaseSingleInstanceLock(): void {
    this.#lock?.release();
  }

  quit(): void {
    if (this.#state === 'quitting' || this.#state === 'gone') return;
    const announced = preventable();
    this.emit('before-quit', announced);
    if (announced.defaultPrevented) return;
    const before = this.#state;
    this.#state = 'quitting';
    void Promise.all([...this.windows].map((window) => window.closeIfAllowed())).then((closed) => {
      if (closed.every(Boolean) && this.#mayQuit()) this.exit(0);
      else if (this.#state === 'quitting') this.#state = before;
    });
  }

  #mayQuit(): boolean {
    const event = preventable();
    this.emit('will-quit', event);
    return !event.defaultPrevented;
  }

  exit(code = 0): void {
    if (this.#state === 'gone') return;
    this.#state = 'gone';
    for (const window of this.windows) window.destroy();
    this.emit('quit', preventable(), code);
    void Promise.allSettled(this.beforeExit.map((keep) => keep()))
      .then(() => browser.end())
      .finally(() => process.exit(code));
  }

  windowClosed(window: ClosableWindow): void {
    this.windows.delete(window);
    if (this.windows.size > 0 || this.#state !== 'running') return;
    if (this.listenerCount('window-all-closed') > 0) this.emit('window-all-closed');
    else this.quit();
  }
}

export const app = new App();
