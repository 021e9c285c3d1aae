import { useEffect, useEffectEvent, useState } from 'react';
import type { WorkspaceSnapshots } from '../../../bridge/workspace';
import { useTexts } from '../../kit/texts/texts';
import { useToast } from '../../kit/useToast';

export type MaterialsSnapshot = WorkspaceSnapshots['materials'];

/** A walk through the courses that never ends must not hold the button for good. */
const longestMs = 10 * 60_000;

const toastKey = { key: 'materials-news' };

/** Lets the courses be looked through once more although they were too large, and says how that went. */
export function useMaterialsRetry(materials: MaterialsSnapshot | undefined) {
  const t = useTexts();
  const toast = useToast();
  /** The last attempt when the trainee asked: another one is theirs. */
  const [pending, setPending] = useState<{ readonly attemptedAt: number | null } | null>(null);
  const [outcome, setOutcome] = useState<MaterialsSnapshot | null>(null);
  if (pending && materials && !materials.checking && materials.attemptedAt !== pending.attemptedAt) {
    setPending(null);
    setOutcome(materials);
  }

  const tell = useEffectEvent(({ capability, mode, problem }: MaterialsSnapshot) => {
    if (capability === 'available') toast.success(t('materialsNews.resumed'), toastKey);
    // The sign-in may have ended in the middle; the problem is the one from before then.
    else if (problem === 'too-large' && mode === 'active') toast.info(t('materialsNews.stillPaused'), toastKey);
    else toast.error(t('materialsNews.retryFailed'), toastKey);
  });
  useEffect(() => {
    if (outcome) tell(outcome);
  }, [outcome]);

  useEffect(() => {
    if (!pending) return;
    const timer = setTimeout(() => setPending(null), longestMs);
    return () => clearTimeout(timer);
  }, [pending]);

  const retry = async (): Promise<void> => {
    setPending({ attemptedAt: materials?.attemptedAt ?? null });
    const answer = await window.api.retryMaterials();
    if (answer.ok && answer.data.started) return;
    setPending(null);
    if (!answer.ok) toast.error(t('materialsNews.retryFailed'), toastKey);
    else if (!answer.data.started) {
      const { reason } = answer.data;
      toast.info(t(reason === 'too-large' ? 'materialsNews.paused' : `today.checkRefused.${reason}`), toastKey);
    }
  };

  const retrying = pending !== null || (materials?.capability === 'too-large' && materials.checking);
  return { retrying, retry: () => void retry() };
}
