/*
 * Builds evaluation rows, solutions and the successful answer that carries both. Solutions are
 * filed by question id, so of two with the same id the later one stays.
 */
import type { IpcResult } from '../../../bridge';
import type { EvaluationRow, KnownExamDetails, QuestionSolution, SolutionAnswer } from '../../../bridge/review';

/**
 * With 2 points at most, each point is 50 percent: 1 gives 50, 2 gives 100. Another `maxPoints` in
 * `more` leaves the percentage as it is, so both have to be given.
 */
export const rowOf = (position: number, reachedPoints: number, more: Partial<EvaluationRow> = {}): EvaluationRow => ({
  position,
  questionId: String(position),
  title: `Frage nach ${position}`,
  maxPoints: 2,
  reachedPoints,
  percent: reachedPoints * 50,
  hasSolution: true,
  ...more,
});

export const solutionOf = (
  questionId: string,
  answer: SolutionAnswer = { type: 'other', typeName: 'TextQuestion', answerHtml: `Antwort ${questionId}` },
  hasImages = false,
): QuestionSolution => ({
  ...answer,
  questionId,
  title: '',
  questionHtml: `Text ${questionId}`,
  hasImages,
});

/** The evaluation of the passed exam among `someExams`, with the answers that are kept. */
export const evaluated = (
  rows: readonly EvaluationRow[],
  kept: readonly QuestionSolution[] = [],
): IpcResult<KnownExamDetails> => ({
  ok: true,
  data: {
    evaluation: { refId: '13', activeId: '5', pass: 0, finishedAt: '2026-02-27T09:41:00Z', rows },
    solutions: Object.fromEntries(kept.map((solution) => [solution.questionId, solution])),
  },
});
