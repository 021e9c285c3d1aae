import type { IpcFailure, IpcResult } from '../../../bridge';
import type {
  ExamLaunchResult,
  ExamPlayerState,
  LiveAnswer,
  NavigationTarget,
  QuestionState,
} from '../../../bridge/player';
import { Watched } from '../../kit/watched';
import {
  answerOf,
  carryOver,
  isDirty,
  keptChoice,
  selectedKeyOf,
  statusAfterStep,
  type AnswerStatus,
  type PendingChoice,
} from './playerRules';

/** What the player shows. */
export type PlayerView =
  | { readonly kind: 'loading' }
  | { readonly kind: 'failed'; readonly failure: IpcFailure }
  /** The platform offers a start, or nothing that can be shown here. */
  | Exclude<ExamLaunchResult, { readonly kind: 'player' }>
  /** An exam that could not be taken here is open in a window of the platform. */
  | { readonly kind: 'elsewhere' }
  /** `receivedAt` is a reading of the monotonic clock. */
  | { readonly kind: 'player'; readonly state: ExamPlayerState; readonly receivedAt: number };

export type PlayerStep =
  | 'open'
  | 'start'
  | 'navigate'
  | 'finish'
  | 'confirm'
  | 'cancel'
  | 'continue'
  /** The answer on screen, by itself: nobody has to wait for it. */
  | 'save';

export interface PlayerScreen {
  readonly view: PlayerView;
  /** What is under way. */
  readonly step: PlayerStep | null;
  readonly choice: PendingChoice | null;
  /** What the last step did to the answer that it carried. */
  readonly saved: Extract<AnswerStatus, 'clean' | 'saved' | 'error'>;
}

/** What went wrong while something stays on screen. */
export type PlayerFailure = 'openFailed' | 'stepFailed' | 'continueFailed';

interface Options {
  readonly refId: string;
  /** Reports a failure that leaves the screen as it is. */
  readonly onFailure: (what: PlayerFailure, failure: IpcFailure) => void;
  /** A step that began or ended the attempt was answered when its screen had gone. */
  readonly onLateChange: () => void;
}

/** Whoever reads the exams while one of these is under way may find them as they were before. */
const decisive: ReadonlySet<PlayerStep> = new Set(['start', 'finish', 'confirm']);

export const stateOf = ({ view }: PlayerScreen): ExamPlayerState | undefined =>
  view.kind === 'player' ? view.state : undefined;

export function questionOf(screen: PlayerScreen): QuestionState | undefined {
  const state = stateOf(screen);
  return state?.kind === 'question' ? state : undefined;
}

/**
 * Takes one exam, one step at a time. Each step is sent once; what has become of it is what the answer says. While one
 * runs, others do nothing.
 */
export class PlayerSteps {
  readonly screen = new Watched<PlayerScreen>({ view: { kind: 'loading' }, step: null, choice: null, saved: 'clean' });
  #saving: Promise<unknown> = Promise.resolve();
  #left = false;
  #attempted = false;

  constructor(private readonly options: Options) {}

  /** Whether the exam may have changed on the platform since its record was read. */
  get attempted(): boolean {
    return this.#attempted;
  }

  /** Opens the exam, or opens it again; a pick that the platform does not have yet stays. */
  async open(generation: number): Promise<void> {
    const { view, choice } = this.screen.get();
    if (view.kind !== 'player' && !this.screen.get().step) this.#change({ view: { kind: 'loading' } });
    const before = questionOf(this.screen.get());
    await this.#step(
      'open',
      () => window.api.openExamPlayer(this.options.refId, generation),
      (launch) => ({
        ...this.#launched(launch),
        ...(before && launch.ok && this.#reopened(before, choice, launch.data)),
      }),
    );
  }

  /** Begins the attempt, and with it the working time. */
  async start(generation: number): Promise<void> {
    const { view } = this.screen.get();
    if (view.kind !== 'ready-to-start') return;
    this.#attempted = true;
    await this.#step(
      'start',
      () => window.api.startExamAttempt(view.launchToken, generation),
      (launch) => this.#launched(launch),
    );
  }

  choose(key: string): void {
    const state = questionOf(this.screen.get());
    const { step } = this.screen.get();
    if (state && (!step || step === 'save'))
      this.#change({ choice: { token: state.question.token, key }, saved: 'clean' });
  }

  /** Saves the answer on screen where it is. Another one may be chosen meanwhile. */
  async save(): Promise<void> {
    const { choice, step } = this.screen.get();
    const state = questionOf(this.screen.get());
    if (!state || step) return;
    const { attemptId, generation, position, question } = state;
    const sent = selectedKeyOf(state, choice);
    const saving = this.#step(
      'save',
      () =>
        window.api.navigateExam(
          attemptId,
          generation,
          question.token,
          { kind: 'position', position },
          answerOf(state, choice),
        ),
      (answer) => (answer.ok ? this.#kept(state, sent, answer.data) : { saved: 'error' }),
    );
    this.#saving = saving;
    const result = await saving;
    if (result?.ok === false && result.reason === 'exam-stale') await this.#readAgain(state);
  }

  async navigate(target: NavigationTarget): Promise<void> {
    const state = questionOf(this.screen.get());
    if (!state || (target.kind === 'position' && target.position === state.position)) return;
    const { attemptId, generation, question } = state;
    await this.#answer('navigate', state, (answer) =>
      window.api.navigateExam(attemptId, generation, question.token, target, answer),
    );
  }

  async requestFinish(): Promise<void> {
    const state = questionOf(this.screen.get());
    if (!state) return;
    const { attemptId, generation, question } = state;
    await this.#answer('finish', state, (answer) =>
      window.api.requestExamFinish(attemptId, generation, question.token, answer),
    );
  }

  async confirmFinish(): Promise<void> {
    const state = stateOf(this.screen.get());
    if (state?.kind !== 'finish-confirm') return;
    await this.#move('confirm', state, () => window.api.confirmExamFinish(state.attemptId, state.generation));
  }

  async cancelFinish(): Promise<void> {
    const state = stateOf(this.screen.get());
    if (state?.kind !== 'finish-confirm') return;
    await this.#move('cancel', state, () => window.api.cancelExamFinish(state.attemptId, state.generation));
  }

  async continueInEcampus(): Promise<void> {
    const state = stateOf(this.screen.get());
    if (!state) return;
    await this.#step(
      'continue',
      () => window.api.continueExamInEcampus(state.attemptId, state.generation),
      (result) => (result.ok ? this.#shown(result.data) : this.#failed('continueFailed', result)),
    );
  }

  /** Opens the platform's page of an exam that cannot be taken here, or not yet: with a password, it can from there. */
  async openInEcampus(): Promise<void> {
    await this.#step(
      'continue',
      () => window.api.openExam(this.options.refId, 'info'),
      (result) => {
        if (!result.ok) return this.#failed('continueFailed', result);
        this.#attempted = true;
        return { view: { kind: 'elsewhere' } };
      },
    );
  }

  /** The screen goes away. The attempt itself goes on at the platform. */
  leave(): void {
    this.#left = true;
    this.#close(stateOf(this.screen.get()));
  }

  /** Asked anew after each wait. */
  #isLeft(): boolean {
    return this.#left;
  }

  #change(change: Partial<PlayerScreen>): void {
    const last = stateOf(this.screen.get());
    this.screen.set({ ...this.screen.get(), ...change });
    if (last && last.attemptId !== stateOf(this.screen.get())?.attemptId) this.#close(last);
  }

  #close(state: ExamPlayerState | undefined): void {
    if (state) void window.api.closeExamPlayer(state.attemptId);
  }

  /**
   * Sends a step unless another one runs. The step's end and what it brought are one change of the screen. Answers
   * nothing when nobody waits for the result. What is saved by itself holds a step up, but does not stop it.
   */
  async #step<Data extends ExamPlayerState | ExamLaunchResult | null>(
    step: PlayerStep,
    send: () => Promise<IpcResult<Data>>,
    take: (result: IpcResult<Data>) => Partial<PlayerScreen>,
  ): Promise<IpcResult<Data> | undefined> {
    if (this.screen.get().step === 'save') {
      const kind = stateOf(this.screen.get())?.kind;
      await this.#saving;
      if (stateOf(this.screen.get())?.kind !== kind) return undefined;
    }
    if (this.#isLeft() || this.screen.get().step) return undefined;
    this.#change({ step });
    const result = await send();
    if (!this.#isLeft()) {
      this.#change({ step: null, ...take(result) });
      return result;
    }
    // An attempt that opened too late for its screen would stay open for ever.
    if (result.ok && result.data?.kind === 'player') this.#close(result.data.state);
    if (decisive.has(step)) this.options.onLateChange();
    return undefined;
  }

  #answer(
    step: 'navigate' | 'finish',
    state: QuestionState,
    send: (answer: LiveAnswer) => Promise<IpcResult<ExamPlayerState>>,
  ): Promise<void> {
    const carried = isDirty(state, this.screen.get().choice);
    return this.#move(step, state, () => send(answerOf(state, this.screen.get().choice)), carried);
  }

  async #move(
    step: PlayerStep,
    before: ExamPlayerState,
    send: () => Promise<IpcResult<ExamPlayerState>>,
    carried = false,
  ): Promise<void> {
    const result = await this.#step(step, send, (answer) =>
      answer.ok ? this.#shown(answer.data, before, carried) : this.#failed('stepFailed', answer),
    );
    if (result?.ok === false && result.reason === 'exam-stale') await this.#readAgain(before);
  }

  /** The screen shows something that is over: finds out how the attempt stands. */
  async #readAgain(before: ExamPlayerState): Promise<void> {
    const current = await window.api.getExamPlayerState(before.attemptId, before.generation);
    const screen = this.screen.get();
    // Another step that began meanwhile brings something newer.
    if (this.#isLeft() || screen.step || stateOf(screen) !== before) return;
    if (!current.ok) {
      if (current.reason === 'exam-stale') await this.open(before.generation);
      return;
    }
    const picked =
      before.kind === 'question' ? keptChoice(before, selectedKeyOf(before, screen.choice), current.data) : null;
    this.#change({ ...this.#shown(current.data, before), choice: picked });
  }

  #failed(what: PlayerFailure, failure: IpcFailure): Partial<PlayerScreen> {
    this.options.onFailure(what, failure);
    return {};
  }

  #launched(launch: IpcResult<ExamLaunchResult>): Partial<PlayerScreen> {
    if (!launch.ok) {
      // The trainee went back to an answer in a window of the platform.
      if (stateOf(this.screen.get())) return launch.code === 'cancelled' ? {} : this.#failed('openFailed', launch);
      return { view: { kind: 'failed', failure: launch } };
    }
    return launch.data.kind === 'player' ? this.#shown(launch.data.state) : { view: launch.data, choice: null };
  }

  /** A pick that was not saved before the exam had to be opened again. */
  #reopened(before: QuestionState, choice: PendingChoice | null, launch: ExamLaunchResult): Partial<PlayerScreen> {
    const picked = selectedKeyOf(before, choice);
    if (launch.kind !== 'player' || picked === (before.question.selectedKey ?? null)) return {};
    return { choice: keptChoice(before, picked, launch.state) };
  }

  /** What was saved by itself leaves the question as it is, with whatever has been chosen since. */
  #kept(before: QuestionState, sent: string | null, state: ExamPlayerState): Partial<PlayerScreen> {
    const picked = selectedKeyOf(before, this.screen.get().choice);
    const shown = this.#shown(state, before);
    if (state.kind !== 'question') return shown;
    const choice = keptChoice(before, picked, state);
    const { selectedKey = null, changePending } = state.question;
    const isSaved = selectedKey === sent && !changePending;
    return { ...shown, choice, saved: isSaved ? 'saved' : picked === sent ? 'error' : 'clean' };
  }

  #shown(state: ExamPlayerState, before?: ExamPlayerState, carried = false): Partial<PlayerScreen> {
    this.#attempted = true;
    const view = { kind: 'player', state, receivedAt: performance.now() } as const;
    if (before?.kind !== 'question') return { view, choice: null, saved: 'clean' };
    const picked = selectedKeyOf(before, this.screen.get().choice);
    return { view, choice: carryOver(before, picked, state), saved: statusAfterStep(before, carried, state) };
  }
}
