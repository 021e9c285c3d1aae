/*
 * Draws three questions that stand between the trainee and a step: asking for the end of the test,
 * handing it in, and leaving an unsaved answer. Each is a stateless wrapper round ConfirmDialog,
 * so the owner decides when it opens and acts on the two callbacks. The two finish dialogs also
 * need their part of the player's state, and stay closed without it even when told to open.
 */
import type { FinishConfirmState, QuestionState } from '../../../bridge/player';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { useTexts } from '../../kit/texts/texts';
import { answeredCount } from './QuestionNavigator';

interface DialogProps {
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

interface FinishDialogProps extends DialogProps {
  readonly open: boolean;
  /**
   * Undefined while no question is on screen, which keeps the dialog closed whatever `open` says.
   */
  readonly state: QuestionState | undefined;
  readonly dirty: boolean;
  /**
   * Blocks confirming only; cancelling stays possible.
   */
  readonly locked: boolean;
}

/** Asks before the platform is asked to end the test, which may hand it in at once. */
export function FinishDialog({ open, state, dirty, locked, onConfirm, onCancel }: FinishDialogProps) {
  const t = useTexts();
  // The defaults merely satisfy the text parameters while there is no state, when the dialog is
  // closed anyway.
  const { navigation, position = 0, total = 0 } = state ?? {};
  // With 10 places listed and 7 answered this is 3. Without a list it is 0, which would read as
  // all answered, so the paragraph below is left out unless `navigation` exists.
  const left = state && navigation ? navigation.length - answeredCount(state) : 0;
  return (
    <ConfirmDialog
      open={open && state !== undefined}
      icon="flag"
      title={t('examPlayer.finish.title')}
      confirmLabel={t('examPlayer.finish.confirm')}
      confirmDisabled={locked}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      {navigation && (
        <p>
          {left === 0
            ? t('examPlayer.finish.allAnswered', { total })
            : t('examPlayer.finish.unanswered', { count: left, total })}
        </p>
      )}
      {dirty && <p>{t('examPlayer.finish.savesFirst', { position })}</p>}
      <p>{t('examPlayer.finish.next')}</p>
    </ConfirmDialog>
  );
}

interface FinalConfirmationProps extends DialogProps {
  readonly open: boolean;
  readonly state: FinishConfirmState | undefined;
}

/** So long after the dialog came, a press was meant for the one before. */
const guardMs = 600;

/** The platform's own question whether the test is to be handed in. */
export function FinalConfirmation({ open, state, onConfirm, onCancel }: FinalConfirmationProps) {
  const t = useTexts();
  // The platform's notice is optional, and its lead-in appears only together with it.
  return (
    <ConfirmDialog
      open={open && state !== undefined}
      tone="danger"
      icon="send"
      title={t('examPlayer.finalConfirm.title')}
      confirmLabel={t('examPlayer.finalConfirm.confirm')}
      cancelLabel={t('examPlayer.finalConfirm.cancel')}
      guardMs={guardMs}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      {state?.ecampusNotice !== undefined && (
        <p>
          <strong>{t('examPlayer.finalConfirm.ecampusSays')}</strong> {state.ecampusNotice}
        </p>
      )}
      <p>{t('examPlayer.finalConfirm.text')}</p>
    </ConfirmDialog>
  );
}

/** Asks before an answer is left behind that the platform does not have. */
export function LeaveDialog({ open, onConfirm, onCancel }: DialogProps & { readonly open: boolean }) {
  const t = useTexts();
  return (
    <ConfirmDialog
      open={open}
      tone="danger"
      icon="alert"
      title={t('examPlayer.leave.title')}
      confirmLabel={t('examPlayer.leave.confirm')}
      cancelLabel={t('examPlayer.leave.cancel')}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      <p>{t('examPlayer.leave.text')}</p>
      <p>{t('examPlayer.leave.timeRuns')}</p>
    </ConfirmDialog>
  );
}
