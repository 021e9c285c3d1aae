/*
 * Draws a button that asks for a check of all sources and stays busy until the snapshots show the
 * started checks as done. The answers to the press tell only what was started or refused; the end
 * is found while rendering, by comparing `started` with the current snapshots.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { sources } from '../../bridge/workspace';
import { IconButton } from '../kit/IconButton';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { useClassData } from '../workspace/useClassData';
import { useSnapshots } from '../workspace/useSnapshots';
import { checkNowOutcome, checksDone, noneAnswered, type StartedCheck } from './checkNow';

/** A check that never ends must not hold the button for good. */
const longestMs = 3 * 60_000;

/** Looks for news of all kinds at once. */
export function CheckNowButton({ disabled }: { readonly disabled: boolean }) {
  const t = useTexts();
  const toast = useToast();
  const snapshots = useSnapshots();
  const { readMissing } = useClassData();
  const [started, setStarted] = useState<readonly StartedCheck[] | null>(null);
  const [unanswered, setUnanswered] = useState<readonly StartedCheck[] | null>(null);
  // Setting state while rendering makes React render again at once. Clearing `started` ends the
  // condition, so this does not loop. The toast is a side effect and waits in `unanswered` for the
  // effect below.
  if (started && checksDone(started, snapshots)) {
    setStarted(null);
    if (noneAnswered(started, snapshots)) setUnanswered(started);
  }

  // Reads the latest texts and toasts without being a dependency, so a new `t` does not repeat the
  // message.
  const tellFailure = useEffectEvent(() => toast.info(t('today.checkFailed')));
  useEffect(() => {
    if (unanswered) tellFailure();
  }, [unanswered]);

  useEffect(() => {
    if (!started) return;
    // After 180,000 ms the button is released without a message.
    const timer = setTimeout(() => setStarted(null), longestMs);
    return () => clearTimeout(timer);
  }, [started]);

  const check = async () => {
    readMissing();
    const answers = await Promise.all(sources.map((source) => window.api.checkNow(source)));
    // These are the snapshots of the render in which the button was pressed, not those that
    // arrived while the answers were awaited.
    const outcome = checkNowOutcome(answers, snapshots);
    if ('started' in outcome) setStarted(outcome.started);
    else if (outcome.refused === null) toast.info(t('today.checkFailed'));
    else if (outcome.refused === 'too-large') toast.info(t('materialsNews.paused'));
    else {
      const detail = outcome.tooLarge ? { detail: t('materialsNews.paused') } : undefined;
      toast.info(t(`today.checkRefused.${outcome.refused}`), detail);
    }
  };
  const busy = started !== null;
  return (
    <IconButton
      icon="refresh"
      label={t(busy ? 'today.checking' : 'today.checkNow')}
      title={t('today.checkNowHint')}
      busy={busy}
      disabled={disabled || busy}
      onClick={() => void check()}
    />
  );
}
