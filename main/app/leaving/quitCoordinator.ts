import type { LeaveAction, UnsavedWorkAnswer, UnsavedWorkCheck } from '../../../bridge';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';

interface Options {
  /** Sends the question to the window; false when there is no page that could answer. */
  readonly ask: (question: UnsavedWorkCheck) => boolean;
  /** Brings the window to the front. */
  readonly reveal: () => void;
  readonly unsavedWork: () => boolean;
  /** Asks the student without the window; the signal takes the question back. */
  readonly confirm: (action: LeaveAction, signal: AbortSignal) => Promise<boolean>;
  readonly log: Log;
}

interface Question extends UnsavedWorkCheck {
  readonly decide: (go: boolean) => void;
  timer?: NodeJS.Timeout | undefined;
  /** The window shows its own question, which may take as long as the student likes. */
  windowAsks: boolean;
  dialog?: AbortController | undefined;
}

type Phase =
  | { readonly kind: 'running' }
  | { readonly kind: 'checking'; readonly question: Question }
  | {
      readonly kind: 'quitting';
      readonly action: LeaveAction;
      readonly watchdog: NodeJS.Timeout;
      /** Everything is settled; what ends the app now is its own last step. */
      readonly ending: boolean;
      /** An installer has started: there is no way back. */
      readonly committed: boolean;
    };

const receivedWithinMs = 5000;
const decidedWithinMs = 15_000;
const goneWithinMs = 20_000;

/** Lets the app go only after the student has decided about unsaved work; asks at most once at a time. */
export class QuitCoordinator {
  #phase: Phase = { kind: 'running' };
  #lastId = 0;

  constructor(private readonly options: Options) {}

  get quitting(): boolean {
    return this.#phase.kind === 'quitting';
  }

  get checking(): boolean {
    return this.#phase.kind === 'checking';
  }

  get installing(): boolean {
    return this.#phase.kind === 'quitting' && this.#phase.committed;
  }

  /** Nothing holds the app's end back any more. */
  get ending(): boolean {
    return this.#phase.kind === 'quitting' && this.#phase.ending;
  }

  /** What the student agreed to. */
  get exitAction(): LeaveAction | undefined {
    return this.#phase.kind === 'quitting' ? this.#phase.action : undefined;
  }

  /** Whether the app may go now. */
  request(action: LeaveAction): Promise<boolean> {
    if (this.quitting) return Promise.resolve(true);
    if (this.checking) {
      this.options.reveal();
      return Promise.resolve(false);
    }
    return new Promise((decide) => {
      const question: Question = { id: ++this.#lastId, action, decide, windowAsks: false };
      this.#phase = { kind: 'checking', question };
      this.#wait(question, receivedWithinMs, 'did not receive');
      try {
        if (!this.options.ask({ id: question.id, action })) this.#settle(question, true);
      } catch (failure) {
        this.options.log(`The check for unsaved work could not be sent: ${errorDetail(failure)}`);
      }
    });
  }

  answer(id: unknown, answer: UnsavedWorkAnswer): void {
    const question = this.#question;
    if (!question || question.id !== id) return;
    switch (answer) {
      case 'received':
        if (question.dialog) {
          this.options.log('The window answers the check for unsaved work again; it asks the student itself.');
        }
        takeBackDialog(question);
        this.#wait(question, decidedWithinMs, 'did not decide');
        break;
      case 'asking':
        takeBackDialog(question);
        clearTimeout(question.timer);
        question.windowAsks = true;
        this.options.reveal();
        break;
      case 'proceed':
        this.#settle(question, true);
        break;
      case 'cancel':
        this.#settle(question, false);
        break;
    }
  }

  rendererUnresponsive(): void {
    const question = this.#question;
    if (question?.windowAsks && !question.dialog) void this.#decideWithoutWindow(question, 'stopped answering');
  }

  rendererResponsive(): void {
    const question = this.#question;
    if (question?.windowAsks) takeBackDialog(question);
  }

  /** The page is gone, and with it whatever was unsaved. */
  rendererGone(): void {
    if (this.#question) this.#settle(this.#question, true);
  }

  /** The app stays after all. */
  aborted(): void {
    if (this.#phase.kind !== 'quitting' || this.#phase.committed) return;
    clearTimeout(this.#phase.watchdog);
    this.#phase = { kind: 'running' };
  }

  /** What was confirmed lies on disk: the next thing that ends the app does so. */
  letGo(): void {
    if (this.#phase.kind === 'quitting') this.#phase = { ...this.#phase, ending: true };
  }

  commit(): void {
    if (this.#phase.kind === 'quitting') this.#phase = { ...this.#phase, committed: true };
  }

  /** Holds an event that would end the app back until the student has agreed, then goes on with `leave`. */
  beforeQuit(event: { preventDefault(): void }, leave: () => void): void {
    if (this.ending) return;
    event.preventDefault();
    // The app is on its way out already; a second wish must not cut short what is still being written.
    if (this.quitting) return;
    void this.request('quit').then((go) => {
      if (go) leave();
    });
  }

  get #question(): Question | undefined {
    return this.#phase.kind === 'checking' ? this.#phase.question : undefined;
  }

  #wait(question: Question, ms: number, reason: string): void {
    clearTimeout(question.timer);
    question.timer = setTimeout(() => void this.#decideWithoutWindow(question, reason), ms);
  }

  async #decideWithoutWindow(question: Question, reason: string): Promise<void> {
    const { confirm, log, unsavedWork } = this.options;
    clearTimeout(question.timer);
    if (!unsavedWork()) {
      log(`The window ${reason} the check for unsaved work; nothing is unsaved, so the app goes on.`);
      this.#settle(question, true);
      return;
    }
    log(`The window ${reason} the check for unsaved work; the student decides without it.`);
    const dialog = new AbortController();
    question.dialog = dialog;
    const go = await confirm(question.action, dialog.signal).catch((failure: unknown) => {
      log(`The student could not be asked: ${errorDetail(failure)}`);
      return false;
    });
    if (question.dialog !== dialog) return;
    question.dialog = undefined;
    this.#settle(question, go);
  }

  #settle(question: Question, go: boolean): void {
    if (this.#question !== question) return;
    clearTimeout(question.timer);
    takeBackDialog(question);
    this.#phase = go
      ? { kind: 'quitting', action: question.action, watchdog: this.#watch(), ending: false, committed: false }
      : { kind: 'running' };
    question.decide(go);
  }

  #watch(): NodeJS.Timeout {
    return setTimeout(() => {
      if (this.#phase.kind !== 'quitting' || this.#phase.committed) return;
      this.options.log('The app did not quit after the student agreed; it runs on.');
      this.#phase = { kind: 'running' };
    }, goneWithinMs);
  }
}

function takeBackDialog(question: Question): void {
  const { dialog } = question;
  question.dialog = undefined;
  dialog?.abort();
}
