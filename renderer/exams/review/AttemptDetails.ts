import type { IpcResult } from '../../../bridge';
import {
  attemptKey,
  type ExamAttemptKey,
  type ExamEvaluation,
  type KnownExamDetails,
  type QuestionSolution,
} from '../../../bridge/review';
import { awaitsSignIn } from '../../kit/session/sessionRules';
import { errorText } from '../../kit/texts/errorText';
import { Watched } from '../../kit/watched';

export type Loading<Data> = 'loading' | IpcResult<Data>;

/** Whether it is there to be shown. */
export const isHeld = (loaded: Loading<unknown> | undefined): boolean =>
  loaded !== undefined && loaded !== 'loading' && loaded.ok;

const isExpired = (loaded: Loading<unknown> | undefined): boolean => loaded !== 'loading' && awaitsSignIn(loaded);

/** What the window has of one attempt. */
export interface AttemptDetails {
  /** Absent until it is asked for. */
  readonly evaluation?: Loading<ExamEvaluation>;
  /** By question. */
  readonly solutions: Readonly<Record<string, Loading<QuestionSolution>>>;
  /** How far the answers are that are loaded one after the other. */
  readonly loadingAll?: { readonly done: number; readonly total: number } | undefined;
}

/**
 * An attempt that still runs has points for the moment only, and a trainer may correct those that count: what was read
 * with other points is kept apart.
 */
export type ShownAttempt = ExamAttemptKey & { readonly running?: boolean; readonly points?: number | undefined };

export const keyOf = (attempt: ShownAttempt): string =>
  [attemptKey(attempt), attempt.points, attempt.running && 'running'].join(' ');

const nothing: AttemptDetails = { solutions: {} };

/** What the main process has given, as it is held here. */
const heldIn = ({ evaluation, solutions }: KnownExamDetails) => ({
  evaluation: { ok: true, data: evaluation } as const,
  solutions: Object.fromEntries(Object.entries(solutions).map(([id, data]) => [id, { ok: true, data } as const])),
});

/** What is on its way for one attempt. */
interface Work {
  /** Rises when all is loaded anew: answers to questions of an earlier round count no more. */
  round: number;
  evaluating: boolean;
  stopAll: boolean;
  readonly solutions: Map<string, { readonly round: number; readonly answer: Promise<IpcResult<QuestionSolution>> }>;
}

/** The evaluations that were looked at since the exams are open, with their answers. */
export class AttemptDetailsStore {
  readonly #all = new Watched<ReadonlyMap<string, AttemptDetails>>(new Map());
  readonly #work = new Map<string, Work>();

  get watched(): Watched<ReadonlyMap<string, AttemptDetails>> {
    return this.#all;
  }

  of(attempt: ShownAttempt | undefined): AttemptDetails {
    return (attempt && this.#all.get().get(keyOf(attempt))) ?? nothing;
  }

  /** "auto" asks quietly, "retry" shows that it asks, "refresh" has the platform asked for all of it again. */
  async loadEvaluation(attempt: ShownAttempt, mode: 'auto' | 'retry' | 'refresh' = 'auto'): Promise<void> {
    const work = this.#workOn(attempt);
    if (mode !== 'refresh' && work.evaluating) return;
    if (mode === 'refresh') {
      work.round++;
      work.stopAll = true;
      this.#set(attempt, { evaluation: 'loading', solutions: {} });
    } else if (mode === 'retry') this.#change(attempt, { evaluation: 'loading' });
    work.evaluating = true;

    const { round } = work;
    const { refId, activeId, pass } = attempt;
    const answer = await window.api.getExamEvaluation(refId, activeId, pass, mode === 'refresh');
    if (round !== work.round) return;
    work.evaluating = false;
    if (!answer.ok) {
      this.#change(attempt, { evaluation: answer });
      return;
    }
    const { evaluation, solutions } = heldIn(answer.data);
    this.#change(attempt, { evaluation, solutions: { ...this.of(attempt).solutions, ...solutions } });
  }

  /** Takes over what a trainer has corrected since the attempt was kept; until then, all stays on screen as it is. */
  async takeCorrections(attempt: ShownAttempt): Promise<void> {
    const work = this.#workOn(attempt);
    const { round } = work;
    const { refId, activeId, pass } = attempt;
    const answer = await window.api.getExamCorrections(refId, activeId, pass);
    if (round === work.round && answer.ok && answer.data) this.#change(attempt, heldIn(answer.data));
  }

  async loadSolution(attempt: ShownAttempt, questionId: string): Promise<IpcResult<QuestionSolution>> {
    const work = this.#workOn(attempt);
    const { round } = work;
    const running = work.solutions.get(questionId);
    if (running?.round === round) return running.answer;

    const set = (solution: Loading<QuestionSolution>): void =>
      this.#change(attempt, { solutions: { ...this.of(attempt).solutions, [questionId]: solution } });
    set('loading');
    const { refId, activeId, pass } = attempt;
    const asked = { round, answer: window.api.getQuestionSolution(refId, activeId, pass, questionId) };
    work.solutions.set(questionId, asked);
    const answer = await asked.answer;
    if (work.solutions.get(questionId) === asked) work.solutions.delete(questionId);
    if (round === work.round) set(answer);
    return answer;
  }

  /** Loads answers one after the other until one fails; tells why it did. */
  async loadAll(attempt: ShownAttempt, questionIds: readonly string[]): Promise<string | undefined> {
    const work = this.#workOn(attempt);
    const { round } = work;
    const isCurrent = (): boolean => round === work.round;
    const isStopped = (): boolean => work.stopAll;
    const total = questionIds.length;
    work.stopAll = false;
    this.#change(attempt, { loadingAll: { done: 0, total } });
    let failure: string | undefined;
    for (const [at, questionId] of questionIds.entries()) {
      if (isStopped() || !isCurrent()) break;
      const answer = await this.loadSolution(attempt, questionId);
      if (!answer.ok) {
        failure = errorText(answer);
        break;
      }
      if (isCurrent()) this.#change(attempt, { loadingAll: { done: at + 1, total } });
    }
    if (isCurrent()) this.#change(attempt, { loadingAll: undefined });
    return failure;
  }

  /** The answer that is on its way still comes. */
  stopLoadAll(attempt: ShownAttempt): void {
    this.#workOn(attempt).stopAll = true;
  }

  /** What an expired sign-in kept from loading counts as never asked for, on screen or not. */
  forgetExpired(): void {
    const kept = [...this.#all.get()].map(([key, { evaluation, solutions, loadingAll }]) => {
      const others = Object.entries(solutions).filter(([, solution]) => !isExpired(solution));
      const details = { solutions: Object.fromEntries(others), loadingAll };
      return [key, evaluation === undefined || isExpired(evaluation) ? details : { ...details, evaluation }] as const;
    });
    this.#all.set(new Map(kept));
  }

  #workOn(attempt: ShownAttempt): Work {
    const key = keyOf(attempt);
    const work = this.#work.get(key) ?? { round: 0, evaluating: false, stopAll: false, solutions: new Map() };
    this.#work.set(key, work);
    return work;
  }

  #change(attempt: ShownAttempt, change: Partial<AttemptDetails>): void {
    this.#set(attempt, { ...this.of(attempt), ...change });
  }

  #set(attempt: ShownAttempt, details: AttemptDetails): void {
    this.#all.set(new Map(this.#all.get()).set(keyOf(attempt), details));
  }
}
