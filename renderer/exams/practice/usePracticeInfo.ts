import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { IpcResult } from '../../../bridge';
import type { OperationHandle } from '../../../bridge/operation';
import type { PracticeInfo, PracticeProgress } from '../../../bridge/practice';
import { isProgressOf, startOperation } from '../../kit/session/operation';
import { awaitsSignIn } from '../../kit/session/sessionRules';
import { useSessionGeneration } from '../../kit/session/useSessionGeneration';
import { errorText } from '../../kit/texts/errorText';
import { useTexts } from '../../kit/texts/texts';
import { useToast } from '../../kit/useToast';
import { isHeld, type AttemptDetails } from '../review/AttemptDetails';

interface Options {
  readonly refId: string;
  /** Only once it is there can anything be said; with a new one, that may be something else. */
  readonly evaluation: AttemptDetails['evaluation'];
  readonly onOpen: () => void;
}

/** Whether an exam can be practised, and its preparation. */
export function usePracticeInfo({ refId, evaluation, onOpen }: Options) {
  const t = useTexts();
  const toast = useToast();
  const generation = useSessionGeneration();
  const [info, setInfo] = useState<IpcResult<PracticeInfo> | null>(null);
  const [round, setRound] = useState(0);
  const [progress, setProgress] = useState<PracticeProgress | null>(null);
  const [running, setRunning] = useState(false);
  const operation = useRef<OperationHandle>(null);
  /** The toast that says why the last preparation brought nothing. */
  const told = useRef('');

  useEffect(() => {
    if (!isHeld(evaluation)) return;
    let wanted = true;
    void window.api.getPracticeInfo(refId).then((answer) => {
      // What is on screen stays there until somebody has signed in again.
      if (wanted) setInfo((last) => (awaitsSignIn(answer) && last?.ok ? last : answer));
    });
    return () => {
      wanted = false;
    };
  }, [refId, evaluation, generation, round]);

  const follow = useEffectEvent((next: PracticeProgress & OperationHandle) => {
    if (isProgressOf(operation.current, next)) setProgress(next);
  });
  useEffect(() => window.api.onPracticeProgress((next) => follow(next)), []);

  const isThere = useRef(true);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);

  const forget = () => toast.dismiss(told.current);
  const prepare = async () => {
    if (operation.current) return;
    forget();
    const own = startOperation(generation);
    operation.current = own;
    setProgress(null);
    setRunning(true);
    const answer = await window.api.preparePractice(refId, own.operationId);
    operation.current = null;
    setRunning(false);
    if (answer.ok) {
      setInfo(answer);
      // What was read could not be kept.
      if (answer.data.kind === 'prepare') told.current = toast.error(t('practice.prepare.failed'));
      // Another exam may be on screen by now.
      else if (answer.data.kind === 'ready' && isThere.current) onOpen();
      return;
    }
    if (answer.code === 'cancelled') told.current = toast.info(t('practice.prepare.cancelled'));
    else if (answer.code !== 'session-changed')
      told.current = toast.error(t('practice.prepare.failed'), { detail: errorText(answer) });
    setRound((last) => last + 1);
  };

  return {
    info,
    /** Asks again how much is missing: a page that was under way when somebody stopped has come since. */
    refresh: () => setRound((last) => last + 1),
    progress,
    running,
    open: () => {
      forget();
      onOpen();
    },
    prepare,
    stop: () => {
      if (operation.current) void window.api.cancelPracticePreparation(operation.current.operationId);
    },
  };
}
