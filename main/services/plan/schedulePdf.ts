import { AppError } from '../../errors';
import { inThread, threadOf, type StartThread } from '../../workers/thread';
import { SchedulePdfError, unreadable } from './reading/problem';
import type { ScheduleReply } from './reading/reply';
import type { ScheduleReview } from './reading/schedule';

export const largestPdf = 10 * 1024 * 1024;
const signatureWithin = 1024;

/** For a file that is not even read. */
export const tooLarge = (): AppError =>
  new AppError('invalid-input', 'The PDF is too large.', { reason: 'schedule-too-large' });

const startPlanThread = threadOf('planWorker.cjs');

/** Reads a course plan out of a PDF; fails with a `SchedulePdfError`. */
export async function parseSchedulePdfWithReview(
  bytes: Uint8Array,
  startThread: StartThread = startPlanThread,
  timeoutMs = 20_000,
): Promise<ScheduleReview> {
  if (bytes.length > largestPdf) throw new SchedulePdfError('schedule-too-large');
  if (!Buffer.from(bytes.subarray(0, signatureWithin)).includes('%PDF-'))
    throw new SchedulePdfError('schedule-not-pdf');
  const end = await inThread<ScheduleReply>(startThread, bytes, { timeoutMs });
  switch (end.kind) {
    case 'answered':
      if (end.reply?.kind === 'read') return end.reply.review;
      throw end.reply ? new SchedulePdfError(end.reply.reason, end.reply.message) : unreadable('no answer');
    case 'late':
      throw new SchedulePdfError('schedule-timeout');
    case 'out-of-memory':
      throw unreadable('out of memory');
    case 'failed':
      throw unreadable(end.detail);
    case 'ended':
    case 'unwanted':
      throw unreadable('no answer');
  }
}
