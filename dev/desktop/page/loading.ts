import type { EventEmitter } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import type { DevToolsSession } from '../chromium/devtools';
import { preventable } from '../preventable';
import { carried, uncarried } from '../session/schemes';
import type { Frame } from './frames';
import { loadError, type LoadError } from './loadErrors';
import type { Navigating } from './navigationGate';

interface Options {
  /** Who tells the app. */
  readonly contents: EventEmitter;
  readonly mainFrame: Frame;
  /** The page once it can be led on. */
  readonly page: () => Promise<DevToolsSession>;
  /** Whether the page lets itself be left. */
  readonly mayUnload: () => Promise<boolean>;
  /** Before a document comes: what it may do. */
  readonly settlePermissions: (url: string) => Promise<void>;
}

/** A page that loads on, such as a picture that never comes, does not tell when a refused load is given up. */
const givenUpWithinMs = 2000;

const withoutFragment = (url: string): string => url.replace(/#.*/s, '');

/** What the page's main frame loads, and whether it may. */
export class Loading implements Navigating {
  #url = '';
  #active = false;
  /** Where the app itself sends the page; other navigations are the page's. */
  #expected: string | undefined;
  #outcome: { readonly status: number } | LoadError | undefined;
  /** What the browser says of the app's last load. */
  #answer: Promise<unknown> = Promise.resolve();
  #settled: Promise<unknown> = Promise.resolve();

  constructor(private readonly options: Options) {}

  get url(): string {
    return uncarried(this.#url);
  }

  get active(): boolean {
    return this.#active;
  }

  /**
   * Ends when it is decided whether the page is left, and the browser has given up what was refused: until then it would
   * lose whatever begins.
   */
  get settled(): Promise<unknown> {
    return this.#settled;
  }

  expect(url: string): void {
    this.#expected = withoutFragment(carried(url));
  }

  /** The app sends the page to an address; `begin` does it where there is no page yet. */
  load(url: string, begin?: () => void): Promise<void> {
    const loaded = this.#load(url, begin);
    // As in Electron, an app that does not care need not catch this.
    loaded.catch(() => undefined);
    return loaded;
  }

  async #load(url: string, begin: (() => void) | undefined): Promise<void> {
    const address = new URL(carried(url)).href;
    this.#url = address;
    this.#set(true);
    if (begin) {
      this.expect(address);
      begin();
      return this.#next(url);
    }
    const page = await this.options.page();
    this.expect(address);
    this.#set(true);
    // What was still on its way ends, and only that.
    this.options.contents.emit('-leads-on');
    const loaded = this.#next(url);
    const answer = page.send('Page.navigate', { url: address }).then(({ errorText }) => {
      if (answer !== this.#answer) return;
      if (errorText === 'net::ERR_ABORTED') {
        this.#url = carried(this.options.mainFrame.url);
        this.#failed(loadError(errorText), url);
      } else if (errorText) {
        // An error page is on its way, which tells of it.
        this.#outcome = loadError(errorText);
      }
    });
    this.#answer = answer;
    await Promise.all([loaded, answer]);
  }

  follow(mainFrame: string, page: DevToolsSession): void {
    const { contents } = this.options;
    page.on('Page.frameStartedLoading', ({ frameId }) => {
      if (frameId === mainFrame) this.#set(true);
    });
    page.on('Page.frameStoppedLoading', ({ frameId }) => {
      if (frameId === mainFrame) this.#set(false);
    });
    page.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id === mainFrame) this.#navigated(frame.unreachableUrl, frame.url + (frame.urlFragment ?? ''));
    });
    page.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      if (frameId === mainFrame) this.#url = url;
      contents.emit('did-navigate-in-page', preventable(), uncarried(url), frameId === mainFrame);
    });
    page.on('Page.domContentEventFired', () => contents.emit('dom-ready', preventable()));
    page.on('Page.loadEventFired', () => contents.emit('did-finish-load'));
    page.on('Inspector.targetCrashed', () => this.#set(false));
  }

  mayLoad(url: string, isRedirect: boolean): Promise<boolean> {
    const decision = this.#decide(url, isRedirect);
    const givenUp = async (goesOn: boolean): Promise<void> => {
      if (goesOn) return;
      const told = Promise.allSettled([this.#stopped(), this.#answer]);
      await Promise.race([told, wait(givenUpWithinMs, undefined, { ref: false })]);
    };
    // Whoever asked hears of a decision that fails.
    this.#settled = decision.then(givenUp, () => undefined);
    return decision;
  }

  async #decide(url: string, isRedirect: boolean): Promise<boolean> {
    const { contents, mainFrame, mayUnload, settlePermissions } = this.options;
    const isExpected = this.#expected === withoutFragment(carried(url));
    if (!isRedirect) {
      this.#expected = undefined;
      if (!(await mayUnload())) return false;
    }
    if (isRedirect || !isExpected) {
      const asked = preventable({ url, isMainFrame: true, isSameDocument: false, frame: mainFrame });
      contents.emit(isRedirect ? 'will-redirect' : 'will-navigate', asked, url, false, true);
      if (asked.defaultPrevented) return false;
      if (!isRedirect) contents.emit('-leads-on');
    }
    await settlePermissions(url);
    return true;
  }

  answered(outcome: { readonly status: number } | LoadError): void {
    this.#outcome = outcome;
  }

  #navigated(unreachableUrl: string | undefined, url: string): void {
    this.#url = unreachableUrl ?? url;
    const outcome = this.#outcome;
    this.#outcome = undefined;
    if (unreachableUrl !== undefined) {
      this.#failed(outcome && 'code' in outcome ? outcome : loadError('ERR_FAILED'), unreachableUrl);
      return;
    }
    const status = outcome && 'status' in outcome ? outcome.status : -1;
    this.options.contents.emit('did-navigate', preventable(), this.url, status, '');
  }

  #stopped(): Promise<void> {
    const { contents } = this.options;
    return new Promise((done) => {
      const end = (): void => {
        contents.off('did-stop-loading', end).off('destroyed', end);
        done();
      };
      contents.on('did-stop-loading', end).on('destroyed', end);
    });
  }

  #set(active: boolean): void {
    if (active === this.#active) return;
    this.#active = active;
    this.options.contents.emit(active ? 'did-start-loading' : 'did-stop-loading');
  }

  #failed({ code, name }: LoadError, url: string): void {
    this.options.contents.emit('did-fail-load', preventable(), code, name, uncarried(url), true);
  }

  /** The end of the load that is about to begin. */
  #next(url: string): Promise<void> {
    const { contents } = this.options;
    return new Promise((done, failed) => {
      const stop = (): void => {
        contents.off('did-finish-load', loaded).off('did-fail-load', refused).off('destroyed', gone);
        contents.off('-leads-on', replaced);
      };
      const loaded = (): void => {
        stop();
        done();
      };
      const refused = (_event: unknown, errno: number, code: string): void => {
        stop();
        failed(Object.assign(new Error(`${code} (${errno}) loading '${url}'`), { errno, code, url }));
      };
      const gone = (): void => refused(undefined, -2, 'ERR_FAILED');
      // A page that leads on by itself ends the load that brought it, however that one went.
      const replaced = (): void => refused(undefined, -3, 'ERR_ABORTED');
      contents.on('-leads-on', replaced);
      contents.on('did-finish-load', loaded).on('did-fail-load', refused).on('destroyed', gone);
    });
  }
}
