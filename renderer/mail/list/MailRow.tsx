/*
 * Draws one mail of the list as a single button with sender, short date and subject. All but the
 * texts comes from its props, and a click hands the same message object back through onOpen.
 * Because it is memoised, a row is skipped only while each prop keeps its identity, so the
 * callback, the terms array and the date must stay the same objects between renders of the list.
 */
import { memo } from 'react';
import type { MailSummary } from '../../../bridge/mail';
import { Avatar } from '../../kit/Avatar';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { shortDate } from '../model/mailDates';
import { senderName } from '../model/senderName';
import { Highlight } from './Highlight';
import styles from './MailRow.module.css';

interface MailRowProps {
  readonly message: MailSummary;
  readonly terms: readonly string[];
  /** When the list was read. */
  readonly now: Date;
  readonly selected: boolean;
  readonly favorite?: boolean;
  /** The folder holds what one has written oneself. */
  readonly namesRecipients: boolean;
  /** The one row that Tab reaches. */
  readonly reachable: boolean;
  readonly describedBy?: string | undefined;
  /**
   * The second argument is true when the click's detail is 0, as it is when Enter or Space presses
   * a button; a mouse click counts from 1.
   */
  readonly onOpen: (message: MailSummary, byKeyboard: boolean) => void;
}

/** One mail of the list. A folder may have hundreds, of which opening one changes two. */
export const MailRow = memo(function MailRow(props: MailRowProps) {
  const { message, terms, now, selected, favorite = false, namesRecipients, reachable, describedBy, onOpen } = props;
  const t = useTexts();
  // A draft may have no recipient yet.
  const name = message.sender === '' && namesRecipients ? '–' : senderName(message);
  // The row is found again by data-mail-id when useMailKeys moves the focus. False flags become
  // undefined so that React leaves the attribute out: data-unread="false" would still match a
  // selector that asks only for the attribute.
  return (
    <button
      type="button"
      className={styles.row}
      data-mail-id={message.id}
      data-unread={!message.isRead || undefined}
      aria-current={selected || undefined}
      aria-describedby={describedBy}
      tabIndex={reachable ? 0 : -1}
      onClick={({ detail: clicks }) => onOpen(message, clicks === 0)}
    >
      <span className={styles.dot} />
      <Avatar name={name} size="sm" />
      <span className={styles.text}>
        <span className={styles.line}>
          <span className={styles.sender}>
            {!message.isRead && <span className={styles.said}>{t('notifications.unread')} </span>}
            <Highlight text={name} terms={terms} />
          </span>
          {favorite && (
            <span className={styles.star} data-tint="amber" title={t('mail.favorite.marked')}>
              <Icon name="star" size={13} />
              <span className={styles.said}>{t('mail.favorite.marked')}</span>
            </span>
          )}
          <time className={styles.date}>{shortDate(message, now, t)}</time>
        </span>
        <span className={styles.line}>
          {message.hasAttachments && <Icon name="paperclip" size={13} />}
          <span className={styles.subject}>
            {message.subject === '' ? t('mail.noSubject') : <Highlight text={message.subject} terms={terms} />}
          </span>
        </span>
      </span>
    </button>
  );
});
