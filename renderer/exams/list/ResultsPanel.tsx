import type { ExamRecord } from '../../../bridge/exams';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { ResultHead, ResultRow } from './ResultRow';
import styles from './ResultsPanel.module.css';
import { ResultSpotlight } from './ResultSpotlight';

interface ResultsPanelProps {
  /** The latest first. */
  readonly exams: readonly ExamRecord[];
  readonly now: number;
  readonly isNew: (exam: ExamRecord) => boolean;
  readonly onShow: (exam: ExamRecord) => void;
}

/** What came out, the latest result large beside the list. */
export function ResultsPanel({ exams, now, isNew, onShow }: ResultsPanelProps) {
  const t = useTexts();
  if (exams.length === 0) return <StateMessage icon="flag" text={t('exams.emptyDone')} />;
  const latest = exams.find(({ result }) => result?.percent !== undefined);
  return (
    <div className={styles.results}>
      <div className={styles.list}>
        <ResultHead />
        <div className={styles.rows}>
          {exams.map((exam) => (
            <ResultRow key={exam.refId} exam={exam} now={now} isNew={isNew(exam)} onShow={() => onShow(exam)} />
          ))}
        </div>
      </div>
      {latest && <ResultSpotlight exam={latest} now={now} onShow={() => onShow(latest)} />}
    </div>
  );
}
