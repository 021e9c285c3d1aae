/*
 * Edits the subject of a mail as one line of limited length and shows a counter when it gets long.
 * The value belongs to the caller; line breaks are replaced both in pasted text and in other input
 * before onChange passes it on.
 */
import type { ClipboardEvent, RefObject } from 'react';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { longestSubject } from '../model/reply';
import styles from './SubjectField.module.css';

/** From this length on, the field says how much room is left. */
const nearlyFull = 161;

interface SubjectFieldProps {
  readonly id: string;
  readonly value: string;
  readonly readOnly: boolean;
  readonly input: RefObject<HTMLInputElement | null>;
  readonly onChange: (subject: string) => void;
}

export function SubjectField({ id, value, readOnly, input, onChange }: SubjectFieldProps) {
  const t = useTexts();
  /** A subject has one line: each break in what is pasted becomes one blank. */
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    const pasted = event.clipboardData.getData('text');
    const field = event.currentTarget;
    // Text without a line break is left to the browser, which keeps to maxLength by itself.
    if (readOnly || !/[\r\n]/.test(pasted)) return;
    event.preventDefault();
    const [start, end] = [field.selectionStart ?? value.length, field.selectionEnd ?? value.length];
    // The selected part makes room: with 20 characters of which 5 are selected, 15 stay and the
    // rest of the limit is free.
    const room = longestSubject - (value.length - (end - start));
    // A change by script is not held to maxLength, hence the slice, and fires no input event,
    // hence the call of onChange. "end" puts the caret behind what was inserted.
    field.setRangeText(pasted.replace(/[\r\n]+/g, ' ').slice(0, room), start, end, 'end');
    onChange(field.value);
  };
  return (
    <>
      <ProductTextInput
        ref={input}
        id={id}
        label={t('compose.subject')}
        lang="de"
        spellCheck
        maxLength={longestSubject}
        value={value}
        readOnly={readOnly}
        onPaste={paste}
        onChange={(event) => onChange(event.target.value.replace(/[\r\n]+/g, ' '))}
      />
      {value.length >= nearlyFull && (
        <span className={styles.counter}>
          {value.length}/{longestSubject}
        </span>
      )}
    </>
  );
}
