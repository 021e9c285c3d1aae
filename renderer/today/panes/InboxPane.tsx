/*
 * Shows unread mails, or a line that says why there are none to show. The pane's kind picks the
 * content and arrives ready made, so nothing is fetched here. In the ready state the mails are
 * drawn with sender, subject and a time from mailTime, and a button below them leads to the inbox.
 * Pressing a mail hands it to onOpen, while that button calls onShowInbox.
 */
import type { ReactNode } from 'react';
import type { UnreadMail } from '../../../bridge/workspace';
import type { Translate } from '../../../texts';
import { Avatar } from '../../kit/Avatar';
import { planDayLabel } from '../../kit/texts/formats';
import { freshnessWhen, localDay } from '../../kit/texts/freshness';
import { Icon } from '../../kit/Icon';
import { ListRow } from '../../kit/ListRow';
import { RowList } from '../../kit/RowList';
import { Said } from '../../kit/Said';
import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';
import type { InboxPaneState } from '../model/inboxPane';
import { Pane } from './Pane';
import styles from './Pane.module.css';
import { PaneLine } from './PaneLine';
import { StaleLabel } from './StaleLabel';

interface InboxPaneProps {
  readonly pane: InboxPaneState;
  readonly now: Date;
  /** False in the portable app. */
  readonly backgroundChecks: boolean;
  readonly onOpen: (mail: UnreadMail) => void;
  readonly onShowInbox: () => void;
}

/** When a mail came; the platform's own words where they could not be read. */
export function mailTime({ date, dateLabel }: Pick<UnreadMail, 'date' | 'dateLabel'>, now: Date, t: Translate): string {
  // Parsing an empty string gives NaN, so a missing date takes the same way out as an unreadable
  // one.
  const at = Date.parse(date ?? '');
  if (Number.isNaN(at)) return dateLabel;
  // Mail from today shows its time, mail from yesterday a word, and other mail its date, taken
  // from the local day of the same instant.
  const { day, time } = freshnessWhen(at, now);
  if (day === 'today') return time;
  return day === 'yesterday' ? t('today.yesterday') : planDayLabel(localDay(at));
}

function MailRow({ mail, now, onOpen }: { readonly mail: UnreadMail } & Pick<InboxPaneProps, 'now' | 'onOpen'>) {
  const t = useTexts();
  return (
    <ListRow
      leading={<Avatar name={mail.sender} />}
      title={
        <>
          <span>
            <Said>{t('notifications.unread')}: </Said>
            {mail.sender}
          </span>
          <i className={styles.dot} />
        </>
      }
      description={mail.subject === '' ? t('mail.noSubject') : mail.subject}
      truncates
      onClick={() => onOpen(mail)}
    >
      <time className={styles.meta} dateTime={mail.date}>
        {mailTime(mail, now, t)}
      </time>
    </ListRow>
  );
}

/** The mails that came last and were not read yet. */
export function InboxPane({ pane, now, backgroundChecks, onOpen, onShowInbox }: InboxPaneProps) {
  const t = useTexts();
  // For lines that stand in place of the list of mails and so lack its button to the inbox.
  const open = { label: t('common.open'), onClick: onShowInbox };
  const content = (): ReactNode => {
    switch (pane.kind) {
      case 'loading':
        return (
          <RowList busy label={t('today.inboxLoading')}>
            <SkeletonRow hidden />
            <SkeletonRow hidden />
          </RowList>
        );
      case 'unavailable':
        return <RowList children={<PaneLine icon="alert" text={t('today.inboxUnavailable')} />} />;
      case 'waiting':
        return <RowList children={<PaneLine icon="lock" text={t('today.inboxWaiting')} />} />;
      case 'portable':
        return <RowList children={<PaneLine icon="info" text={t('today.inboxPortable')} action={open} />} />;
      case 'ready':
        if (pane.unread === 0) {
          return <RowList children={<PaneLine icon="checkCircle" text={t('today.noUnread')} action={open} />} />;
        }
        // The rows may be fewer than the unread mails: with 12 unread and 5 rows the button names
        // the 12, with 5 and 5 it just offers the inbox.
        return (
          <RowList>
            {pane.rows.map((mail) => (
              <MailRow key={mail.id} mail={mail} now={now} onOpen={onOpen} />
            ))}
            <button type="button" className={styles.more} onClick={onShowInbox}>
              {pane.unread > pane.rows.length ? t('today.showUnread', { count: pane.unread }) : t('today.openInbox')}
              <Icon name="chevron" size={14} />
            </button>
          </RowList>
        );
    }
  };
  // Narrows the pane for the count, the age label and the note below, which apply to the ready
  // state alone. There a count of 0 turns into undefined, so that no zero is passed to the title.
  const ready = pane.kind === 'ready' ? pane : null;
  return (
    <Pane
      id="today-inbox"
      icon="mail"
      title={t('nav.mail')}
      count={ready?.unread || undefined}
      aside={ready?.stale && ready.checkedAt !== null && <StaleLabel at={ready.checkedAt} now={now} />}
    >
      {content()}
      {ready?.portable && !backgroundChecks && <p className={styles.note}>{t('today.inboxPortable')}</p>}
    </Pane>
  );
}
