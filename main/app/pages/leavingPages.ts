import { dialog, type WebContents } from 'electron';
import type { MainTexts } from '../../texts';
import { holdsUnsavedAnswer } from './unsavedAnswer';

/** The app runs on for the first page that objects to its end. That one is asked about, and not the later ones as well. */
export type Refusal = 'first' | 'later';

interface Options {
  readonly texts: Pick<MainTexts, 't'>;
  /** Told that a page objects, whose window the app may have wanted to close because it ends. */
  readonly refused: (page: WebContents) => Refusal | undefined;
}

/** A page objects to being left within moments, or not at all; what it says later is about something else. */
const objectsWithinMs = 10_000;

/** Whoever agreed and has to press once more is not asked again for so long. */
const agreedMs = 10_000;

const texts = {
  page: ['embedded.leaveTitle', 'embedded.leaveText', 'embedded.leave', 'embedded.stay'],
  answer: ['embedded.answerTitle', 'embedded.answerText', 'embedded.answerLose', 'embedded.answerBack'],
} as const;

/** What the person last pressed has the focus. Only a link can be pressed for them: a button may send something twice. */
const pressAgain = `void document.activeElement?.closest('a[href]')?.click()`;

/**
 * Leaves pages that hold something unsaved only when the person says so. Electron wants to know at once whether a page that
 * objects is left, and all of the app would wait with it: so the page stays, and is left anew once the person agrees.
 */
export class LeavingPages {
  /** How the app itself is leaving a page. */
  readonly #ways = new WeakMap<WebContents, { readonly way: () => void; readonly begunAt: number }>();
  /** Ways that wait for the person. */
  readonly #held = new WeakSet<() => void>();
  readonly #followed = new WeakSet<WebContents>();
  readonly #agreed = new WeakSet<WebContents>();
  readonly #open = new Map<WebContents, Promise<boolean>>();

  constructor(private readonly options: Options) {}

  /** Leads a page elsewhere; where it objects, once more when the person agrees. When they stay, this never ends. */
  lead(page: WebContents, go: () => unknown): Promise<void> {
    return new Promise((resolve, reject) => {
      const way = (): void => {
        this.#held.delete(way);
        this.isLeftBy(page, way);
        Promise.resolve(go()).then(
          () => resolve(),
          (failure: unknown) => {
            // A page that objects has ended it too.
            if (!this.#held.has(way)) reject(failure instanceof Error ? failure : new Error(String(failure)));
          },
        );
      };
      way();
    });
  }

  /** The page is about to be left; should it object, this leaves it later. */
  isLeftBy(page: WebContents, way: () => void): void {
    this.#ways.set(page, { way, begunAt: performance.now() });
    if (this.#followed.has(page)) return;
    this.#followed.add(page);
    const arrived = (): void => void this.#ways.delete(page);
    page.on('did-navigate', arrived);
    // Going back may lead to another place of the same document.
    page.on('did-navigate-in-page', arrived);
  }

  /** A page objects to being left. Answers whether it is left all the same, since the person has agreed already. */
  goesAhead(page: WebContents, window: Electron.BrowserWindow, stays: () => void = () => undefined): boolean {
    const way = this.#takeWay(page);
    if (this.#agreed.delete(page)) return true;
    if (this.options.refused(page) === 'later' || this.#open.has(page)) return false;
    if (way) this.#held.add(way);
    void this.#ask(page, window, 'page').then((leaves) => {
      if (page.isDestroyed()) return;
      if (!leaves) {
        stays();
        return;
      }
      this.#agree(page);
      if (way) way();
      else page.executeJavaScript(pressAgain, true).catch(() => undefined);
    });
    return false;
  }

  /** Whether a window of the platform may be closed: an answer in it that was never saved would be lost. */
  async mayClose(window: Electron.BrowserWindow): Promise<boolean> {
    const page = window.webContents;
    if (!(await holdsUnsavedAnswer(page)) || window.isDestroyed()) return true;
    if (this.options.refused(page) === 'later') return false;
    // There they see what it is about.
    window.show();
    return this.#ask(page, window, 'answer');
  }

  #takeWay(page: WebContents): (() => void) | undefined {
    const taken = this.#ways.get(page);
    this.#ways.delete(page);
    return taken && performance.now() - taken.begunAt < objectsWithinMs ? taken.way : undefined;
  }

  #agree(page: WebContents): void {
    const forget = (): void => void this.#agreed.delete(page);
    this.#agreed.add(page);
    page.once('did-navigate', forget);
    setTimeout(forget, agreedMs);
  }

  /** Nobody waits for the answer but who asks here. A window that goes takes its question along. */
  #ask(page: WebContents, window: Electron.BrowserWindow, about: keyof typeof texts): Promise<boolean> {
    const open = this.#open.get(page);
    if (open) return open;
    const { t } = this.options.texts;
    const [message, detail, leave, stay] = texts[about];
    const gone = new AbortController();
    const end = (): void => gone.abort();
    page.once('destroyed', end);
    const answer = dialog
      .showMessageBox(window, {
        type: 'question',
        title: 'Tovilo',
        message: t(message),
        detail: t(detail),
        buttons: [t(leave), t(stay)],
        defaultId: 1,
        cancelId: 1,
        noLink: true,
        signal: gone.signal,
      })
      .then(
        ({ response }) => response === 0,
        () => false,
      )
      .finally(() => {
        page.off('destroyed', end);
        this.#open.delete(page);
      });
    this.#open.set(page, answer);
    return answer;
  }
}
