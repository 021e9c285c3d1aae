import { ConfirmDialog } from '../kit/ConfirmDialog';
import { useTexts } from '../kit/texts/texts';

interface StudyConflictDialogProps {
  readonly open: boolean;
  readonly onSettle: (mode: 'replace' | 'keep' | null) => void;
}

/** Asks before a study draft takes the place of a question that was written but not sent. */
export function StudyConflictDialog({ open, onSettle }: StudyConflictDialogProps) {
  const t = useTexts();
  return (
    <ConfirmDialog
      open={open}
      icon="chat"
      tone="danger"
      title={t('chatgpt.study.conflictTitle')}
      confirmLabel={t('chatgpt.study.replace')}
      alternative={{ label: t('chatgpt.study.keep'), onSelect: () => onSettle('keep') }}
      onConfirm={() => onSettle('replace')}
      onCancel={() => onSettle(null)}
    >
      <p>{t('chatgpt.study.conflictText')}</p>
      <p>{t('chatgpt.study.conflictFiles')}</p>
    </ConfirmDialog>
  );
}
