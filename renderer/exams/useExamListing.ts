import { useEffect, useEffectEvent, useState } from 'react';
import type { IpcFailure, IpcResult } from '../../bridge';
import type { ExamRecord, ExamsProgress } from '../../bridge/exams';
import { errorText } from '../kit/texts/errorText';
import { sourceStale } from '../kit/texts/freshness';
import { isProgressOf, startOperation } from '../kit/session/operation';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { useToast } from '../kit/useToast';
import { useSnapshots } from '../workspace/useSnapshots';

type Exams = readonly ExamRecord[];

export interface ExamListing {
  /** The list on screen; null while there is none. */
  readonly exams: Exams | null;
  readonly reading: boolean;
  /** The reading is the first that this workspace sees. */
  readonly firstReading: boolean;
  readonly progress: ExamsProgress | null;
  /** Why the last reading brought nothing. */
  readonly failure: IpcFailure | null;
  /** How many readings have been answered. */
  readonly loads: number;
  /** When the list was read, where that is too long ago. */
  readonly staleSince: number | null;
  /** A fresh reading also asks for exams that can no longer change. */
  readonly reload: (fresh: boolean) => void;
}

const nothingAsked = { round: 0, fresh: false };
const nothingAnswered: { readonly round: number; readonly result: IpcResult<Exams> | null } = {
  round: 0,
  result: null,
};

/** The trainee's exams: what the workspace knows of them, and readings of the platform where that is not enough. */
export function useExamListing(now: number): ExamListing {
  const t = useTexts();
  const toast = useToast();
  const generation = useSessionGeneration();
  const snapshots = useSnapshots();
  const [asked, setAsked] = useState(nothingAsked);
  const [answered, setAnswered] = useState(nothingAnswered);
  const [progress, setProgress] = useState<ExamsProgress | null>(null);
  const [lastGood, setLastGood] = useState<Exams | null>(null);

  const source = snapshots?.exams;
  const known = source?.data?.exams ?? null;
  const isStale = sourceStale('exams', source, now);
  const reading = asked.round !== answered.round;
  const firstReading = reading && known === null;
  const result = reading ? null : answered.result;
  const exams =
    known ??
    (result?.ok ? result.data : null) ??
    (firstReading && progress && progress.exams.length > 0 ? progress.exams : null) ??
    lastGood;

  const reload = (fresh: boolean) => {
    setProgress(null);
    setAsked(({ round }) => ({ round: round + 1, fresh }));
  };
  if (asked.round === 0 && source && (known === null || (source.mode === 'off' && isStale))) reload(false);

  const isOpen = useEffectEvent(() => reading);
  const take = useEffectEvent((answer: IpcResult<Exams>) => {
    setProgress(null);
    setAnswered({ round: asked.round, result: answer });
    if (answer.ok) setLastGood(answer.data);
    else if (answer.code !== 'session-changed' && (known ?? lastGood)) {
      toast.error(t('exams.refreshFailed'), { detail: errorText(answer) });
    }
  });
  useEffect(() => {
    if (!isOpen()) return;
    const operation = startOperation(generation);
    const stop = window.api.onExamsProgress((next) => {
      if (isProgressOf(operation, next)) setProgress(next);
    });
    // A reading of an earlier sign-in says nothing any more: this one asks again.
    let wanted = true;
    void window.api.getExams(operation.operationId, asked.fresh).then((answer) => {
      stop();
      if (wanted) take(answer);
    });
    return () => {
      wanted = false;
      stop();
    };
  }, [asked, generation]);
  useRetryAfterSignIn(awaitsSignIn(result), () => reload(false));

  return {
    exams,
    reading,
    firstReading,
    progress,
    failure: result?.ok === false ? result : null,
    loads: answered.round,
    staleSince: known && isStale ? (source?.checkedAt ?? null) : null,
    reload,
  };
}
