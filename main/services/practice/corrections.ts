import { attemptKey, isOutdated, type ExamAttemptKey, type KnownExamDetails } from '../../../bridge/review';
import type { IliasClient } from '../../ecampus/client';
import { endsReading } from '../../ecampus/exams/findExamFolders';
import { knownExams } from '../../ecampus/exams/knownExams';
import { perClient } from '../../ecampus/memory';
import { getCurrentEvaluation, getKnownExamDetails, type ExamDetailsKeeper } from '../../ecampus/review/examDetails';
import { readAnswer } from './answerPages';
import { correctableQuestions } from './practiceSet';

interface Options {
  readonly keeper: ExamDetailsKeeper;
}

/** For which listing each attempt was looked up last. */
const lookedUpOf = perClient(() => new Map<string, number>());

/** Whether a question's kept answer is one that nothing speaks against. */
function isKeptAsJudged({ evaluation, solutions }: KnownExamDetails, questionId: string): boolean {
  const row = evaluation.rows.find((each) => each.questionId === questionId);
  const solution = solutions[questionId];
  return row !== undefined && solution !== undefined && !isOutdated(solution, row);
}

async function readAnew(client: IliasClient, attempt: ExamAttemptKey, { keeper }: Options): Promise<void> {
  await getCurrentEvaluation(client, attempt, { keeper });
  const details = await getKnownExamDetails(client, attempt, { keeper });
  if (!details) return;
  for (const questionId of correctableQuestions(details)) {
    client.throwIfEnded();
    const failure = await readAnswer(client, attempt, questionId, { keeper, refresh: true });
    if (failure !== undefined && !isKeptAsJudged(details, questionId)) {
      await keeper.saveUnreadable(attempt, [questionId]);
    }
  }
}

/**
 * Looks whether a trainer has corrected an attempt since it was kept: its points need not tell. Asks the platform once for
 * each listing of the exams, and answers whether it did.
 */
export async function findCorrections(
  client: IliasClient,
  attempt: ExamAttemptKey,
  options: Options,
): Promise<boolean> {
  const exams = knownExams(client);
  const { readings } = exams;
  const lookedUp = lookedUpOf(client);
  const id = attemptKey(attempt);
  // Before the first listing nothing is as new as the next one will be.
  if (!exams.listed || !exams.get(attempt.refId) || lookedUp.get(id) === readings) return false;
  // Of an exam that is not over nothing is kept: the window alone has its answers, and would lose them for this.
  if (!(await options.keeper.get(attempt)) || !(await getKnownExamDetails(client, attempt, options))) return false;
  lookedUp.set(id, readings);
  try {
    await readAnew(client, attempt, options);
  } catch (failure) {
    // The next one who looks at the exam tries again.
    lookedUp.delete(id);
    if (endsReading(client, failure)) throw failure;
  }
  return true;
}
