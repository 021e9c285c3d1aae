import { EventEmitter } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { ClearStorageDataOptions, Session as Official } from 'electron';
import { app } from '../app/app';
import { browser } from '../chromium/browser';
import type { DevToolsSession, Protocol as Browser } from '../chromium/devtools';
import { Connections, proxyOf } from '../network/connections';
import { fetchIn } from '../network/fetch';
import { reportUnlessClosed } from '../preventable';
import { Cookies, toParam } from './cookies';
import { downloads, downloadURL } from './downloads';
import { Permissions } from './permissions';
import { Protocol } from './schemes';
import type { PartOf } from '../partOf';

const kinds: Readonly<Record<NonNullable<ClearStorageDataOptions['storages']>[number], Browser.Storage.StorageType>> = {
  cookies: 'cookies',
  filesystem: 'file_systems',
  indexdb: 'indexeddb',
  localstorage: 'local_storage',
  shadercache: 'shader_cache',
  serviceworkers: 'service_workers',
  cachestorage: 'cache_storage',
};

interface OpenPage {
  readonly page: () => Promise<DevToolsSession>;
}

/** A browser context of its own; the default session is the browser's profile. */
export class Session extends EventEmitter implements PartOf<Official, 'protocol'> {
  readonly protocol = new Protocol();
  readonly permissions = new Permissions();
  readonly connections = new Connections(app.commandLine);
  readonly cookies: Cookies;
  readonly pages = new Set<OpenPage>();
  /** Some of Electron's. */
  readonly availableSpellCheckerLanguages = ['de', 'en-GB', 'en-US'];
  #spelled: readonly string[] = ['en-US'];
  #context: Promise<string | undefined> | undefined;
  #userAgent = '';
  /** Ends with the last clearing or saving that was asked for: two at once would undo each other. */
  #latest: Promise<unknown> = Promise.resolve();

  constructor(readonly partition: string) {
    super();
    const save = (): Promise<void> => this.#inTurn(() => this.#save());
    this.cookies = new Cookies({ context: () => this.context(), save });
    app.beforeExit.push(save);
  }

  /** The browser's name for this session, which it learns when it is first needed. */
  context(): Promise<string | undefined> {
    this.#context ??= this.#prepareContext();
    return this.#context;
  }

  isPersistent(): boolean {
    return this.partition === '' || this.partition.startsWith('persist:');
  }

  getUserAgent(): string {
    return this.#userAgent || app.userAgent;
  }

  setUserAgent(userAgent: string): void {
    this.#userAgent = userAgent;
  }

  getSpellCheckerLanguages(): string[] {
    return [...this.#spelled];
  }

  /** No word is ever marked here. */
  setSpellCheckerLanguages(languages: readonly string[]): void {
    const unknown = languages.find((language) => !this.availableSpellCheckerLanguages.includes(language));
    if (unknown !== undefined)
      throw new Error(`Invalid language code provided: "${unknown}" is not a valid language code`);
    this.#spelled = [...languages];
  }

  setPermissionRequestHandler(handler: Permissions['request']): void {
    this.permissions.request = handler;
  }

  setPermissionCheckHandler(handler: Permissions['check']): void {
    this.permissions.check = handler;
  }

  /** No device is ever offered to a page here. */
  setDevicePermissionHandler(): void {
    return;
  }

  fetch(input: string | Request, init?: RequestInit): Promise<Response> {
    return fetchIn(this, input, init);
  }

  downloadURL(url: string): void {
    void downloadURL(this, url).catch(reportUnlessClosed);
  }

  /** As the browser goes: through the proxy that the start has named, else straight on. */
  resolveProxy(): Promise<string> {
    const proxy = proxyOf(app.commandLine);
    if (proxy === undefined) return Promise.resolve('DIRECT');
    const { host, protocol } = new URL(proxy);
    return Promise.resolve(`${protocol === 'https:' ? 'HTTPS' : 'PROXY'} ${host}`);
  }

  closeAllConnections(): Promise<void> {
    this.connections.closeAll();
    return Promise.resolve();
  }

  clearStorageData({ origin = '*', storages }: ClearStorageDataOptions = {}): Promise<void> {
    const storageTypes = storages?.map((kind) => kinds[kind]).join(',') ?? 'all';
    return this.#inTurn(async () => {
      await this.#clear((page) => page.send('Storage.clearDataForOrigin', { origin, storageTypes }));
      if (origin === '*' && (!storages || storages.includes('cookies'))) {
        const browserContextId = await this.context();
        await browser.session.send('Storage.clearCookies', browserContextId ? { browserContextId } : {});
      }
    });
  }

  async clearData(): Promise<void> {
    await this.clearStorageData();
    await this.clearCache();
  }

  clearCache(): Promise<void> {
    return this.#inTurn(() => this.#clear((page) => page.send('Network.clearBrowserCache')));
  }

  /** No page can sign in by the browser's own question here, so nothing is remembered. */
  clearAuthCache(): Promise<void> {
    return Promise.resolve();
  }

  flushStorageData(): void {
    void this.#inTurn(() => this.#save());
  }

  async #prepareContext(cookies?: Browser.Network.CookieParam[]): Promise<string | undefined> {
    const context = this.partition === '' ? undefined : await this.#createContext(cookies ?? this.#readCookies());
    await downloads.prepare(context);
    return context;
  }

  async #createContext(cookies: Browser.Network.CookieParam[]): Promise<string> {
    const { browserContextId } = await browser.session.send('Target.createBrowserContext');
    if (cookies.length > 0) await browser.session.send('Storage.setCookies', { browserContextId, cookies });
    return browserContextId;
  }

  #readCookies(): Browser.Network.CookieParam[] {
    if (!this.isPersistent() || !existsSync(this.#file)) return [];
    return JSON.parse(readFileSync(this.#file, 'utf8')) as Browser.Network.CookieParam[];
  }

  get #file(): string {
    return path.join(app.getPath('userData'), 'Partitions', `${encodeURIComponent(this.partition)}.json`);
  }

  /** The browser forgets a context with its end, so the cookies that should last are written down here. */
  async #save(): Promise<void> {
    if (this.partition === '' || !this.isPersistent() || !this.#context) return;
    const lasting = (await this.cookies.all()).filter((cookie) => !cookie.session);
    await mkdir(path.dirname(this.#file), { recursive: true });
    await writeFile(`${this.#file}.new`, JSON.stringify(lasting.map(toParam)));
    await rename(`${this.#file}.new`, this.#file);
  }

  #inTurn(work: () => Promise<void>): Promise<void> {
    const done = this.#latest.then(work);
    // A page that closes in that moment never answers; the next does not wait for it for long.
    this.#latest = Promise.race([done.catch(() => undefined), wait(5000, undefined, { ref: false })]);
    return done;
  }

  /**
   * Clearing reaches a session only through one of its pages. Where none is open, a partition begins anew, with nothing
   * but its cookies: a page made for this would be a window that tests take for the app's. What it was before stays
   * until the browser ends, since questions about it that are on their way would never be answered.
   */
  async #clear(command: (page: DevToolsSession) => Promise<unknown>): Promise<void> {
    const [page] = this.pages;
    if (page) {
      await command(await page.page());
      return;
    }
    if (!(await this.context())) return;
    const cookies = (await this.cookies.all()).map(toParam);
    this.#context = this.#prepareContext(cookies);
    await this.#context;
  }
}
