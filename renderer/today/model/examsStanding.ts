import type { ExamsData, SourceSnapshot } from '../../../bridge/workspace';
import { sourceStale } from '../../kit/texts/freshness';

/** How far the exams are known. */
export interface ExamsStanding {
  /** They are being read for the first time, or soon will be. */
  readonly pending: boolean;
  /** They were never read, and nobody is about to. */
  readonly unknown: boolean;
  /** They could not be read. */
  readonly unreadable: boolean;
  /** When they were read, where that is long ago. */
  readonly staleAt: number | null;
}

export function examsStanding(exams: SourceSnapshot<ExamsData> | undefined, now: number): ExamsStanding {
  if (exams?.data) {
    const staleAt = sourceStale('exams', exams, now) ? exams.checkedAt : null;
    return { pending: false, unknown: false, unreadable: false, staleAt };
  }
  const unreadable = Boolean(exams?.problem);
  const pending = !exams || (exams.mode === 'active' && !unreadable && (exams.checking || exams.attemptedAt === null));
  return { pending, unknown: !pending, unreadable, staleAt: null };
}
