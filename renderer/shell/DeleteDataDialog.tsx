/*
 * Puts the question before a deletion by handing its props on to a `ConfirmDialog`; it deletes
 * nothing itself, that is up to `onConfirm`.
 */
import { ConfirmDialog } from '../kit/ConfirmDialog';
import { useTexts } from '../kit/texts/texts';

/**
 * Each entry completes a text key, as `exams` gives `deleteData.exams`, and serves as the React
 * key, so it must be unique.
 */
const deleted = ['signIn', 'schedule', 'exams', 'displayNames', 'trainer', 'memory'] as const;

interface DeleteDataDialogProps {
  readonly open: boolean;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/** Says what goes and what stays before the local data are deleted. */
export function DeleteDataDialog(props: DeleteDataDialogProps) {
  const t = useTexts();
  return (
    <ConfirmDialog
      {...props}
      tone="danger"
      icon="trash"
      title={t('deleteData.title')}
      confirmLabel={t('deleteData.confirm')}
    >
      <p>{t('deleteData.intro')}</p>
      <ul>
        {deleted.map((part) => (
          <li key={part}>{t(`deleteData.${part}`)}</li>
        ))}
      </ul>
      <p>{t('deleteData.kept')}</p>
      <p>{t('deleteData.notifications')}</p>
      <p>
        <strong>{t('deleteData.irreversible')}</strong>
      </p>
    </ConfirmDialog>
  );
}
