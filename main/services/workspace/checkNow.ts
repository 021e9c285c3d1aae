/*
 * Decides whether a check asked for now may start: the first obstacle found is the answer, and
 * undefined means that nothing stands in the way.
 */
import type { CheckNowResult, Source, SourceMode } from '../../../bridge/workspace';

interface Situation {
  readonly source: Source;
  readonly mode: SourceMode;
  readonly checking: boolean;
  readonly attemptedAt: number | null;
  /** The courses are too large to be looked through, and the trainee did not insist. */
  readonly tooLarge: boolean;
  readonly shortestGapMs: number;
  readonly now: number;
}

type Reason = Extract<CheckNowResult, { readonly started: false }>['reason'];

export function reasonNotToCheck(situation: Situation): Reason | undefined {
  const { source, mode, checking, attemptedAt, tooLarge, shortestGapMs, now } = situation;
  if (mode !== 'active') return mode;
  if (checking) return 'checking';
  if (source === 'materials' && tooLarge) return 'too-large';
  // An attempt exactly shortestGapMs old is no longer recent; null means that none was made yet.
  return attemptedAt !== null && now - attemptedAt < shortestGapMs ? 'recent' : undefined;
}
