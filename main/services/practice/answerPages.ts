import type { ExamAttemptKey } from '../../../bridge/review';
import type { IliasClient } from '../../ecampus/client';
import { endsReading, isRefused } from '../../ecampus/exams/findExamFolders';
import { statusOf } from '../../ecampus/httpStatus';
import { getQuestionSolution, type ExamDetailsKeeper } from '../../ecampus/review/examDetails';
import { errorCode } from '../../errors';

interface Options {
  readonly keeper: ExamDetailsKeeper;
  /** Also where an answer is kept. */
  readonly refresh: boolean;
}

/** The platform answers, only not with this page. */
async function isPageAlone(client: IliasClient, failure: unknown): Promise<boolean> {
  if (endsReading(client, failure)) return false;
  if (statusOf(failure) !== 500) return isRefused(failure) || errorCode(failure) === 'unknown';
  return client.confirmSession().then(
    () => true,
    () => false,
  );
}

/** Reads one answer and keeps it. Gives the failure where it cannot be read, though the platform answers. */
export async function readAnswer(
  client: IliasClient,
  attempt: ExamAttemptKey,
  questionId: string,
  options: Options,
): Promise<unknown> {
  try {
    await getQuestionSolution(client, attempt, questionId, options);
    return undefined;
  } catch (failure) {
    if (await isPageAlone(client, failure)) return failure;
    throw failure;
  }
}
