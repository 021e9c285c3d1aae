import { useEffect, useMemo, useState, type ReactNode } from 'react';
import type { LearningTimeTotals } from '../../bridge/learningTime';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { LearningContextSources, LearningTimeContext } from './learningTime';
import { useDay } from './useDay';

/** Holds the learned time once for all areas. */
export function LearningTimeProvider({ children }: { readonly children: ReactNode }) {
  const generation = useSessionGeneration();
  const { date } = useDay().overview;
  const [sources] = useState(() => new LearningContextSources());
  const [totals, setTotals] = useState<LearningTimeTotals | null>(null);

  useEffect(() => {
    let asking = true;
    const stop = window.api.onLearningTimeChanged((next) => {
      asking = false;
      setTotals(next);
    });
    void window.api.getLearningTime().then((answer) => {
      // A notification that came first is newer than the answer.
      if (asking && answer.ok) setTotals(answer.data);
    });
    return () => {
      asking = false;
      stop();
    };
    // With a new day, what was learned on the last one is no longer today's.
  }, [date]);

  useEffect(() => sources.sayAgain(), [sources, generation]);

  const learningTime = useMemo(() => ({ totals, sources }), [totals, sources]);
  return <LearningTimeContext value={learningTime}>{children}</LearningTimeContext>;
}
