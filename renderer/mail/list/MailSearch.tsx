/*
 * Gives the shared search input its mail texts. It keeps no state, so the parent must pass back
 * through value what onChange reports, or the field would not follow the typing.
 */
import { SearchInput } from '../../kit/SearchInput';
import { useTexts } from '../../kit/texts/texts';
import styles from './MailSearch.module.css';

interface MailSearchProps {
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/** Searches the mails of the folder on screen. */
export function MailSearch({ value, onChange }: MailSearchProps) {
  const t = useTexts();
  return (
    <div className={styles.search}>
      <SearchInput
        label={t('mail.searchLabel')}
        placeholder={t('mail.searchPlaceholder')}
        clearLabel={t('mail.clearSearch')}
        value={value}
        onChange={onChange}
      />
    </div>
  );
}
