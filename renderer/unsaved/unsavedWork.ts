import type { LeaveAction } from '../../bridge';

/** What can hold unsaved work, in the order in which it is listed. */
export const unsavedWorkKinds = [
  'exam',
  'berichtsheft',
  'feedback',
  'mail',
  'mailSettings',
  'chatgpt',
  'practice',
] as const;
export type UnsavedWorkKind = (typeof unsavedWorkKinds)[number];

export interface UnsavedWorkStatus {
  readonly state: 'clean' | 'unsaved' | 'saving';
  /** The screen saves by itself. */
  readonly autosave: boolean;
  /** Saving can succeed now. */
  readonly canSave: boolean;
  /** The exam, the week or the mail's subject. */
  readonly label?: string | undefined;
  readonly changes?: number | undefined;
  /** Why class feedback is not saved yet. */
  readonly reason?: 'needsStars' | 'failed' | undefined;
}

/** A screen that may hold unsaved work. */
export interface UnsavedWorkSource {
  readonly kind: UnsavedWorkKind;
  status(): UnsavedWorkStatus;
  /** Answers whether everything was saved. */
  save(): Promise<boolean>;
}

export interface UnsavedWorkItem extends UnsavedWorkStatus {
  readonly kind: UnsavedWorkKind;
}

/** What would lose unsaved work. */
export type LosingAction = 'sign-out' | 'delete' | LeaveAction;

/** What the person is told when asked. */
export interface UnsavedWorkSituation {
  readonly action: LosingAction;
  readonly items: readonly UnsavedWorkItem[];
  /** A screen still saves by itself; there is nothing to decide until it is done. */
  readonly waiting: boolean;
  /** Everything is being saved because the person said so. */
  readonly saving: boolean;
  readonly canSave: boolean;
  readonly expired: boolean;
  readonly saveFailed: boolean;
}

export type UnsavedWorkChoice = 'cancel' | 'discard' | 'save' | 'signIn';
