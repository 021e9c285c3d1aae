import { countingAttempt, type ExamRecord, type ExamStatus } from '../../../bridge/exams';
import { practiceAttemptOf } from '../../../bridge/practice';
import { compareTimes, liveStatus, startOf, timeOf } from '../../workspace/examTimes';

const week = 7 * 24 * 60 * 60 * 1000;

/** When the exam was taken, else when it was to be. */
export const heldAt = (exam: ExamRecord): number | undefined => timeOf(countingAttempt(exam)?.date) ?? startOf(exam);

export interface ExamGroups {
  /** Open ones, the first to end first, then those to come. */
  readonly ahead: readonly ExamRecord[];
  /** The latest first; what has no time stands at the top. */
  readonly done: readonly ExamRecord[];
  readonly unknown: readonly ExamRecord[];
  /** How many of those ahead begin within a week, or have begun. */
  readonly week: number;
}

export function examGroups(exams: readonly ExamRecord[], now: number): ExamGroups {
  const having = (...statuses: readonly ExamStatus[]): readonly ExamRecord[] =>
    exams.filter((exam) => statuses.includes(liveStatus(exam, now)));
  const open = having('open').toSorted((one, other) => compareTimes(timeOf(one.info?.end), timeOf(other.info?.end)));
  const upcoming = having('upcoming').toSorted((one, other) => compareTimes(startOf(one), startOf(other)));
  const ahead = [...open, ...upcoming];
  return {
    ahead,
    done: having('closed', 'passed', 'failed').toSorted((one, other) => compareTimes(heldAt(other), heldAt(one))),
    unknown: having('unknown'),
    week: ahead.filter((exam) => (startOf(exam) ?? Infinity) - now < week).length,
  };
}

/** Whether the exam can be taken now, or gone on with. */
export const playable = ({ info }: ExamRecord, live: ExamStatus): boolean =>
  info?.player !== undefined || live === 'open';

/** Whether the exam's questions may be practised: it is over, and its answers can be seen. */
export const practicable = (exam: ExamRecord, live: ExamStatus): boolean =>
  live !== 'open' && practiceAttemptOf(exam) !== undefined;
