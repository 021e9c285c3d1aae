/*
 * Turns a situation of unsaved work into the buttons of its dialog, each with the choice it
 * answers and the key of its text. The checks run in a fixed order: waiting leaves only the way
 * back, a running save shows the other buttons disabled, and only then does it matter what can be
 * saved.
 */
import type { TextKey } from '../../texts';
import type { UnsavedWorkChoice, UnsavedWorkSituation } from './unsavedWork';

interface DialogButton {
  readonly choice: UnsavedWorkChoice;
  readonly text: TextKey;
  readonly disabled?: boolean;
  readonly busy?: boolean;
}

interface DialogButtons {
  readonly back: DialogButton;
  /** Goes on and loses the work. */
  readonly discard?: DialogButton;
  /** Goes on, or leads there, and loses nothing. */
  readonly proceed?: DialogButton;
}

/** What the person may choose in a situation. */
export function dialogButtons({
  action,
  items,
  waiting,
  saving,
  canSave,
  expired,
}: UnsavedWorkSituation): DialogButtons {
  const back: DialogButton = { choice: 'cancel', text: 'unsaved.back' };
  const discard: DialogButton = { choice: 'discard', text: `unsaved.discard.${action}` };
  const save: DialogButton = { choice: 'save', text: `unsaved.save.${action}` };
  if (waiting) return { back };
  if (saving) {
    return { back, discard: { ...discard, disabled: true }, proceed: { ...save, disabled: true, busy: true } };
  }
  if (canSave) return { back, discard, proceed: save };
  // Saving is not possible here, but with an expired sign-in one unsaved item that could be saved
  // is enough to offer the sign-in instead.
  const savedAfterSignIn = expired && items.some((item) => item.state === 'unsaved' && item.canSave);
  return savedAfterSignIn
    ? { back, discard, proceed: { choice: 'signIn', text: 'unsaved.signIn' } }
    : { back, discard };
}
