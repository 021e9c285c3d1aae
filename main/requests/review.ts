import type { ExamsRequests } from '../../bridge/requests/exams';
import {
  getExamEvaluationTable,
  getQuestionSolution,
  getStoredQuestionSolutions,
  withKeptAnswers,
  type ExamDetailsKeeper,
} from '../ecampus/review/examDetails';
import type { ExamReadings } from '../services/exams/examReadings';
import { assertExamAttempt, assertInput, isDigits } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly readings: ExamReadings;
  readonly details: ExamDetailsKeeper;
}

type Answered = Pick<ExamsRequests, 'getExamEvaluation' | 'getQuestionSolution'>;

export const reviewAnswers = (
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { readings, details }: Options,
): AnswersOf<Answered> => ({
  getExamEvaluation: handleSession(async (lease, _event, refId, activeId, pass, refresh) => {
    const attempt = assertExamAttempt(refId, activeId, pass);
    const client = await readings.listedExams(lease, attempt.refId);
    const options = { keeper: details, refresh: refresh === true };
    const evaluation = await getExamEvaluationTable(client, attempt, options);
    const solutions = await getStoredQuestionSolutions(client, attempt, options);
    return withKeptAnswers(evaluation, solutions);
  }),
  getQuestionSolution: handleSession(async (lease, _event, refId, activeId, pass, questionId) => {
    const attempt = assertExamAttempt(refId, activeId, pass);
    assertInput(isDigits(questionId), 'questionId must be a numeric ILIAS question id.');
    const client = await readings.listedExams(lease, attempt.refId);
    return getQuestionSolution(client, attempt, questionId, { keeper: details });
  }),
});
