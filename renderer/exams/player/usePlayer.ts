import { useEffect, useEffectEvent, useState } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import { errorText } from '../../kit/texts/errorText';
import { awaitsSignIn } from '../../kit/session/sessionRules';
import { useTexts } from '../../kit/texts/texts';
import { useRetryAfterSignIn } from '../../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../../kit/session/useSessionGeneration';
import { useToast } from '../../kit/useToast';
import { useWatched } from '../../kit/watched';
import { useUnsavedWork } from '../../unsaved/useUnsavedWork';
import { useClock } from '../questionPage/useClock';
import {
  attemptRunning,
  isDirty,
  remainingAt,
  savesAfter,
  selectedKeyOf,
  showsClock,
  toneOf,
  type AnswerStatus,
} from './playerRules';
import { PlayerSteps, questionOf, stateOf } from './PlayerSteps';

export type Player = ReturnType<typeof usePlayer>;

const longestTimerMs = 2 ** 31 - 1;

/** One exam as it is taken, with what follows for the screen from the attempt, the clock and the sign-in. */
export function usePlayer(exam: ExamRecord, active: boolean, onLateChange: () => void) {
  const t = useTexts();
  const toast = useToast();
  const generation = useSessionGeneration();
  const [steps] = useState(
    () =>
      new PlayerSteps({
        refId: exam.refId,
        onFailure: (what, failure) => toast.error(t(`examPlayer.${what}`), { detail: errorText(failure) }),
        onLateChange,
      }),
  );
  const screen = useWatched(steps.screen);
  const { view, choice, saved } = screen;
  // What is saved by itself locks nothing.
  const step = screen.step === 'save' ? null : screen.step;
  const state = stateOf(screen);
  const question = questionOf(screen);
  const running = state !== undefined && attemptRunning(state);
  /** The attempt belongs to a sign-in that is over. */
  const disconnected = state !== undefined && state.generation !== generation;

  const leftAt = (now: number) => (view.kind === 'player' ? remainingAt(view.state, view.receivedAt, now) : undefined);
  const tone = useClock(active && running, (now) => (state ? toneOf(state, leftAt(now)) : 'normal'));
  const hasClock = useClock(active && running, (now) =>
    state && showsClock(state, leftAt(now)) ? 'shown' : undefined,
  );
  const dirty = question !== undefined && isDirty(question, choice);
  const isSaving = screen.step === 'navigate' || screen.step === 'save' || screen.step === 'finish';
  const answerStatus: AnswerStatus = !dirty ? saved : isSaving ? 'saving' : 'dirty';

  const open = () => void steps.open(generation);
  const enter = useEffectEvent(open);
  useEffect(() => {
    enter();
    return () => steps.leave();
  }, [steps]);
  // A start that was offered to the last sign-in cannot be taken by the new one.
  const isOffered = view.kind === 'ready-to-start';
  useRetryAfterSignIn(isOffered || awaitsSignIn(view.kind === 'failed' ? view.failure : null), open);

  // The platform's question is withdrawn when the time is up, and the platform is told so.
  const isWithdrawn = state?.kind === 'finish-confirm' && tone === 'up' && !disconnected;
  useEffect(() => {
    if (isWithdrawn) void steps.cancelFinish();
  }, [steps, isWithdrawn]);

  // Also while another area is on screen. A timer that is set once is kept in time where repeated ones are not.
  const savesItself = dirty && !disconnected && screen.step === null;
  useEffect(() => {
    if (!savesItself || view.kind !== 'player') return undefined;
    const left = remainingAt(view.state, view.receivedAt, performance.now());
    const wait = savesAfter(view.state, left, saved === 'error');
    if (wait === undefined) return undefined;
    const timer = setTimeout(() => void steps.save(), Math.min(wait, longestTimerMs));
    return () => clearTimeout(timer);
  }, [steps, view, saved, savesItself]);

  useUnsavedWork(
    'exam',
    () => ({
      state: running && (!disconnected || dirty) ? 'unsaved' : 'clean',
      autosave: false,
      canSave: false,
      label: state?.testTitle || undefined,
      changes: dirty ? 1 : 0,
    }),
    () => Promise.resolve(false),
  );

  return {
    steps,
    view,
    step,
    state,
    question,
    selectedKey: question ? selectedKeyOf(question, choice) : null,
    running,
    disconnected,
    tone,
    /** For good: nothing more can be sent from this page. */
    blocked: disconnected || tone === 'up',
    locked: step !== null || disconnected || tone === 'up',
    dirty,
    answerStatus,
    leftAt,
    hasClock: hasClock !== undefined,
    open,
    start: () => void steps.start(generation),
  };
}
