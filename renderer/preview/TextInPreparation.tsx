import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import styles from './Preview.module.css';

/** Stands in a long text's place until it is drawn. */
export function TextInPreparation() {
  const t = useTexts();
  return (
    <p className={styles.busy} role="status" aria-busy>
      <Spinner />
      {t('preview.markdownReading')}
    </p>
  );
}
