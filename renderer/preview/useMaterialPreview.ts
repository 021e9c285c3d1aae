/*
 * Loads one item's preview through the window's API unless an answer is known, and cancels the
 * preparation when the component leaves first. The effect keeps the running load in a ref, and its
 * cleanup schedules the cancellation instead of doing it at once. An effect that runs again
 * immediately, as under React's Strict Mode, therefore takes up the same load.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { IpcResult } from '../../bridge';
import type { FilePreview } from '../../bridge/preview';
import { startOperation } from '../kit/session/operation';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';

export type PreviewAnswer = IpcResult<FilePreview>;

interface Load {
  readonly attempt: number;
  readonly operationId: string;
  readonly answer: Promise<PreviewAnswer>;
  /** The cancellation that follows when nobody comes back for the answer. */
  cancelling?: ReturnType<typeof setTimeout>;
}

interface Options {
  /** An answer that is known already. */
  readonly initial?: PreviewAnswer | undefined;
  readonly onLoaded: (answer: PreviewAnswer) => void;
}

interface MaterialPreview {
  /** Nothing while it loads. */
  readonly answer: PreviewAnswer | undefined;
  readonly retry: () => void;
}

/** The preview of one item; leaving before it came ends its preparation. */
export function useMaterialPreview(id: string, { initial, onLoaded }: Options): MaterialPreview {
  const generation = useSessionGeneration();
  const [attempt, setAttempt] = useState(0);
  const [answer, setAnswer] = useState(initial);
  const running = useRef<Load>(null);
  const known = answer !== undefined;

  // As effect events, start and take read the current props without making the effect run again
  // when those change.
  const start = useEffectEvent((): Load => {
    const { operationId } = startOperation(generation);
    return { attempt, operationId, answer: window.api.previewMaterial(id, operationId, generation) };
  });
  const take = useEffectEvent((result: PreviewAnswer) => {
    setAnswer(result);
    // An answer of 'session-changed' is kept here but not reported; successes and other failures
    // reach onLoaded.
    if (result.ok || result.code !== 'session-changed') onLoaded(result);
  });

  useEffect(() => {
    if (known) return;
    // After a cleanup and an immediate rerun, attempt 0 finds its own load here, and clearing the
    // timer below keeps that request alive.
    const load = running.current?.attempt === attempt ? running.current : start();
    running.current = load;
    clearTimeout(load.cancelling);
    let wanted = true;
    void load.answer.then((result) => {
      if (!wanted) return;
      running.current = null;
      take(result);
    });
    return () => {
      wanted = false;
      // Once the answer was taken the ref is null, so there is nothing left to cancel.
      if (running.current !== load) return;
      load.cancelling = setTimeout(() => {
        running.current = null;
        void window.api.cancelPreview(load.operationId);
      });
    };
  }, [known, attempt]);

  const retry = useCallback(() => {
    // Without an answer, known turns false, which lets the effect ask anew.
    setAnswer(undefined);
    setAttempt((last) => last + 1);
  }, []);
  useRetryAfterSignIn(awaitsSignIn(answer), retry);
  return { answer, retry };
}
