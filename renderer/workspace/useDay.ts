import { createContext, useContext } from 'react';
import type { AgendaItem } from './agenda';
import type { DayOverview } from './plan/today';

/** The day as the whole window sees it. */
export interface Day {
  /** Moves on with every minute. */
  readonly now: Date;
  /** Where today stands in the course plan. */
  readonly overview: DayOverview;
  /** What comes next, the most urgent first. */
  readonly agenda: readonly AgendaItem[];
}

export const DayContext = createContext<Day | null>(null);

export function useDay(): Day {
  const day = useContext(DayContext);
  if (!day) throw new Error('useDay() needs a DayProvider around it.');
  return day;
}
