import { useRef, type KeyboardEvent } from 'react';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import { ProductTextInput } from '../kit/ProductTextInput';
import { useTexts } from '../kit/texts';
import styles from './MemberSearch.module.css';

interface MemberSearchProps {
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/** Finds people by name or login. */
export function MemberSearch({ value, onChange }: MemberSearchProps) {
  const t = useTexts();
  const field = useRef<HTMLInputElement>(null);

  const typed = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    if (value === '') event.currentTarget.blur();
    else onChange('');
  };
  const clear = () => {
    onChange('');
    field.current?.focus();
  };
  return (
    <div className={styles.search}>
      <ProductTextInput
        ref={field}
        type="search"
        label={t('members.searchLabel')}
        placeholder={t('members.searchPlaceholder')}
        autoComplete="off"
        spellCheck={false}
        contentBefore={<Icon name="search" />}
        {...(value !== '' && {
          contentAfter: <IconButton icon="close" size="sm" label={t('members.clearSearch')} onClick={clear} />,
        })}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={typed}
      />
    </div>
  );
}
