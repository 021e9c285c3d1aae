import {
  lastMomentsMs,
  type ExamPlayerState,
  type ExamTimeLeft,
  type LiveAnswer,
  type QuestionState,
} from '../../../bridge/player';
import { timeTone, type TimeTone } from '../questionPage/timeTone';

/** An option that was picked on the question shown under this token, and that the platform has not confirmed. */
export interface PendingChoice {
  readonly token: string;
  readonly key: string;
}

/** How the answer on screen stands. */
export type AnswerStatus = 'clean' | 'dirty' | 'saving' | 'saved' | 'error';

/** Whether the attempt goes on in this window. */
export const attemptRunning = ({ kind }: ExamPlayerState): boolean => kind === 'question' || kind === 'finish-confirm';

const timingOf = (state: ExamPlayerState): ExamTimeLeft | undefined =>
  attemptRunning(state) && 'timing' in state ? state.timing : undefined;

/** The time left so long after the state came; a test without a limit has none. */
export function remainingAt(state: ExamPlayerState, receivedAt: number, now: number): number | undefined {
  const timing = timingOf(state);
  return timing && Math.max(0, timing.remainingMs - Math.max(0, now - receivedAt));
}

export const isRough = (state: ExamPlayerState): boolean => timingOf(state)?.isRough === true;

const dayMs = 24 * 60 * 60 * 1000;

/** Whether the time is worth a clock: a test that stays open for days presses nobody. */
export const showsClock = (state: ExamPlayerState, remaining: number | undefined): boolean =>
  remaining !== undefined && (remaining < dayMs || !isRough(state));

/** After a save that failed. */
const retryMs = 3000;

/** How long the answer on screen waits until it is saved by itself; undefined where only the trainee's next step does. */
export function savesAfter(
  state: ExamPlayerState,
  remaining: number | undefined,
  hasFailed: boolean,
): number | undefined {
  const mayCloseNow = state.kind === 'question' && state.endMoved === true;
  if (mayCloseNow && !hasFailed && remaining !== 0) return 0;
  if (remaining === undefined) return undefined;
  const wait = Math.max(remaining - lastMomentsMs, hasFailed ? retryMs : 0);
  // At a rough end the test may still be open: each further choice goes out at once.
  return wait >= remaining && (hasFailed || !isRough(state)) ? undefined : wait;
}

/** How much the time presses. Only the platform can say that a test has closed whose end is known roughly. */
export function toneOf(state: ExamPlayerState, remaining: number | undefined): TimeTone {
  const tone = timeTone(remaining);
  return tone === 'up' && isRough(state) ? 'low' : tone;
}

/** The option that is shown as chosen. */
export const selectedKeyOf = ({ question }: QuestionState, choice: PendingChoice | null): string | null =>
  choice?.token === question.token ? choice.key : (question.selectedKey ?? null);

/** Whether the next step has something to save. */
export const isDirty = (state: QuestionState, choice: PendingChoice | null): boolean =>
  state.question.view.kind === 'single-choice' &&
  (state.question.changePending || selectedKeyOf(state, choice) !== (state.question.selectedKey ?? null));

export const answerOf = (state: QuestionState, choice: PendingChoice | null): LiveAnswer =>
  state.question.view.kind === 'single-choice'
    ? { kind: 'single-choice', optionKey: selectedKeyOf(state, choice) }
    : null;

const wasNotSaved = ({ notice }: QuestionState): boolean =>
  notice === 'save-rejected' || notice === 'recovered-not-saved';

/** The pick on the same question as it is shown now, if that still has the option. */
export function keptChoice(before: QuestionState, key: string | null, state: ExamPlayerState): PendingChoice | null {
  if (state.kind !== 'question' || state.position !== before.position || key === null) return null;
  const { token, view } = state.question;
  const isOffered = view.kind === 'single-choice' && view.options.some((option) => option.key === key);
  return isOffered ? { token, key } : null;
}

/** What becomes of a pick after a step: one that the platform did not save stays on screen. */
export const carryOver = (before: QuestionState, key: string | null, state: ExamPlayerState): PendingChoice | null =>
  state.kind === 'question' && wasNotSaved(state) ? keptChoice(before, key, state) : null;

/** What is known of the answer that a step may have carried. */
export function statusAfterStep(
  before: QuestionState,
  carried: boolean,
  state: ExamPlayerState,
): Extract<AnswerStatus, 'clean' | 'saved' | 'error'> {
  if (state.kind !== 'question') return 'clean';
  if (wasNotSaved(state)) return 'error';
  if (!carried) return 'clean';
  if (state.notice === 'recovered-saved') return 'saved';
  const left = state.navigation?.find(({ position }) => position === before.position);
  return state.position !== before.position && left?.status === 'answered' ? 'saved' : 'clean';
}
