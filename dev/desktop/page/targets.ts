import { browser } from '../chromium/browser';
import type { DevToolsSession, Protocol } from '../chromium/devtools';
import { reportUnlessClosed } from '../preventable';
import { settings } from '../settings';

export interface Target {
  readonly id: string;
  readonly session: DevToolsSession;
  /** Lets the page load; until then it waits. */
  readonly start: () => Promise<unknown>;
}

type Attached = (sessionId: string) => void;

const loaded = `new Promise((done) => (document.readyState === 'complete' ? done() : addEventListener('load', done)))`;

/** The pages of the browser; each waits, before its first script, until it is told to go on. */
export class Targets {
  readonly #sessions = new Map<string, string>();
  readonly #expected = new Map<string, Attached>();
  readonly #whenClosed = new Map<string, () => void>();
  /** A browser with windows brings a first one along, which the app's first takes over. */
  #first: Promise<string> | undefined;
  /** Windows that pages opened by themselves and that were closed again: nothing of theirs is loaded. */
  readonly #refused = new Set<string>();

  /** Before the first page. */
  watch(): void {
    const { session } = browser;
    if (settings.windows) this.#first = new Promise((done) => this.#expected.set('first', done));
    session.on('Target.attachedToTarget', ({ targetInfo, sessionId }) => this.#attached(targetInfo, sessionId));
    session.on('Target.targetDestroyed', ({ targetId }) => {
      this.#whenClosed.get(targetId)?.();
      this.#whenClosed.delete(targetId);
      this.#sessions.delete(targetId);
    });
    void session.send('Target.setDiscoverTargets', { discover: true });
    void session.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });
  }

  async open(options: Protocol.Target.createTargetParameters, closed: () => void): Promise<Target> {
    const first = options.browserContextId === undefined ? this.#first : undefined;
    if (first) this.#first = undefined;
    const id = first ? await first : (await browser.session.send('Target.createTarget', options)).targetId;
    this.#whenClosed.set(id, closed);
    const sessionId = this.#sessions.get(id) ?? (await new Promise<string>((done) => this.#expected.set(id, done)));
    this.#expected.delete(id);
    const session = browser.devTools.session(sessionId);
    const goOn = (): Promise<unknown> => session.send('Runtime.runIfWaitingForDebugger');
    if (!first) return { id, session, start: goOn };
    await goOn();
    await session.send('Runtime.evaluate', { expression: loaded, awaitPromise: true });
    // Its answer comes when the page does, which waits for whoever asks here.
    const start = (): Promise<void> => {
      session.send('Page.navigate', { url: options.url }).catch(reportUnlessClosed);
      return Promise.resolve();
    };
    return { id, session, start };
  }

  wasRefused(id: string): boolean {
    return this.#refused.has(id);
  }

  #attached({ targetId, openerId, type }: Protocol.Target.TargetInfo, sessionId: string): void {
    const session = browser.devTools.session(sessionId);
    const goOn = (): Promise<unknown> => session.send('Runtime.runIfWaitingForDebugger').catch(() => undefined);
    if (type !== 'page') {
      void goOn();
      return;
    }
    if (openerId !== undefined) {
      this.#refused.add(targetId);
      // Its opener would hang if the new page were closed while it waits.
      void goOn();
      browser.session.send('Target.closeTarget', { targetId }).catch(() => undefined);
      return;
    }
    this.#sessions.set(targetId, sessionId);
    this.#expected.get(targetId)?.(sessionId);
    this.#expected.get('first')?.(targetId);
    this.#expected.delete('first');
  }
}

export const targets = new Targets();
