/*
 * Confirms handing in the open week, for a first submission and for a repeat after an unconfirmed
 * one. The parent owns whether it is open; the dialog publishes the draft in question to the book
 * state and starts the submission on confirmation.
 */
import { useEffect } from 'react';
import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { useTexts } from '../../kit/texts/texts';
import { periodText, weekLabel } from '../reportTexts';
import { edited, factsOf, openEntry } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './SubmitDialog.module.css';

interface SubmitDialogProps {
  readonly open: boolean;
  /** An earlier submission may have arrived. */
  readonly again?: boolean;
  readonly onClose: () => void;
}

/** Asks before the week is handed in, after which nobody can change it. */
export function SubmitDialog({ open, again = false, onClose }: SubmitDialogProps) {
  const t = useTexts();
  const book = useReportBook();
  const entry = useBook(openEntry);
  const count = useWeek((content) => factsOf(content).unsaved, 0);
  // Reads the draft once on opening, through get rather than a subscription, so edits don't run
  // the effect again. The cleanup resets asking to null on closing and also on unmounting, so no
  // draft stays marked after the dialog is gone.
  useEffect(() => {
    if (!open) return undefined;
    book.state.update({ asking: edited(book.state.get().week)?.draft ?? null });
    return () => book.state.update({ asking: null });
  }, [book, open]);
  return (
    <ConfirmDialog
      open={open}
      icon={again ? 'alert' : 'send'}
      title={t('berichtsheft.submitTitle', { week: weekLabel(entry, t) })}
      confirmLabel={t(again ? 'berichtsheft.progress.resubmit' : 'berichtsheft.submit')}
      onConfirm={() => {
        // Not awaited: the dialog closes at once, whatever the submission comes to.
        void book.submit();
        onClose();
      }}
      onCancel={onClose}
    >
      <div className={styles.words}>
        <p>
          {again
            ? t('berichtsheft.submitRetryWarning')
            : entry
              ? t('berichtsheft.submitText', { period: periodText(entry) })
              : t('berichtsheft.submitTextThisWeek')}
        </p>
        {count > 0 && <p>{t('berichtsheft.submitSavesFirst', { count })}</p>}
        <p>{t('berichtsheft.submitFinal')}</p>
      </div>
    </ConfirmDialog>
  );
}
