import type { ExamRecord } from '../../../bridge/exams';
import { Chip } from '../../kit/Chip';
import { useTexts } from '../../kit/texts/texts';

interface ExamChipsProps {
  readonly exam: ExamRecord;
  readonly isNew: boolean;
}

/** What marks an exam wherever it is listed. */
export function ExamChips({ exam, isNew }: ExamChipsProps) {
  const t = useTexts();
  return (
    <>
      {isNew && <Chip>{t('common.new')}</Chip>}
      {exam.error !== undefined && (
        <Chip tone="warning" title={t('exams.unreadableHint')}>
          {t('exams.unreadable')}
        </Chip>
      )}
    </>
  );
}
