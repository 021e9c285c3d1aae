import { useEffect, useEffectEvent, useState } from 'react';
import type { IpcFailure, IpcResult } from '../../bridge';
import type { ExamRecord, ExamsProgress } from '../../bridge/exams';
import type { ExamsData, SourceSnapshot } from '../../bridge/workspace';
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
  /** When the list on screen was read; null while that is not known. */
  readonly checkedAt: number | null;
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

interface Listed {
  readonly exams: Exams;
  readonly checkedAt: number | null;
}

/**
 * Where a course could not be read the workspace keeps its older list, and what this screen has read itself is newer.
 * Exams from folders that are missing there stand as they were known.
 */
function newest(source: SourceSnapshot<ExamsData> | undefined, own: Listed | null): Listed | null {
  if (!source?.data) return null;
  const known = { exams: source.data.exams, checkedAt: source.checkedAt };
  const isNewer = source.problem !== null && (own?.checkedAt ?? 0) > (known.checkedAt ?? 0);
  if (!own || !isNewer) return known;
  const read = new Set(own.exams.flatMap(({ refId, folderRefId }) => [refId, folderRefId]));
  const others = known.exams.filter(({ refId, folderRefId }) => !read.has(refId) && !read.has(folderRefId));
  return { ...own, exams: [...own.exams, ...others] };
}

/** The trainee's exams: what the workspace knows of them, and readings of the platform where that is not enough. */
export function useExamListing(now: number): ExamListing {
  const t = useTexts();
  const toast = useToast();
  const generation = useSessionGeneration();
  const snapshots = useSnapshots();
  const [asked, setAsked] = useState(nothingAsked);
  const [answered, setAnswered] = useState(nothingAnswered);
  const [progress, setProgress] = useState<ExamsProgress | null>(null);
  const [lastGood, setLastGood] = useState<Listed | null>(null);

  const source = snapshots?.exams;
  const listed = newest(source, lastGood);
  const known = listed?.exams ?? null;
  const isStale = sourceStale('exams', listed ?? source, now);
  const reading = asked.round !== answered.round;
  const firstReading = reading && known === null;
  const result = reading ? null : answered.result;
  const exams =
    known ??
    (result?.ok ? result.data : null) ??
    (firstReading && progress && progress.exams.length > 0 ? progress.exams : null) ??
    lastGood?.exams ??
    null;

  const reload = (fresh: boolean) => {
    setProgress(null);
    setAsked(({ round }) => ({ round: round + 1, fresh }));
  };
  if (asked.round === 0 && source && (known === null || (source.mode === 'off' && isStale))) reload(false);

  const isOpen = useEffectEvent(() => reading);
  const take = useEffectEvent((answer: IpcResult<Exams>, askedAt: number) => {
    setProgress(null);
    setAnswered({ round: asked.round, result: answer });
    if (answer.ok) setLastGood({ exams: answer.data, checkedAt: askedAt });
    else if (answer.code !== 'session-changed' && (known ?? lastGood)) {
      toast.error(t('exams.refreshFailed'), { detail: errorText(answer) });
    }
  });
  useEffect(() => {
    if (!isOpen()) return;
    const operation = startOperation(generation);
    const askedAt = Date.now();
    const stop = window.api.onExamsProgress((next) => {
      if (isProgressOf(operation, next)) setProgress(next);
    });
    // A reading of an earlier sign-in says nothing any more: this one asks again.
    let wanted = true;
    void window.api.getExams(operation.operationId, asked.fresh).then((answer) => {
      stop();
      if (wanted) take(answer, askedAt);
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
    checkedAt: listed?.checkedAt ?? null,
    staleSince: listed && isStale ? listed.checkedAt : null,
    reload,
  };
}
