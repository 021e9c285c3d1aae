import type { ExamRecord } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { liveStatus } from '../../workspace/examTimes';
import { nameOf, pointsText, statusLabel } from '../model/examTexts';
import styles from './ResultSpotlight.module.css';

interface ResultSpotlightProps {
  readonly exam: ExamRecord;
  readonly now: number;
  readonly onShow: () => void;
}

/** The latest result, large. */
export function ResultSpotlight({ exam, now, onShow }: ResultSpotlightProps) {
  const t = useTexts();
  const percent = exam.result?.percent;
  return (
    <aside className={styles.spotlight} aria-label={t('exams.redesign.latestResult')}>
      <p>{t('exams.redesign.latestResult')}</p>
      <p className={styles.percent}>{percent === undefined ? t('exams.noResult') : percentText(percent)}</p>
      <h2>{statusLabel(exam, liveStatus(exam, now), t)}</h2>
      <p>{nameOf(exam)}</p>
      <p>{pointsText(exam.result, t)}</p>
      <ActionButton type="button" onClick={onShow}>
        {t('exams.redesign.viewResult')}
      </ActionButton>
    </aside>
  );
}
