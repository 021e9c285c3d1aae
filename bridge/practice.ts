import type { ExamRecord } from './exams';
import type { RichContent, SingleChoiceView } from './player';
import { detailsAttemptOf, type ExamAttemptKey, type QuestionResult } from './review';

/** A part of a question that an answer can name; the key holds as long as the app runs. */
export interface KeyedContent {
  readonly key: string;
  readonly content: RichContent;
}

/** A question with options of which any number can be right. */
export interface MultipleChoiceView {
  readonly kind: 'multiple-choice';
  readonly prompt: RichContent;
  readonly options: readonly KeyedContent[];
}

export interface MatchingView {
  readonly kind: 'matching';
  readonly prompt: RichContent;
  /** What stands at the left, in the platform's order. */
  readonly sources: readonly KeyedContent[];
  /** What can be matched with it, sorted: its order must not give the answer away. */
  readonly targets: readonly { readonly key: string; readonly label: string }[];
}

export interface Match {
  readonly sourceKey: string;
  readonly targetKey: string;
}

interface Question {
  readonly id: string;
  /** Where the question stood in the exam. */
  readonly originalPosition: number;
}

interface Answerable extends Question {
  readonly title?: string;
  /** What the platform gave for it at most. */
  readonly points?: number;
}

export interface SingleChoicePractice extends Answerable {
  readonly kind: 'single-choice';
  readonly view: SingleChoiceView;
  readonly correctKey: string;
  /** What was answered in the exam, and how that was judged. */
  readonly original: { readonly result: QuestionResult; readonly answerKey?: string };
}

export interface MultipleChoicePractice extends Answerable {
  readonly kind: 'multiple-choice';
  readonly view: MultipleChoiceView;
  readonly correctKeys: readonly string[];
  readonly original: { readonly result: QuestionResult; readonly answerKeys: readonly string[] };
}

export interface MatchingPractice extends Answerable {
  readonly kind: 'matching';
  readonly view: MatchingView;
  readonly correctAssignments: readonly Match[];
  readonly original: { readonly result: QuestionResult; readonly assignments: readonly Match[] };
}

/** Why a question cannot be practised. */
export type LeftOutReason =
  /** Nobody can answer this kind of question here. */
  | 'type'
  /** The platform does not show beyond doubt what is right. */
  | 'no-solution'
  /** It cannot be shown as it was asked. */
  | 'content';

export interface LeftOutQuestion extends Question {
  readonly kind: 'unsupported';
  readonly reason: LeftOutReason;
}

export type UsableQuestion = SingleChoicePractice | MultipleChoicePractice | MatchingPractice;
export type PracticeQuestion = UsableQuestion | LeftOutQuestion;

/** A finished exam that can be answered again on this computer. */
export interface PracticeRecord {
  readonly id: string;
  readonly title: string;
  /** All questions of the exam in its order, also those that are left out. */
  readonly questions: readonly PracticeQuestion[];
  readonly originalDurationSeconds?: number;
}

export interface PracticeSummary {
  readonly questionCount: number;
  readonly usable: number;
  readonly unsupportedType: number;
  readonly noSolution: number;
  readonly unsafeContent: number;
  readonly originalDurationSeconds?: number;
}

export type PracticeInfo =
  /** This exam is not one to practise. */
  | { readonly kind: 'unavailable' }
  /** Something is still to be read from the platform; how much is known once the evaluation is. */
  | { readonly kind: 'prepare'; readonly questionCount?: number; readonly missing?: number }
  | { readonly kind: 'ready'; readonly summary: PracticeSummary }
  /** All is read, and no question can be practised. */
  | { readonly kind: 'none'; readonly summary: PracticeSummary };

/** How far a preparation has come: it reads the evaluation, then one answer after the other. */
export interface PracticeProgress {
  readonly phase: 'table' | 'questions';
  readonly done: number;
  readonly total: number;
}

export const isUsable = (question: PracticeQuestion): question is UsableQuestion => question.kind !== 'unsupported';

export function practiceSummaryOf({ questions, originalDurationSeconds }: PracticeRecord): PracticeSummary {
  const leftOut = (reason: LeftOutReason): number =>
    questions.filter((question) => !isUsable(question) && question.reason === reason).length;
  return {
    questionCount: questions.length,
    usable: questions.filter(isUsable).length,
    unsupportedType: leftOut('type'),
    noSolution: leftOut('no-solution'),
    unsafeContent: leftOut('content'),
    ...(originalDurationSeconds !== undefined && { originalDurationSeconds }),
  };
}

/** The attempt whose questions can be practised. A test that can still be taken has none: it would give its answers away. */
export function practiceAttemptOf(exam: ExamRecord): ExamAttemptKey | undefined {
  const isOver = exam.info && exam.info.player === undefined && exam.info.availability !== 'available';
  return isOver ? detailsAttemptOf(exam) : undefined;
}
