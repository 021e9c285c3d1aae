import { setTimeout as wait } from 'node:timers/promises';
import { browser } from '../chromium/browser';
import type { DevToolsSession, Protocol } from '../chromium/devtools';
import { reportUnlessClosed } from '../preventable';
import { settings } from '../settings';
import { display, type ScreenSize } from '../system/screen';

export interface Target {
  readonly id: string;
  readonly session: DevToolsSession;
  /** Lets the page load; until then it waits. */
  readonly start: () => Promise<unknown>;
}

type Waiting = Omit<Target, 'start'>;

const closesWithinMs = 500;

const measureScreen = `new Promise((done) => (document.readyState === 'complete' ? done() : addEventListener('load', done)))
  .then(() => ({ width: screen.width, height: screen.height, workWidth: screen.availWidth, workHeight: screen.availHeight }))`;

const goOn = (session: DevToolsSession): Promise<unknown> => session.send('Runtime.runIfWaitingForDebugger');

/** The pages of the browser; each waits, before its first script, until it is told to go on. */
export class Targets {
  readonly #attached = new Map<string, Waiting>();
  readonly #expected = new Map<string, (target: Waiting) => void>();
  readonly #whenClosed = new Map<string, () => void>();
  /** Windows that pages opened by themselves and that were closed again: nothing of theirs is loaded. */
  readonly #refused = new Set<string>();
  /** A browser with windows brings a first one along, which the app's first takes over. */
  #first: Waiting | undefined;

  /** Before the first page. */
  async watch(): Promise<void> {
    const { session } = browser;
    session.on('Target.attachedToTarget', ({ targetInfo, sessionId }) => this.#attach(targetInfo, sessionId));
    session.on('Target.targetDestroyed', ({ targetId }) => {
      this.#whenClosed.get(targetId)?.();
      this.#whenClosed.delete(targetId);
      this.#attached.delete(targetId);
    });
    const first = new Promise<Waiting>((done) => this.#expected.set('', done));
    await Promise.all([
      session.send('Target.setDiscoverTargets', { discover: true }),
      session.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true }),
    ]);
    if (!settings.windows) return;
    this.#first = await first;
    await goOn(this.#first.session);
    const options = { expression: measureScreen, awaitPromise: true, returnByValue: true };
    const { result } = await this.#first.session.send('Runtime.evaluate', options);
    display.measured(result.value as ScreenSize);
  }

  async open(options: Protocol.Target.createTargetParameters, closed: () => void): Promise<Target> {
    const first = options.browserContextId === undefined ? this.#first : undefined;
    if (first) {
      this.#first = undefined;
      this.#whenClosed.set(first.id, closed);
      // The browser answers when the page is there, which in turn may wait for the caller.
      const navigate = (): void => void first.session.send('Page.navigate', options).catch(reportUnlessClosed);
      return { ...first, start: () => Promise.resolve().then(navigate) };
    }
    const { targetId: id } = await browser.session.send('Target.createTarget', options);
    this.#whenClosed.set(id, closed);
    const target = this.#attached.get(id) ?? (await new Promise<Waiting>((done) => this.#expected.set(id, done)));
    return { ...target, start: () => goOn(target.session) };
  }

  /** A page whose next document is just taking over does not hear that it shall close, so it is asked until it is gone. */
  async close(id: string): Promise<void> {
    while (this.#whenClosed.has(id)) {
      await browser.session.send('Target.closeTarget', { targetId: id });
      await wait(closesWithinMs, undefined, { ref: false });
    }
  }

  wasRefused(id: string): boolean {
    return this.#refused.has(id);
  }

  #attach({ targetId: id, openerId, type }: Protocol.Target.TargetInfo, sessionId: string): void {
    const session = browser.devTools.session(sessionId);
    if (type !== 'page') {
      goOn(session).catch(reportUnlessClosed);
      return;
    }
    if (openerId !== undefined) {
      this.#refused.add(id);
      // Its opener would hang if the new page were closed while it waits.
      goOn(session).catch(reportUnlessClosed);
      browser.session.send('Target.closeTarget', { targetId: id }).catch(reportUnlessClosed);
      return;
    }
    const target = { id, session };
    this.#attached.set(id, target);
    for (const name of [id, '']) {
      this.#expected.get(name)?.(target);
      this.#expected.delete(name);
    }
  }
}

export const targets = new Targets();
