import type { CheckNowResult, Source, SourceMode } from '../../../bridge/workspace';

const minute = 60 * 1000;

/** How long after an attempt the platform is not asked again, however often the trainee clicks. */
const shortestGap: Readonly<Record<Source, number>> = { inbox: minute, exams: 5 * minute, materials: 5 * minute };

interface Situation {
  readonly source: Source;
  readonly mode: SourceMode;
  readonly checking: boolean;
  readonly attemptedAt: number | null;
  /** The courses are too large to be looked through, and the trainee did not insist. */
  readonly tooLarge: boolean;
  readonly now: number;
}

type Reason = Extract<CheckNowResult, { readonly started: false }>['reason'];

export function reasonNotToCheck(situation: Situation): Reason | undefined {
  const { source, mode, checking, attemptedAt, tooLarge, now } = situation;
  if (mode !== 'active') return mode;
  if (checking) return 'checking';
  if (source === 'materials' && tooLarge) return 'too-large';
  return attemptedAt !== null && now - attemptedAt < shortestGap[source] ? 'recent' : undefined;
}
