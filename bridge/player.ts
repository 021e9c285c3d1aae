import type { InlineImage } from './images';

/** A text with what is drawn in it: markup of the few kinds that the window's rich text knows. */
export interface RichContent {
  readonly html: string;
  /** The pictures that the text's numbered markers stand for; only where it has any. */
  readonly images?: readonly InlineImage[];
}

export interface SingleChoiceView {
  readonly kind: 'single-choice';
  readonly prompt: RichContent;
  /** In the platform's order. A key stays the same for an option of an attempt as long as the app runs. */
  readonly options: readonly { readonly key: string; readonly content: RichContent }[];
}

/** A question that can be answered in a window of the platform only. */
export interface UnsupportedView {
  readonly kind: 'unsupported';
  /** The platform's own name for this kind of question. */
  readonly detectedType?: string;
}

export interface ExamQuestion {
  /** Names this showing of the question; a step that names an older one is refused. */
  readonly token: string;
  readonly title?: string;
  readonly view: SingleChoiceView | UnsupportedView;
  /** The platform has an answer to it. */
  readonly answered: boolean;
  /** The option that the platform shows as chosen. */
  readonly selectedKey?: string;
  /** The platform holds a change that is not saved yet. */
  readonly changePending: boolean;
}

export interface QuestionPlace {
  readonly position: number;
  readonly status: 'answered' | 'unanswered';
  /** The question on screen. */
  readonly active: boolean;
  /** The platform lets one go there. */
  readonly navigable: boolean;
}

/** What the trainee is told with a question about the step before it. */
export type QuestionNotice =
  /** The platform did not take the answer, or did not finish. */
  | 'save-rejected'
  | 'finish-cancelled'
  /** The connection broke off; the platform has the answer. */
  | 'recovered-saved'
  /** The connection broke off; the platform does not have the answer. */
  | 'recovered-not-saved'
  /** Handing in broke off; the attempt still runs. */
  | 'finish-interrupted';

/** Why the attempt goes on in a window of the platform, or not at all. */
export type FallbackReason =
  /** Nobody can say whether the platform took the last step. */
  | 'uncertain'
  | 'attempt-ended'
  | 'unsupported-page'
  | 'unsupported-finish'
  | 'time-expired'
  /** The trainee chose to. */
  | 'continued-in-ecampus';

interface Attempt {
  readonly attemptId: string;
  /** The sign-in that the attempt belongs to. */
  readonly generation: number;
  /** Empty where the platform shows none. */
  readonly testTitle: string;
}

/**
 * When so little is left, the answer on screen is saved where it is, since no other step may follow. A move to the
 * question on screen carries it then; at any other time that sends nothing.
 */
export const lastMomentsMs = 15_000;

export interface ExamTimeLeft {
  readonly remainingMs: number;
  /**
   * Until the test closes at a minute that its info page names. Nobody here can tell that to the second, so that it
   * warns, and never ends anything.
   */
  readonly isRough?: true;
}

/** What was left when the state was made; a test without a limit has none. */
interface Timed {
  readonly timing?: ExamTimeLeft;
}

export interface QuestionState extends Attempt, Timed {
  readonly kind: 'question';
  readonly position: number;
  readonly total: number;
  /** The list of questions, where the platform shows it. */
  readonly navigation?: readonly QuestionPlace[];
  readonly question: ExamQuestion;
  readonly canPrevious: boolean;
  readonly canNext: boolean;
  readonly canFinish: boolean;
  /** The test is open past its end and may close at any moment: each choice is saved where it is. */
  readonly endMoved?: true;
  readonly notice?: QuestionNotice;
}

/** The platform asks whether the test is really to be handed in. */
export interface FinishConfirmState extends Attempt, Timed {
  readonly kind: 'finish-confirm';
  /** The platform's own words. */
  readonly ecampusNotice?: string;
}

export interface FinishedState extends Attempt {
  readonly kind: 'finished';
}

export interface FallbackState extends Attempt {
  readonly kind: 'fallback';
  readonly reason: FallbackReason;
}

/** Where an attempt at an exam stands. */
export type ExamPlayerState = QuestionState | FinishConfirmState | FinishedState | FallbackState;

export type ExamLaunchResult =
  /** The platform offers a new attempt; nothing has begun. */
  | { readonly kind: 'ready-to-start'; readonly launchToken: string; readonly testTitle: string }
  | { readonly kind: 'player'; readonly state: ExamPlayerState }
  /** The platform offers neither a start nor a way on, and may say why. */
  | { readonly kind: 'unavailable'; readonly message?: string }
  | { readonly kind: 'unsupported' };

/** Where to go from the question on screen. */
export type NavigationTarget =
  { readonly kind: 'previous' } | { readonly kind: 'next' } | { readonly kind: 'position'; readonly position: number };

/** The choice on screen; null where nothing is chosen. */
export interface SingleChoiceAnswer {
  readonly kind: 'single-choice';
  readonly optionKey: string | null;
}

/** What a step sends along; null for a question that is not answered here. */
export type LiveAnswer = SingleChoiceAnswer | null;
