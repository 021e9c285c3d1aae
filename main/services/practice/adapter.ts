import type { LeftOutReason } from '../../../bridge/practice';
import type { RichContent } from '../../../bridge/player';
import type { EvaluationRow, QuestionSolution } from '../../../bridge/review';
import type { PlayerOption, PlayerQuestion } from '../../ecampus/exams/player/questionAdapters';
import { askable } from './content';

/** Parts of a question have local ids here: "0", "1", … for options, "s0", … for sources, "t0", … for targets. */
export interface LocalMatch {
  readonly source: string;
  readonly target: string;
}

export interface MultipleChoiceQuestion {
  readonly prompt: RichContent;
  readonly options: readonly PlayerOption[];
}

export interface MatchingQuestion {
  readonly prompt: RichContent;
  readonly sources: readonly PlayerOption[];
  readonly targets: readonly { readonly id: string; readonly label: string }[];
}

/** A question with what is right and what was answered in the exam, or why it cannot be practised. */
export type AdaptedQuestion =
  | { readonly kind: 'excluded'; readonly excluded: LeftOutReason }
  | {
      readonly kind: 'single-choice';
      readonly question: PlayerQuestion;
      readonly correct: string;
      readonly originalAnswer?: string;
    }
  | {
      readonly kind: 'multiple-choice';
      readonly question: MultipleChoiceQuestion;
      readonly correct: readonly string[];
      readonly originalAnswers: readonly string[];
    }
  | {
      readonly kind: 'matching';
      readonly question: MatchingQuestion;
      readonly correct: readonly LocalMatch[];
      readonly originalAnswers: readonly LocalMatch[];
    };

export const excluded = (reason: LeftOutReason): AdaptedQuestion => ({ kind: 'excluded', excluded: reason });

/** Makes questions to practise of one kind of answer pages. Where the page leaves any doubt, it makes none. */
export interface PracticeAdapter {
  readonly type: QuestionSolution['type'];
  fromEvaluation(solution: QuestionSolution, row: EvaluationRow): AdaptedQuestion;
}

/** Whether all is there that the question shows. `parts` says what images stand in its answers. */
export const promptIsWhole = (
  { questionHtml, questionImages, hasImages, isWhole }: QuestionSolution,
  parts: readonly (readonly unknown[] | undefined)[],
): boolean =>
  // It may lack the plan that the question needs.
  isWhole === true &&
  askable(questionHtml, questionImages) &&
  (!hasImages || [questionImages, ...parts].some((images) => images !== undefined && images.length > 0));

/** All points there were to get. Where there were none, the platform calls every answer right. */
export const hasFullPoints = ({ maxPoints, reachedPoints }: EvaluationRow): boolean =>
  maxPoints > 0 && reachedPoints >= maxPoints;
