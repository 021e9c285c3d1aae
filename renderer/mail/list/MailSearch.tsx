import { useRef, type KeyboardEvent } from 'react';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts';
import styles from './MailSearch.module.css';

interface MailSearchProps {
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/** Searches the mails on screen. */
export function MailSearch({ value, onChange }: MailSearchProps) {
  const t = useTexts();
  const input = useRef<HTMLInputElement>(null);
  const clear = () => {
    onChange('');
    input.current?.focus();
  };
  const typed = (event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    if (value === '') input.current?.blur();
    else onChange('');
  };
  return (
    <search className={styles.search}>
      <ProductTextInput
        ref={input}
        type="search"
        label={t('mail.searchLabel')}
        placeholder={t('mail.searchPlaceholder')}
        autoComplete="off"
        spellCheck={false}
        contentBefore={<Icon name="search" />}
        {...(value !== '' && {
          contentAfter: <IconButton icon="close" size="sm" label={t('mail.clearSearch')} onClick={clear} />,
        })}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={typed}
      />
    </search>
  );
}
