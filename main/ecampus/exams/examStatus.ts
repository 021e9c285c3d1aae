import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import { todayInBerlin } from '../berlin';
import { isRefusal } from './infoPage';

const timeOf = (instant: string | undefined): number => (instant === undefined ? NaN : Date.parse(instant));

/** How an exam stands, from what its pages and its title say. */
export function examStatusOf({ info, result, examDate }: ExamRecord, now: number): ExamStatus {
  if (result?.passed !== undefined) return result.passed ? 'passed' : 'failed';
  // An attempt that is under way may be listed already.
  if (result && result.attempts.length > 0 && info?.player !== 'resume') return 'closed';
  const [start, end] = [timeOf(info?.start), timeOf(info?.end)];
  // Who has handed in cannot go on, also while the exam lasts and its results are not shown yet.
  if (now > end || info?.availability === 'ended') return 'closed';
  if (now < start) return 'upcoming';
  const hasDates = !Number.isNaN(start) || !Number.isNaN(end);
  if (hasDates && !isRefusal(info?.message)) return 'open';
  if (info?.availability) return info.availability === 'available' ? 'open' : 'upcoming';
  if (examDate !== undefined) {
    const today = todayInBerlin(now);
    if (examDate === today) return 'open';
    return examDate < today ? 'closed' : 'upcoming';
  }
  return info && !isRefusal(info.message) ? 'open' : 'unknown';
}

/** The record with the status that it has now. */
export const withStatus = (exam: ExamRecord, now: number): ExamRecord => ({ ...exam, status: examStatusOf(exam, now) });
