/*
 * Draws a fixed outline of a caption, two tiles and four rows while a level loads. The shapes are
 * hidden from screen readers, which get the label of the surrounding busy status instead.
 */
import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';
import styles from './KmSkeletons.module.css';

/** Holds the place of a level that is on its way. */
export function KmSkeletons() {
  const t = useTexts();
  return (
    <div className={styles.level} role="status" aria-busy aria-label={t('courses.folderLoading')}>
      <div className={styles.caption} aria-hidden>
        <span className="skeleton is-line" />
      </div>
      <div className={styles.tiles} aria-hidden>
        {[1, 2].map((at) => (
          <div key={at} className={styles.tile}>
            <SkeletonRow />
          </div>
        ))}
      </div>
      <div aria-hidden>
        {[1, 2, 3, 4].map((at) => (
          <SkeletonRow key={at} />
        ))}
      </div>
    </div>
  );
}
