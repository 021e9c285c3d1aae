/*
 * Collects the recipients of one mail field, from suggestions out of the address book or from
 * typed and pasted logins. The recipients and the unfinished text belong to the caller and go back
 * through two callbacks; only the focus, the highlighted suggestion and the last problem are kept
 * here. Keys, pasting and leaving the field change text and recipients only through type, pick,
 * commit and remove.
 */
import { useId, useState, type ClipboardEvent, type KeyboardEvent, type RefObject } from 'react';
import { isMailLogin, type MailContact } from '../../../bridge/contacts';
import type { IpcResult } from '../../../bridge';
import { Avatar } from '../../kit/Avatar';
import { ProductTextInput } from '../../kit/ProductTextInput';
import { useTexts } from '../../kit/texts/texts';
import { recipientKey, sameRecipient, withRecipients, type Recipient } from '../../workspace/recipients';
import { RecipientChip } from './RecipientChip';
import styles from './RecipientField.module.css';
import { splitRecipients, suggestionsFor, takeLogins } from './typedRecipients';

interface RecipientFieldProps {
  readonly id: string;
  /** The field's name. */
  readonly label: string;
  readonly recipients: readonly Recipient[];
  /** What is typed and no recipient yet. */
  readonly text: string;
  readonly book: readonly MailContact[];
  /** The address book's answer; null while it loads. */
  readonly contacts: IpcResult<readonly MailContact[]> | null;
  readonly readOnly: boolean;
  readonly input: RefObject<HTMLInputElement | null>;
  readonly onChange: (recipients: readonly Recipient[]) => void;
  readonly onTextChange: (text: string) => void;
}

/** Takes people by name, from the address book, and by login. */
export function RecipientField(props: RecipientFieldProps) {
  const { id, label, recipients, text, book, contacts, readOnly, input, onChange, onTextChange } = props;
  const t = useTexts();
  const list = useId();
  const [focused, setFocused] = useState(false);
  const [active, setActive] = useState(0);
  const [problem, setProblem] = useState<string | null>(null);
  /** Who was typed one behind the other is found one after the other. */
  const [first = '', ...others] = splitRecipients(text);
  // Only the first piece is searched: for "an, ber" the list belongs to "an", and "ber" gets its
  // turn once that is picked.
  const suggestions = suggestionsFor(book, recipients, first);
  /** Until the address book is there, what looks like a login may be somebody's name. */
  const canTell = contacts !== null;
  const open = focused && !readOnly && text.trim() !== '';
  // The list may have become shorter than the highlight's position. With no suggestions this is
  // -1, which finds nothing, so the keys below see no choice.
  const current = Math.min(active, suggestions.length - 1);
  const chosen = open ? suggestions[current] : undefined;

  const type = (next: string) => {
    onTextChange(next);
    setActive(0);
    setProblem(null);
  };
  // The login replaces the first piece only, so "an, ber" leaves "ber" in the field. The caller
  // gets onChange and onTextChange within one event: if it keeps both in one state, the second
  // update has to build on the first.
  const pick = ({ login }: MailContact) => {
    onChange(withRecipients(recipients, [login]));
    type(others.join(', '));
  };
  // Logins move out of the text and the rest stays in it. The problem has to be set after type,
  // which clears it.
  const commit = (given: string, isPasted = false) => {
    const taken = takeLogins(book, recipients, given, isPasted);
    onChange(taken.recipients);
    type(taken.text);
    if (taken.problem) setProblem(t(taken.problem.key, { text: taken.problem.text }));
  };
  const remove = (recipient: Recipient) => {
    onChange(recipients.filter((one) => !sameRecipient(one, recipient)));
    // A clicked button disappears together with its chip, and the focus would be lost with it.
    input.current?.focus();
  };

  /** Answers whether the key has done its work here. */
  const press = ({ key, shiftKey }: KeyboardEvent): boolean => {
    switch (key) {
      case 'ArrowDown':
      case 'ArrowUp': {
        if (!chosen) return false;
        const step = key === 'ArrowDown' ? 1 : -1;
        // Adding the length keeps the sum from going negative: with three suggestions, up from 0
        // gives (0 - 1 + 3) % 3 = 2, the last one.
        setActive((current + step + suggestions.length) % suggestions.length);
        return true;
      }
      case 'Enter':
        // A highlighted suggestion wins over the typed text. Enter counts as done even when
        // nothing is taken, so it never sets off anything further out.
        if (chosen) pick(chosen);
        else if (canTell && text.trim() !== '') commit(text);
        return true;
      case 'Tab':
        if (!chosen || shiftKey) return false;
        pick(chosen);
        return true;
      case ',':
      case ';':
        // While the book loads, the separator is simply typed and the pieces wait in the text.
        // Afterwards it ends an entry, and in a blank field it is swallowed.
        if (!canTell) return false;
        if (text.trim() !== '') commit(text);
        return true;
      case 'Backspace': {
        const last = recipients.at(-1);
        if (text !== '' || last === undefined) return false;
        remove(last);
        return true;
      }
      case 'Escape':
        // The first Escape empties the field; the next one finds it empty and is left to whoever
        // handles it outside.
        if (text === '') return false;
        type('');
        return true;
      default:
        return false;
    }
  };
  const keyDown = (event: KeyboardEvent) => {
    // An input method takes its own keys, and the dialog the one that sends.
    if (readOnly || event.nativeEvent.isComposing || event.ctrlKey || event.metaKey || event.altKey) return;
    if (!press(event)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const paste = (event: ClipboardEvent<HTMLInputElement>) => {
    const pasted = event.clipboardData.getData('text');
    if (readOnly || !/[,;\n]/.test(pasted)) return;
    event.preventDefault();
    const { selectionStart, selectionEnd } = event.currentTarget;
    // The browser no longer inserts anything, so the new text is put together here, with the
    // selection replaced.
    const whole = text.slice(0, selectionStart ?? text.length) + pasted + text.slice(selectionEnd ?? text.length);
    // A table's cell comes with a line end: a single word out of it is as likely a surname as a login.
    const isCell = splitRecipients(pasted).length <= 1 && !/[,;@]/.test(pasted);
    // "Meier" with a line end becomes plain text that gets suggestions. Until the book has
    // answered, longer lists stay text as well, with commas for separators: "a;b" becomes "a, b".
    if (canTell && !isCell) commit(whole, true);
    else type(splitRecipients(whole).join(', '));
  };
  // Leaving takes the text only if the whole of it looks like a login, the book was read and
  // nothing in it matches. Anything that still has a suggestion stays as typed, because it may
  // mean that person.
  const leave = () => {
    setFocused(false);
    // Somebody may only be on their way to fetch the address book again.
    if (!readOnly && contacts?.ok && isMailLogin(text.trim()) && suggestions.length === 0) commit(text);
  };

  const hint = (): string => {
    if (!contacts) return t('compose.bookLoading');
    if (!contacts.ok) return t('compose.bookUnavailable');
    return isMailLogin(first) ? t('compose.notInBook', { text: first }) : t('compose.noMatch');
  };

  return (
    <div
      className={styles.field}
      onMouseDown={(event) => {
        // Only a press on the box itself counts, not one on a chip, the input or a suggestion.
        // Without preventDefault the browser would move the focus away from the input again.
        if (event.target !== event.currentTarget) return;
        event.preventDefault();
        input.current?.focus();
      }}
    >
      {recipients.map((recipient) => (
        <RecipientChip
          key={recipientKey(recipient)}
          recipient={recipient}
          book={book}
          readOnly={readOnly}
          onRemove={() => remove(recipient)}
        />
      ))}
      <ProductTextInput
        ref={input}
        id={id}
        className="recipient-input"
        role="combobox"
        label={t('compose.recipients', { field: label })}
        placeholder={recipients.length === 0 ? t('mailManage.username') : undefined}
        autoComplete="off"
        autoCapitalize="none"
        spellCheck={false}
        aria-autocomplete="list"
        aria-expanded={open}
        aria-controls={open ? list : undefined}
        aria-activedescendant={chosen && `${list}${chosen.id}`}
        aria-invalid={problem !== null}
        aria-describedby={problem === null ? undefined : `${list}problem`}
        value={text}
        readOnly={readOnly}
        onChange={(event) => type(event.target.value)}
        onKeyDown={keyDown}
        onPaste={paste}
        onFocus={() => setFocused(true)}
        onBlur={leave}
      />
      {problem !== null && (
        <p id={`${list}problem`} className={styles.problem} role="alert">
          {problem}
        </p>
      )}
      {open && (
        <div className={styles.suggestions}>
          {suggestions.length === 0 && (
            <p className={styles.hint} role="status">
              {hint()}
            </p>
          )}
          <ul id={list} role="listbox" aria-label={t('compose.suggestions', { field: label })}>
            {suggestions.map((contact, at) => (
              <li
                key={contact.id}
                id={`${list}${contact.id}`}
                role="option"
                aria-selected={at === current}
                className={styles.option}
                // The text field keeps the focus.
                onMouseDown={(event) => event.preventDefault()}
                onMouseMove={() => setActive(at)}
                onClick={() => pick(contact)}
              >
                <Avatar name={contact.name} size="sm" />
                <span>
                  <strong>{contact.name}</strong>
                  <small>
                    {[contact.hasPublicName ? contact.login : t('compose.privateProfile'), contact.groups.join(', ')]
                      .filter((part) => part !== '')
                      .join(' · ')}
                  </small>
                </span>
              </li>
            ))}
          </ul>
        </div>
      )}
    </div>
  );
}
