import { useTexts } from '../../kit/texts/texts';
import '../../kit/SkeletonRow.css';
import styles from './EditorSkeleton.module.css';

/** Holds the place of four days while the week is read. */
export function EditorSkeleton() {
  const t = useTexts();
  return (
    <div role="group" className={styles.days} aria-busy aria-label={t('berichtsheft.reportLoading')}>
      {Array.from({ length: 4 }, (_, day) => (
        <div key={day} className={styles.day}>
          <span className="skeleton is-line is-short" />
          {Array.from({ length: 4 }, (__, line) => (
            <span key={line} className={`skeleton ${styles.line ?? ''}`} />
          ))}
        </div>
      ))}
    </div>
  );
}
