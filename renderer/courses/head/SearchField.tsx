/*
 * Draws a search input whose text belongs to the parent, and below it a hint that names what is
 * searched. Typing calls onQuery with the whole new text, and the input shows it once it returns
 * as query. Only the focus is kept here, because nothing but the hint depends on it.
 */
import { useState, type Ref } from 'react';
import { Chip } from '../../kit/Chip';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import styles from './SearchField.module.css';

interface SearchFieldProps {
  readonly inputRef: Ref<HTMLInputElement>;
  readonly label: string;
  /** What it searches, by name. */
  readonly scope: string;
  readonly hint: string;
  readonly query: string;
  readonly onQuery: (query: string) => void;
}

/** Searches what is on screen, and says so before the first letter. */
export function SearchField({ inputRef, label, scope, hint, query, onQuery }: SearchFieldProps) {
  const t = useTexts();
  // The hint needs both the focus and a query that is exactly empty. A single space already hides
  // it, as the text is not trimmed here.
  const [focused, setFocused] = useState(false);
  return (
    <div className={classWords('km-search', styles.search)}>
      <ProductTextInput
        ref={inputRef}
        type="search"
        label={label}
        placeholder={label}
        contentBefore={<Icon name="search" />}
        contentAfter={<Chip className={styles.scope}>{t('courses.km.scopeLocal')}</Chip>}
        value={query}
        onChange={(event) => onQuery(event.target.value)}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
      />
      {focused && query === '' && (
        <p className={styles.hint}>
          <span>
            {t('courses.km.scopeLocal')} · <b>{scope}</b>
          </span>
          {hint}
        </p>
      )}
    </div>
  );
}
