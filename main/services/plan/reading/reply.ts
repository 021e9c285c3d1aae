import { errorDetail } from '../../../errors';
import { readDocument } from './pdf/document';
import { SchedulePdfError, unreadable, type ScheduleProblem } from './problem';
import { scheduleReviewFromPages, type ScheduleReview } from './schedule';

/** What the thread that reads a PDF answers. */
export type ScheduleReply =
  | { readonly kind: 'read'; readonly review: ScheduleReview }
  | { readonly kind: 'refused'; readonly reason: ScheduleProblem; readonly message: string };

export async function scheduleReply(bytes: Uint8Array): Promise<ScheduleReply> {
  try {
    return { kind: 'read', review: scheduleReviewFromPages(await readDocument(bytes)) };
  } catch (failure) {
    const { reason, message } = failure instanceof SchedulePdfError ? failure : unreadable(errorDetail(failure));
    return { kind: 'refused', reason, message };
  }
}
