/*
 * Turns a run into its result by judging each asked question against the practice's right answers.
 * The verdicts come first, and the counts, percentage, points and mistakes are all derived from
 * them. Nothing is stored, so the same run can be scored again when the right answers change. The
 * run may hold only ids that the practice still takes, because looking up any other throws.
 */
import type { PracticeRecord, UsableQuestion } from '../../../bridge/practice';
import { isMatchingAnswer, practiceQuestions, questionOf, type PracticeAnswer, type PracticeRun } from './practiceRun';

export type PracticeVerdict = 'correct' | 'wrong' | 'unanswered';

export interface RunScore {
  readonly total: number;
  readonly correct: number;
  readonly wrong: number;
  readonly unanswered: number;
  /** A whole number. */
  readonly percent: number;
  /** Only where every question had points. */
  readonly points?: { readonly reached: number; readonly max: number };
  readonly verdicts: Readonly<Record<string, PracticeVerdict>>;
  /** The questions that were not answered correctly, in the exam's order. */
  readonly mistakes: readonly string[];
  /**
   * A run that has not ended yet is reported as 'student'.
   */
  readonly endedBy: 'student' | 'time';
}

/** Whether all that is right was given, and nothing else or twice. */
const isExactly = (given: readonly string[], right: readonly string[]): boolean =>
  given.length === right.length && right.every((each) => given.includes(each));

/** An answer is right or wrong as a whole. */
export function evaluatePracticeAnswer(question: UsableQuestion, answer: PracticeAnswer | undefined): PracticeVerdict {
  if (answer === undefined) return 'unanswered';
  switch (question.kind) {
    case 'single-choice':
      return answer === question.correctKey ? 'correct' : 'wrong';
    case 'multiple-choice': {
      // An answer of another question kind's shape is wrong, not unanswered.
      if (typeof answer === 'string' || isMatchingAnswer(answer)) return 'wrong';
      if (answer.length === 0) return 'unanswered';
      // Repeated keys are merged first, since isExactly compares lengths and would reject a right
      // key given twice.
      return isExactly([...new Set(answer)], question.correctKeys) ? 'correct' : 'wrong';
    }
    case 'matching': {
      if (!isMatchingAnswer(answer)) return 'wrong';
      if (answer.assignments.length === 0) return 'unanswered';
      // Joined into strings because `includes` would compare the pair objects by identity and find
      // none equal.
      const pairs = (matches: typeof answer.assignments) =>
        matches.map(({ sourceKey, targetKey }) => `${sourceKey} ${targetKey}`);
      return isExactly(pairs(answer.assignments), pairs(question.correctAssignments)) ? 'correct' : 'wrong';
    }
  }
}

export function scoreRun(record: PracticeRecord, run: PracticeRun): RunScore {
  const asked = run.order.map((id) => {
    const question = questionOf(record, id);
    return { id, points: question.points, verdict: evaluatePracticeAnswer(question, run.answers[id]) };
  });
  const count = (verdict: PracticeVerdict): number => asked.filter((each) => each.verdict === verdict).length;
  // Missing points add 0 here; hasPoints then decides whether the sum may be shown at all.
  const sum = (all: typeof asked): number => all.reduce((total, { points = 0 }) => total + points, 0);
  const correct = count('correct');
  const max = sum(asked);
  const hasPoints = max > 0 && asked.every(({ points }) => points !== undefined);
  // Holds the asked questions only, so the mistakes below can skip those a shorter mode left out:
  // without a verdict, a question is no mistake.
  const verdicts = Object.fromEntries(asked.map(({ id, verdict }) => [id, verdict]));
  return {
    total: asked.length,
    correct,
    wrong: count('wrong'),
    unanswered: count('unanswered'),
    percent: asked.length > 0 ? Math.round((correct / asked.length) * 100) : 0,
    ...(hasPoints && { points: { reached: sum(asked.filter(({ verdict }) => verdict === 'correct')), max } }),
    verdicts,
    mistakes: practiceQuestions(record)
      .map(({ id }) => id)
      .filter((id) => verdicts[id] !== undefined && verdicts[id] !== 'correct'),
    endedBy: run.ended?.by ?? 'student',
  };
}
