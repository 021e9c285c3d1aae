import type { ExamRecord } from '../../../bridge/exams';
import { percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { liveStatus } from '../../workspace/examTimes';
import { dateText, nameOf, pointsText, statusLabel } from '../model/examTexts';
import { ExamChips } from './ExamChips';
import styles from './ResultRow.module.css';

const marks = { passed: 'good', failed: 'bad' } as const;

/** The heads of the results; each row says them again for those who do not see them. */
export function ResultHead() {
  const t = useTexts();
  return (
    <div className={styles.head} aria-hidden>
      <span>{t('exams.exam')}</span>
      <span>{t('exams.date')}</span>
      <span>{t('exams.resultColumn')}</span>
      <span>{t('exams.statusColumn')}</span>
    </div>
  );
}

interface ResultRowProps {
  readonly exam: ExamRecord;
  readonly now: number;
  readonly isNew: boolean;
  readonly onShow: () => void;
}

export function ResultRow({ exam, now, isNew, onShow }: ResultRowProps) {
  const t = useTexts();
  const live = liveStatus(exam, now);
  const percent = exam.result?.percent;
  const result = [pointsText(exam.result, t), percent === undefined ? undefined : percentText(percent)];
  return (
    <button type="button" className={styles.row} data-status={live} onClick={onShow}>
      <span className={styles.name}>
        <strong>{nameOf(exam)}</strong>
        <ExamChips exam={exam} isNew={isNew} />
      </span>
      <span>
        <small>{t('exams.date')} </small>
        {dateText(exam, 'short') ?? '–'}
      </span>
      <span>
        <small>{t('exams.resultColumn')} </small>
        {result.filter((part) => part !== undefined).join(' · ') || t('exams.noResult')}
      </span>
      <span>
        <small>{t('exams.statusColumn')} </small>
        <span className={styles.status} data-mark={live === 'passed' || live === 'failed' ? marks[live] : undefined}>
          {statusLabel(exam, live, t)}
        </span>
      </span>
    </button>
  );
}
