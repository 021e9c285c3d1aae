/*
 * Words the two questions that a practice run asks before a step that can't be taken back: scoring
 * it and leaving it. Both hand open, onConfirm and onCancel on to ConfirmDialog and keep no state,
 * so the owner has to close them by changing open.
 */
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { useTexts } from '../../kit/texts/texts';

interface DialogProps {
  readonly open: boolean;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

interface FinishDialogProps extends DialogProps {
  readonly answered: number;
  readonly total: number;
}

/** Asks before a run is scored. */
export function FinishPracticeDialog({ answered, total, ...dialog }: FinishDialogProps) {
  const t = useTexts();
  // With 12 of 20 answered, 8 are left and named in the text. At 0 the dialog says that all are
  // answered.
  const left = total - answered;
  return (
    <ConfirmDialog
      {...dialog}
      icon="flag"
      title={t('practice.finish.title')}
      confirmLabel={t('practice.finish.confirm')}
      cancelLabel={t('practice.finish.cancel')}
    >
      <p>
        {left === 0
          ? t('practice.finish.allAnswered', { total })
          : t('practice.finish.unanswered', { count: left, total })}
      </p>
      <p>{t('practice.finish.local')}</p>
    </ConfirmDialog>
  );
}

/** Asks before the answers of a run are lost. */
export function LeavePracticeDialog(dialog: DialogProps) {
  const t = useTexts();
  return (
    <ConfirmDialog
      {...dialog}
      tone="danger"
      icon="alert"
      title={t('practice.leave.title')}
      confirmLabel={t('practice.leave.confirm')}
      cancelLabel={t('practice.leave.cancel')}
    >
      <p>{t('practice.leave.text')}</p>
      <p>{t('practice.leave.local')}</p>
    </ConfirmDialog>
  );
}
