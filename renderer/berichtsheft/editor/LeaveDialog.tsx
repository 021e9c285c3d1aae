import { ConfirmDialog } from '../../kit/ConfirmDialog';
import { useTexts } from '../../kit/texts/texts';
import { weekLabel } from '../reportTexts';
import { openEntry, ownChangesIn } from '../state/bookState';
import { useBook, useReportBook } from '../state/useBook';

/** Asks before changes to the open week are lost. */
export function LeaveDialog() {
  const t = useTexts();
  const book = useReportBook();
  const isAsking = useBook(({ leaving }) => leaving !== null);
  const count = useBook(ownChangesIn);
  const entry = useBook(openEntry);
  return (
    <ConfirmDialog
      open={isAsking}
      icon="alert"
      tone="danger"
      title={t('common.discardTitle')}
      confirmLabel={t('common.discard')}
      onConfirm={() => book.answerLeaving(true)}
      onCancel={() => book.answerLeaving(false)}
    >
      {t('berichtsheft.discardText', { count, week: weekLabel(entry, t) })}
    </ConfirmDialog>
  );
}
