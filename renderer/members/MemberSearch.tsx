/*
 * Dresses the shared search field in the member list's texts and styles; the caller holds the
 * query and does the filtering.
 */
import { SearchInput } from '../kit/SearchInput';
import { useTexts } from '../kit/texts/texts';
import styles from './MemberSearch.module.css';

interface MemberSearchProps {
  readonly value: string;
  /**
   * Gets the text as typed, not yet split into words.
   */
  readonly onChange: (value: string) => void;
}

/** Finds people by name or login. */
export function MemberSearch({ value, onChange }: MemberSearchProps) {
  const t = useTexts();
  return (
    <div className={styles.search}>
      <SearchInput
        label={t('members.searchLabel')}
        placeholder={t('members.searchPlaceholder')}
        clearLabel={t('members.clearSearch')}
        value={value}
        onChange={onChange}
      />
    </div>
  );
}
