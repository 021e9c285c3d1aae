import { resultOf, type EvaluationRow } from '../../../bridge/review';
import { Said } from '../../kit/Said';
import { useTexts } from '../../kit/texts/texts';
import { pointsFigure } from '../model/examTexts';
import { resultLooks } from './evaluation';
import styles from './ExamReview.module.css';

interface ReviewRowProps {
  readonly row: EvaluationRow;
  readonly current: boolean;
  readonly onSelect: () => void;
}

/** One question in the list, with what it brought. */
export function ReviewRow({ row, current, onSelect }: ReviewRowProps) {
  const t = useTexts();
  const { position, title, reachedPoints, maxPoints } = row;
  const { label, tint } = resultLooks[resultOf(row)];
  return (
    <button type="button" className={styles.row} aria-current={current || undefined} onClick={onSelect}>
      <span className={styles.chip} data-tint={tint} aria-hidden>
        {position}
      </span>
      <span className={styles.title} title={title}>
        <Said>{t('review.questionPrefix', { position })} </Said>
        {title}
      </span>
      <span className={styles.points}>
        {`${pointsFigure(reachedPoints)}/${pointsFigure(maxPoints)}`}
        <Said> {t('review.pointsSuffix', { result: t(label) })}</Said>
      </span>
    </button>
  );
}
