/*
 * Shows one recipient of a mail as a chip with a name, a tooltip and a button that removes it. A
 * recipient is either a role, which brings its own label and course, or a login, which is looked
 * up in the address book passed in. The chip keeps no state: a removal is only reported through
 * onRemove.
 */
import type { MailContact } from '../../../bridge/contacts';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import { isRole, roleName, type Recipient } from '../../workspace/recipients';
import styles from './RecipientChip.module.css';
import { contactOf } from './typedRecipients';

interface RecipientChipProps {
  readonly recipient: Recipient;
  readonly book: readonly MailContact[];
  readonly readOnly: boolean;
  readonly onRemove: () => void;
}

/** Someone the mail goes to. */
export function RecipientChip({ recipient, book, readOnly, onRemove }: RecipientChipProps) {
  const t = useTexts();
  // The lookup ignores case. A login that the book does not hold leaves this undefined: the chip
  // then shows the login itself and takes the unknown style, which a role never gets.
  const contact = isRole(recipient) ? undefined : contactOf(book, recipient);
  const name = isRole(recipient) ? roleName(recipient) : (contact?.name ?? recipient);
  const title = (): string => {
    if (isRole(recipient)) return t('compose.roleRecipient', { label: recipient.label, course: recipient.course });
    return contact ? `${contact.name} (${contact.login})` : t('compose.unknownRecipient', { login: recipient });
  };
  return (
    <span
      className={classWords(styles.chip, !isRole(recipient) && !contact && styles.unknown)}
      title={title()}
      data-recipient
    >
      {isRole(recipient) && <Icon name="users" />}
      <span className={styles.name}>{name}</span>
      {isRole(recipient) && <span className={styles.tag}>{t('compose.roleTag')}</span>}
      <IconButton
        icon="close"
        size="sm"
        label={t('compose.remove', { name })}
        disabled={readOnly}
        className={styles.remove}
        onClick={onRemove}
      />
    </span>
  );
}
