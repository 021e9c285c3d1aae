import type { ExamInfo, ExamRecord, ExamStatus } from '../../../bridge/exams';
import { todayInBerlin } from '../berlin';
import { without } from '../questions/pageRules';
import { isRefusal } from './infoPage';

const timeOf = (instant: string | undefined): number => (instant === undefined ? NaN : Date.parse(instant));

/**
 * Taken as often as allowed, by a test that offers nothing now: one that was closed early, for example. A page that names
 * no limit belongs to a test that can be taken again and again.
 */
const isUsedUp = ({ availability, attemptsMade = 0, maxAttempts = Infinity }: ExamInfo = {}): boolean =>
  availability === undefined && attemptsMade >= maxAttempts;

/** How an exam stands, from what its pages and its title say. */
export function examStatusOf(exam: ExamRecord, now: number): ExamStatus {
  const status = statusByTimes(exam, now);
  return status === 'open' && isUsedUp(exam.info) ? 'closed' : status;
}

function statusByTimes({ info, result, examDate }: ExamRecord, now: number): ExamStatus {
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

/** Whether a test is used again on another day: when and how often it was taken before says nothing of that one. */
export const isRepeated = (known: ExamRecord, { examDate }: ExamRecord, now: number): boolean =>
  examDate !== undefined && examDate !== known.examDate && examDate >= todayInBerlin(now);

/** What the trainee has done with an attempt in this app. */
export type AttemptStep = 'begun' | 'handed-in';

/** The record as the platform would show it after that. */
export function withAttempt(exam: ExamRecord, step: AttemptStep, now: number): ExamRecord {
  const { info = {} } = exam;
  if (step === 'begun')
    return withStatus({ ...exam, info: { ...info, availability: 'available', player: 'resume' } }, now);
  // Told twice, it is still one attempt.
  const attemptsMade = info.player === 'resume' ? (info.attemptsMade ?? 0) + 1 : (info.attemptsMade ?? 1);
  return withStatus({ ...exam, info: { ...without(info, 'availability', 'player'), attemptsMade } }, now);
}
