import type { ExamRecord, ExamStatus } from '../../../bridge/exams';

/** The exam's status by the clock: what was read earlier may have begun or ended since. */
export function liveStatus({ status, info }: ExamRecord, now: Date): ExamStatus {
  const [start, end] = [Date.parse(info?.start ?? ''), Date.parse(info?.end ?? '')];
  if ((status === 'upcoming' || status === 'open') && now.getTime() > end) return 'closed';
  return status === 'upcoming' && now.getTime() >= start ? 'open' : status;
}
