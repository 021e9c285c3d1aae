/*
 * Wraps ProductTextInput as a search field whose text belongs to the caller: typing, Escape and
 * the clear button all report through onChange, and nothing is kept here. The clear button exists
 * only while there is text.
 */
import { useRef, type KeyboardEvent } from 'react';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { ProductTextInput } from './ProductTextInput';
import './SearchInput.css';

interface SearchInputProps {
  readonly label: string;
  readonly placeholder: string;
  readonly clearLabel: string;
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/** Searches what is on screen. Escape empties it, and then leaves it. */
export function SearchInput({ label, placeholder, clearLabel, value, onChange }: SearchInputProps) {
  const field = useRef<HTMLInputElement>(null);
  const typed = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    // Keeps the key from handlers further out, so that one Escape does not also act on what
    // surrounds the field.
    event.stopPropagation();
    if (value === '') event.currentTarget.blur();
    else onChange('');
  };
  const clear = () => {
    onChange('');
    // The clear button goes as soon as the value is empty, so the focus has to move to the field
    // or it would be lost.
    field.current?.focus();
  };
  return (
    <search className="search-input">
      <ProductTextInput
        ref={field}
        type="search"
        label={label}
        placeholder={placeholder}
        autoComplete="off"
        spellCheck={false}
        contentBefore={<Icon name="search" />}
        {...(value !== '' && {
          contentAfter: <IconButton icon="close" size="sm" label={clearLabel} onClick={clear} />,
        })}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={typed}
      />
    </search>
  );
}
