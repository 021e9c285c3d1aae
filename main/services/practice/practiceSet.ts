import type { ExamRecord } from '../../../bridge/exams';
import {
  practiceAttemptOf,
  practiceSummaryOf,
  type PracticeInfo,
  type PracticeQuestion,
  type PracticeRecord,
} from '../../../bridge/practice';
import {
  attemptKey,
  resultOf,
  type EvaluationRow,
  type ExamAttemptKey,
  type KnownExamDetails,
  type QuestionSolution,
} from '../../../bridge/review';
import { singleChoice } from '../../ecampus/exams/player/singleChoice';
import { excluded, type AdaptedQuestion, type LocalMatch, type PracticeAdapter } from './adapter';
import { matchingPractice, matchingView } from './matchingPractice';
import { multipleChoicePractice, multipleChoiceView } from './multipleChoicePractice';
import type { IdOf } from './practiceIds';
import { singleChoicePractice } from './singleChoicePractice';

const adapters = [singleChoicePractice, multipleChoicePractice, matchingPractice] as const;

/** What makes questions to practise of such answers; nothing where nobody could answer them here. */
export const evaluationAdapterFor = (type: QuestionSolution['type']): PracticeAdapter | undefined =>
  adapters.find((adapter) => adapter.type === type);

interface PracticeNeeds {
  /** The evaluation itself. */
  readonly table: boolean;
  /** Questions whose answer was never read. */
  readonly questions: readonly string[];
  /** Questions whose answer is kept, but cannot be relied on. */
  readonly refresh: readonly string[];
}

/** Whether an earlier version read the answer, which left out what practice goes by. */
const isOutdated = (solution: QuestionSolution): boolean =>
  evaluationAdapterFor(solution.type) !== undefined &&
  (solution.answersOnly === undefined || (solution.type !== 'single_choice' && !('exactRows' in solution)));

/** What is still to be read before the exam can be practised. */
export function practiceNeeds(details: KnownExamDetails | undefined): PracticeNeeds {
  if (!details) return { table: true, questions: [], refresh: [] };
  const { evaluation, solutions } = details;
  const ids = evaluation.rows.filter(({ hasSolution }) => hasSolution).map(({ questionId }) => questionId);
  return {
    table: false,
    questions: ids.filter((id) => !solutions[id]),
    refresh: ids.filter((id) => solutions[id] && isOutdated(solutions[id])),
  };
}

export const practiceComplete = ({ table, questions, refresh }: PracticeNeeds): boolean =>
  !table && questions.length + refresh.length === 0;

function adapt(solution: QuestionSolution | undefined, row: EvaluationRow): AdaptedQuestion {
  if (!solution || !row.hasSolution) return excluded('no-solution');
  return evaluationAdapterFor(solution.type)?.fromEvaluation(solution, row) ?? excluded('type');
}

/** Makes the set of a finished exam; nothing while something of it is still to be read. */
export function buildPracticeExam(
  exam: ExamRecord,
  attempt: ExamAttemptKey,
  details: KnownExamDetails | undefined,
  idOf: IdOf,
): PracticeRecord | undefined {
  if (!details || !practiceComplete(practiceNeeds(details))) return undefined;
  const place = attemptKey(attempt);
  const rows = details.evaluation.rows.toSorted((one, other) => one.position - other.position);
  const { durationMinutes = 0 } = exam.info ?? {};
  return {
    id: idOf('exam', place),
    title: exam.moduleName ?? exam.title,
    questions: rows.map((row, at): PracticeQuestion => {
      const { questionId, position, maxPoints } = row;
      const solution = details.solutions[questionId];
      const question = adapt(solution, row);
      const id = idOf('question', place, questionId);
      const originalPosition = Number.isInteger(position) && position > 0 ? position : at + 1;
      if (question.kind === 'excluded') return { kind: 'unsupported', id, originalPosition, reason: question.excluded };

      const title = (solution?.title || row.title).trim();
      const facts = {
        id,
        originalPosition,
        ...(title !== '' && { title }),
        ...(Number.isFinite(maxPoints) && maxPoints > 0 && { points: maxPoints }),
      };
      const result = resultOf(row);
      const keyOf = (localId: string): string => idOf('option', place, questionId, localId);
      const keysOf = (matches: readonly LocalMatch[]) =>
        matches.map(({ source, target }) => ({ sourceKey: keyOf(source), targetKey: keyOf(target) }));
      switch (question.kind) {
        case 'single-choice': {
          const { originalAnswer: answer } = question;
          return {
            kind: 'single-choice',
            ...facts,
            view: singleChoice.toView(question.question, keyOf),
            correctKey: keyOf(question.correct),
            original: { result, ...(answer !== undefined && { answerKey: keyOf(answer) }) },
          };
        }
        case 'multiple-choice':
          return {
            kind: 'multiple-choice',
            ...facts,
            view: multipleChoiceView(question.question, keyOf),
            correctKeys: question.correct.map(keyOf),
            original: { result, answerKeys: question.originalAnswers.map(keyOf) },
          };
        case 'matching':
          return {
            kind: 'matching',
            ...facts,
            view: matchingView(question.question, keyOf),
            correctAssignments: keysOf(question.correct),
            original: { result, assignments: keysOf(question.originalAnswers) },
          };
      }
    }),
    ...(Number.isFinite(durationMinutes) &&
      durationMinutes > 0 && { originalDurationSeconds: Math.round(durationMinutes * 60) }),
  };
}

/** How far the exam is from being practised. */
export function practiceInfoOf(
  exam: ExamRecord | undefined,
  details: KnownExamDetails | undefined,
  idOf: IdOf,
): PracticeInfo {
  const attempt = exam && practiceAttemptOf(exam);
  if (!attempt) return { kind: 'unavailable' };
  if (!details) return { kind: 'prepare' };
  const practice = buildPracticeExam(exam, attempt, details, idOf);
  if (!practice) {
    const { questions, refresh } = practiceNeeds(details);
    return {
      kind: 'prepare',
      questionCount: details.evaluation.rows.length,
      missing: questions.length + refresh.length,
    };
  }
  const summary = practiceSummaryOf(practice);
  return { kind: summary.usable > 0 ? 'ready' : 'none', summary };
}
