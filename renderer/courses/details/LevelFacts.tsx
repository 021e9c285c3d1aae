import { useTexts } from '../../kit/texts/texts';
import styles from './KmDetailPanel.module.css';

export interface LevelSummary {
  readonly name: string;
  /** How many items it holds; null until that is known. */
  readonly objects: number | null;
  /** New files on the level and below. */
  readonly newTotal: number;
}

/** What is known of the open level. */
export function LevelFacts({ name, objects, newTotal }: LevelSummary) {
  const t = useTexts();
  return (
    <dl className={styles.facts}>
      <dt>{t('courses.detailsLevel')}</dt>
      <dd title={name}>{name}</dd>
      {objects !== null && (
        <>
          <dt>{t('courses.detailsCount')}</dt>
          <dd>{t('courses.km.levelObjects', { count: objects })}</dd>
          <dt>{t('common.new')}</dt>
          <dd className={styles.whole}>{t('courses.km.levelNew', { count: newTotal })}</dd>
        </>
      )}
    </dl>
  );
}
