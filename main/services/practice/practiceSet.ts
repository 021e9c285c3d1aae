import type { ExamRecord } from '../../../bridge/exams';
import {
  practiceAttemptOf,
  practiceSummaryOf,
  type PracticeInfo,
  type PracticeQuestion,
  type PracticeRecord,
  type UsableQuestion,
} from '../../../bridge/practice';
import {
  attemptKey,
  isOutdated,
  resultOf,
  type EvaluationRow,
  type ExamEvaluation,
  type ExamAttemptKey,
  type KnownExamDetails,
  type QuestionResult,
  type QuestionSolution,
} from '../../../bridge/review';
import { singleChoice } from '../../ecampus/exams/player/singleChoice';
import { present } from '../../ecampus/questions/pageRules';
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

/** Whether the answer must be read again: it is no longer true, or an earlier version left out what practice goes by. */
function isDoubtful(solution: QuestionSolution, row: EvaluationRow): boolean {
  const isUseful = evaluationAdapterFor(solution.type) !== undefined;
  return isUseful && (solution.isWhole === undefined || isOutdated(solution, row));
}

/** The questions whose answer the platform still offers. */
const shownRows = ({ rows }: ExamEvaluation): readonly EvaluationRow[] =>
  rows.filter(({ hasSolution, onlyKept }) => hasSolution && !onlyKept);

/** What is still to be read before the exam can be practised. */
export function practiceNeeds(details: KnownExamDetails | undefined): PracticeNeeds {
  if (!details) return { table: true, questions: [], refresh: [] };
  const { evaluation, solutions, unreadable = [] } = details;
  const shown = shownRows(evaluation).filter(({ questionId }) => !unreadable.includes(questionId));
  const idsOf = (isWanted: (solution: QuestionSolution | undefined, row: EvaluationRow) => boolean) =>
    shown.flatMap((row) => (isWanted(solutions[row.questionId], row) ? row.questionId : []));
  return {
    table: false,
    questions: idsOf((solution) => !solution),
    refresh: idsOf((solution, row) => solution !== undefined && isDoubtful(solution, row)),
  };
}

export const practiceComplete = ({ table, questions, refresh }: PracticeNeeds): boolean =>
  !table && questions.length + refresh.length === 0;

function adapt(solution: QuestionSolution | undefined, row: EvaluationRow): AdaptedQuestion {
  if (!solution || !row.hasSolution) return excluded('no-solution');
  const adapter = evaluationAdapterFor(solution.type);
  if (!adapter) return excluded('type');
  return isDoubtful(solution, row) ? excluded('no-solution') : adapter.fromEvaluation(solution, row);
}

/**
 * Questions whose answer is kept, but can have changed though the exam's points have not: a trainer has corrected it, or
 * corrects what is right while whoever was wrong stays so. What somebody answered rightly costs points when it changes.
 */
export function correctableQuestions({ evaluation, solutions, unreadable = [] }: KnownExamDetails): readonly string[] {
  return shownRows(evaluation).flatMap((row) => {
    const { questionId } = row;
    const solution = solutions[questionId];
    if (unreadable.includes(questionId)) return questionId;
    if (!solution) return [];
    const question = adapt(solution, row);
    const isOwnAnswer = question.kind !== 'single-choice' || question.correct === question.originalAnswer;
    return isOwnAnswer && !isOutdated(solution, row) ? [] : questionId;
  });
}

type Facts = Pick<UsableQuestion, 'id' | 'originalPosition' | 'title' | 'points'>;

/** The question as the window gets it, with keys in place of the local ids. */
function practiceQuestion(
  question: Exclude<AdaptedQuestion, { readonly kind: 'excluded' }>,
  facts: Facts,
  result: QuestionResult,
  keyOf: (localId: string) => string,
): UsableQuestion {
  switch (question.kind) {
    case 'single-choice': {
      const { originalAnswer: answer } = question;
      return {
        ...facts,
        kind: 'single-choice',
        view: singleChoice.toView(question.question, keyOf),
        correctKey: keyOf(question.correct),
        original: { result, ...(answer !== undefined && { answerKey: keyOf(answer) }) },
      };
    }
    case 'multiple-choice':
      return {
        ...facts,
        kind: 'multiple-choice',
        view: multipleChoiceView(question.question, keyOf),
        correctKeys: question.correct.map(keyOf),
        original: { result, answerKeys: question.originalAnswers.map(keyOf) },
      };
    case 'matching': {
      const keysOf = (matches: readonly LocalMatch[]) =>
        matches.map(({ source, target }) => ({ sourceKey: keyOf(source), targetKey: keyOf(target) }));
      return {
        ...facts,
        kind: 'matching',
        view: matchingView(question.question, keyOf),
        correctAssignments: keysOf(question.correct),
        original: { result, assignments: keysOf(question.originalAnswers) },
      };
    }
  }
}

const positive = (value = 0): number | undefined => (Number.isFinite(value) && value > 0 ? value : undefined);

/** Makes the set of a finished exam; nothing while something of it is still to be read. */
export function buildPracticeExam(
  exam: ExamRecord,
  attempt: ExamAttemptKey,
  details: KnownExamDetails | undefined,
  idOf: IdOf,
): PracticeRecord | undefined {
  if (!details || !practiceComplete(practiceNeeds(details))) return undefined;
  const place = attemptKey(attempt);
  const { evaluation, unreadable = [] } = details;
  const unread = shownRows(evaluation).filter(({ questionId }) => unreadable.includes(questionId));
  const rows = evaluation.rows.toSorted((one, other) => one.position - other.position);
  return {
    id: idOf('exam', place),
    title: exam.moduleName ?? exam.title,
    questions: rows.map((row, at): PracticeQuestion => {
      const { questionId, position, maxPoints } = row;
      const solution = details.solutions[questionId];
      const question = unread.includes(row) ? excluded('content') : adapt(solution, row);
      const id = idOf('question', place, questionId);
      const originalPosition = Number.isInteger(position) && position > 0 ? position : at + 1;
      if (question.kind === 'excluded') return { kind: 'unsupported', id, originalPosition, reason: question.excluded };
      const title = (solution?.title || row.title).trim();
      const facts = { id, originalPosition, ...present({ title: title || undefined, points: positive(maxPoints) }) };
      return practiceQuestion(question, facts, resultOf(row), (localId) => idOf('option', place, questionId, localId));
    }),
    ...present({ originalDurationSeconds: positive(Math.round((exam.info?.durationMinutes ?? 0) * 60)) }),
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
