/*
 * Shows a spinner beside a sentence with the site's name, in a status role that screen readers
 * announce politely.
 */
import { Spinner } from '../kit/Spinner';
import { useTexts } from '../kit/texts/texts';
import styles from './SiteLoading.module.css';

export const SiteLoading = ({ name }: { readonly name: string }) => {
  const t = useTexts();
  return (
    <p role="status" className={styles.loading}>
      <Spinner />
      {t('embedded.loading', { name })}
    </p>
  );
};
