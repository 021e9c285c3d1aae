/*
 * Tells how many items are left, and offers a reset when there are none. The text is a status, so
 * screen readers announce it when it changes.
 */
import { ActionButton } from '../../kit/ActionButton';
import { useTexts } from '../../kit/texts/texts';
import styles from './Hits.module.css';

interface HitsProps {
  readonly count: number;
  /** What was searched, by name. */
  readonly scope: string;
  readonly query: string;
  readonly onReset: () => void;
}

/** Says how much a search or a filter has left. */
export function Hits({ count, scope, query, onReset }: HitsProps) {
  const t = useTexts();
  // A blank query with nothing left means that the filter for new items has emptied the list, so
  // no search text is quoted.
  const none = query.trim() === '' ? t('courses.km.noNewHits') : t('courses.km.noHits', { query });
  return (
    <div className={styles.hits}>
      <p role="status">{count > 0 ? t('courses.km.hits', { count, level: scope }) : none}</p>
      {count === 0 && (
        <ActionButton type="button" onClick={onReset}>
          {t('courses.km.resetSearch')}
        </ActionButton>
      )}
    </div>
  );
}
