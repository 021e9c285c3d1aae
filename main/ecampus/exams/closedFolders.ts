import type { IliasClient } from '../client';
import { endsReading, fetchContainerPage, isRefused } from './findExamFolders';
import type { ExamFolders } from './knownExams';

// What does not open has ended, or the platform is in trouble: only time tells.

const hour = 60 * 60 * 1000;

type ClosedSince = ExamFolders['closedSince'];

/** These did not open just now; only what has stayed so for an hour is gone. */
export function closedSince(refIds: readonly string[], now: number, before: ClosedSince = {}): ClosedSince {
  return Object.fromEntries(
    refIds.map((refId) => {
      // The clock may have been set back.
      const since = Math.min(before[refId] ?? now, now);
      return [refId, now - since < hour ? since : 0];
    }),
  );
}

/** What has been closed for a short time only. */
export const missingOf = ({ closedSince: closed }: ExamFolders): readonly string[] =>
  Object.keys(closed).filter((refId) => closed[refId] !== 0);

/** Tries what is missing again. Answers undefined as soon as something opens: it may hold exams. */
export async function stillClosed(
  client: IliasClient,
  folders: ExamFolders,
  now: number,
): Promise<ExamFolders | undefined> {
  const refused: string[] = [];
  for (const refId of missingOf(folders)) {
    client.throwIfEnded();
    try {
      await fetchContainerPage(client, refId);
      return undefined;
    } catch (failure) {
      if (endsReading(client, failure)) throw failure;
      if (isRefused(failure)) refused.push(refId);
    }
  }
  const { closedSince: before } = folders;
  return { ...folders, closedSince: { ...before, ...closedSince(refused, now, before) } };
}
