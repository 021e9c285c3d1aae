/*
 * Answers the requests about one exam attempt: its evaluation, its corrections and the solution of
 * a single question. Each begins by turning the untyped ids into a checked attempt, and each
 * passes the same keeper on, so that a solution read by one request can show up in the evaluation
 * given by another. The evaluation and the single solution get their client through the listed
 * exams, the corrections take it straight from the lease.
 */
import type { ExamsRequests } from '../../bridge/requests/exams';
import type { ExamAttemptKey, KnownExamDetails } from '../../bridge/review';
import type { IliasClient } from '../ecampus/client';
import {
  getExamEvaluationTable,
  getQuestionSolution,
  getStoredQuestionSolutions,
  withKeptAnswers,
  type ExamDetailsKeeper,
} from '../ecampus/review/examDetails';
import type { ExamReadings } from '../services/exams/examReadings';
import { findCorrections } from '../services/practice/corrections';
import { clientOf } from '../session';
import { assertExamAttempt, assertInput, isDigits } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly readings: ExamReadings;
  readonly details: ExamDetailsKeeper;
}

type Answered = Pick<ExamsRequests, 'getExamCorrections' | 'getExamEvaluation' | 'getQuestionSolution'>;

/** An evaluation with the answers that are kept. */
async function examDetails(
  client: IliasClient,
  attempt: ExamAttemptKey,
  options: Parameters<typeof getExamEvaluationTable>[2],
): Promise<KnownExamDetails> {
  const evaluation = await getExamEvaluationTable(client, attempt, options);
  // Read after the evaluation, so that it finds the kept solutions as they are once a refresh is
  // through.
  const solutions = await getStoredQuestionSolutions(client, attempt, options);
  return withKeptAnswers(evaluation, { solutions });
}

export const reviewAnswers = (
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { readings, details }: Options,
): AnswersOf<Answered> => ({
  getExamEvaluation: handleSession(async (lease, _event, refId, activeId, pass, refresh) => {
    const attempt = assertExamAttempt(refId, activeId, pass);
    const client = await readings.listedExams(lease, attempt.refId);
    // Only a real true refreshes; 1 or 'yes' reads as no refresh instead of being refused.
    return examDetails(client, attempt, { keeper: details, refresh: refresh === true });
  }),
  getExamCorrections: handleSession(async (lease, _event, refId, activeId, pass) => {
    const attempt = assertExamAttempt(refId, activeId, pass);
    const client = clientOf(lease);
    const hasLooked = await findCorrections(client, attempt, { keeper: details });
    // Null tells the window that no look was taken, which differs from an evaluation without
    // corrections.
    return hasLooked ? examDetails(client, attempt, { keeper: details }) : null;
  }),
  getQuestionSolution: handleSession(async (lease, _event, refId, activeId, pass, questionId) => {
    const attempt = assertExamAttempt(refId, activeId, pass);
    // Checked before a client is fetched, so a bad id costs no request: '70211' passes, 'x' is
    // refused.
    assertInput(isDigits(questionId), 'questionId must be a numeric ILIAS question id.');
    const client = await readings.listedExams(lease, attempt.refId);
    return getQuestionSolution(client, attempt, questionId, { keeper: details });
  }),
});
