import { countingAttempt, type ExamRecord } from './exams';
import type { InlineImage } from './images';

/** One attempt at an exam, by the platform's numbers. */
export interface ExamAttemptKey {
  readonly refId: string;
  readonly activeId: string;
  /** Counted from 0. */
  readonly pass: number;
}

/** The attempt as one text: "4711:99:0". */
export const attemptKey = ({ refId, activeId, pass }: ExamAttemptKey): string => `${refId}:${activeId}:${pass}`;

/** The attempt whose evaluation the platform shows. */
export function detailsAttemptOf(exam: ExamRecord): ExamAttemptKey | undefined {
  if (!['passed', 'failed', 'closed'].includes(exam.status)) return undefined;
  const { detailsUrl, activeId, pass } = countingAttempt(exam) ?? {};
  if (detailsUrl === undefined || activeId === undefined || pass === undefined) return undefined;
  return { refId: exam.refId, activeId, pass };
}

export interface EvaluationRow {
  readonly position: number;
  readonly questionId: string;
  readonly title: string;
  readonly maxPoints: number;
  readonly reachedPoints: number;
  readonly percent: number;
  /** The platform shows what was answered. */
  readonly hasSolution: boolean;
  /** It no longer does: what is kept on this computer is all there is. */
  readonly onlyKept?: boolean;
}

export type QuestionResult = 'full' | 'partial' | 'none';

/** A question for which there were no points to get has all of them. */
export function resultOf({
  reachedPoints,
  maxPoints,
}: Pick<EvaluationRow, 'reachedPoints' | 'maxPoints'>): QuestionResult {
  if (reachedPoints >= maxPoints) return 'full';
  return reachedPoints > 0 ? 'partial' : 'none';
}

/** What each question of an attempt brought. */
export interface ExamEvaluation extends ExamAttemptKey {
  /** When the attempt ended, as the platform writes it and, where readable, as an ISO text. */
  readonly finishedLabel?: string;
  readonly finishedAt?: string;
  readonly rows: readonly EvaluationRow[];
}

/** What the platform says of an answer. */
export type Verdict = 'correct' | 'wrong' | 'partial';

export interface SolutionOption {
  readonly html: string;
  readonly images?: readonly InlineImage[];
  readonly selected: boolean;
  readonly verdict?: Verdict;
}

export interface MatchingPair {
  readonly definitionHtml: string;
  readonly definitionImages?: readonly InlineImage[];
  readonly termHtml: string;
  readonly termImages?: readonly InlineImage[];
  readonly verdict?: Verdict;
}

export interface ClozeGap {
  readonly value: string;
  readonly verdict?: Verdict;
}

interface SolutionFacts {
  readonly questionId: string;
  readonly title: string;
  readonly maxPoints?: number;
  readonly reachedPoints?: number;
  /** Every text of a solution is markup of the few kinds that the window's rich text knows. */
  readonly questionHtml: string;
  readonly questionImages?: readonly InlineImage[];
  /** The platform's page showed a picture, also where the window cannot. */
  readonly hasImages: boolean;
  /**
   * The question's text holds all that stands on the question's page. It lacks what else is there where the platform shows
   * the answer alone, or lays the page out in columns. Answers that an earlier version kept do not say.
   */
  readonly isWhole?: boolean;
}

export type SolutionAnswer =
  | {
      readonly type: 'single_choice';
      readonly options: readonly SolutionOption[];
      /** Which option is right, where the platform shows that beyond doubt. */
      readonly bestSolution?: readonly boolean[];
      /** The platform shows a best solution, beyond doubt or not. Answers that an earlier version kept do not say. */
      readonly showsBest?: boolean;
    }
  | {
      readonly type: 'multiple_choice';
      readonly options: readonly SolutionOption[];
      /** Each verdict belongs to its option beyond doubt; answers that an earlier version kept do not say. */
      readonly exactRows?: boolean;
    }
  | {
      readonly type: 'matching';
      readonly pairs: readonly MatchingPair[];
      /** Each verdict belongs to its pair beyond doubt; answers that an earlier version kept do not say. */
      readonly exactRows?: boolean;
      /**
       * The pairs of the best solution, where the platform shows one. It takes the first that fits: of terms that may be
       * swapped, one can stand there twice. Answers that an earlier version kept do not have them.
       */
      readonly bestPairs?: readonly MatchingPair[];
    }
  | {
      readonly type: 'cloze';
      readonly textHtml: string;
      readonly textImages?: readonly InlineImage[];
      readonly gaps: readonly ClozeGap[];
    }
  | {
      readonly type: 'other';
      /** The platform's own name for this kind of question. */
      readonly typeName: string;
      readonly answerHtml: string;
      readonly answerImages?: readonly InlineImage[];
    };

/** One question with what was answered, and how the platform judged it. */
export type QuestionSolution = SolutionFacts & SolutionAnswer;

/** A trainer has corrected since then what is right: the answer was judged in another way. */
export const isOutdated = ({ reachedPoints }: QuestionSolution, row: EvaluationRow): boolean =>
  reachedPoints !== undefined && reachedPoints !== row.reachedPoints;

/** An evaluation with the answers that are kept on this computer, by question. */
export interface KnownExamDetails {
  readonly evaluation: ExamEvaluation;
  readonly solutions: Readonly<Record<string, QuestionSolution>>;
  /** Questions whose answer the platform offers, but does not show so that it could be read. */
  readonly unreadable?: readonly string[];
}
