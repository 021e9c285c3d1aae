/*
 * Shows one mail, or whatever stands in for it: a prompt while none is picked, a skeleton while
 * the detail is on its way, a failure with a retry. The summary decides whether a mail is picked,
 * while head and text come from the loaded detail. The text takes one of two paths: a body with
 * too many lines is cut into plain parts, any other becomes quotes and paragraphs. Both paths end
 * in Linkified.
 */
import { memo, type ReactNode } from 'react';
import type { IpcResult } from '../../../bridge';
import type { MailDetail, MailSummary } from '../../../bridge/mail';
import { ActionButton } from '../../kit/ActionButton';
import { Avatar } from '../../kit/Avatar';
import { FailedState } from '../../kit/FailedState';
import { Icon } from '../../kit/Icon';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { partsOfLines } from '../../kit/texts/inPieces';
import { blocksOf, hasTooManyLines } from '../model/body';
import { longDate } from '../model/mailDates';
import { senderName } from '../model/senderName';
import { Linkified } from './Linkified';
import styles from './Reader.module.css';

interface ReaderProps {
  /**
   * Undefined while no mail is picked; the prompt then shows, whatever the detail says.
   */
  readonly message: MailSummary | undefined;
  /** Undefined while it is on its way. */
  readonly detail: IpcResult<MailDetail> | undefined;
  /** What can be done with the mail. */
  readonly actions: ReactNode;
  readonly onRetry: () => void;
  readonly onBack: () => void;
}

/** The open mail. */
export function Reader({ message, detail, actions, onRetry, onBack }: ReaderProps) {
  const t = useTexts();
  if (!message) return <StateMessage icon="mail" text={t('mail.pickMessage')} />;
  // Built once for the three states below, so that somebody can also go back while the mail loads
  // or after it has failed.
  const back = (
    <ActionButton type="button" className={`ghost btn-sm ${styles.back ?? ''}`} onClick={onBack}>
      <Icon name="back" />
      {t('mailManage.back')}
    </ActionButton>
  );
  if (!detail) {
    return (
      <div className={styles.mail}>
        <div className={styles.page} role="status" aria-busy aria-label={t('mail.messageLoading')}>
          {back}
          <span className={`skeleton ${styles.title ?? ''}`} />
          {[70, 92, 85, 40].map((width) => (
            <span key={width} className="skeleton is-line" style={{ width: `${width}%` }} />
          ))}
        </div>
      </div>
    );
  }
  // The order of the checks matters: without a detail there is no result to ask, and only a result
  // that is ok carries data.
  if (!detail.ok) {
    return (
      <div className={styles.mail}>
        <div className={styles.page}>
          {back}
          <FailedState failure={detail} what={t('mail.messageFailed')} onRetry={onRetry} />
        </div>
      </div>
    );
  }
  // The summary's word on attachments wins, even when it is false; the detail is asked only where
  // the summary says nothing. The page is keyed by the mail's id, so another mail gets a fresh
  // page instead of taking over the old one's elements.
  const mail = detail.data;
  return (
    <article className={styles.mail} aria-label={mail.subject || t('mail.message')}>
      <div className={styles.page} key={mail.id}>
        {back}
        <h2 className={styles.subject} tabIndex={-1}>
          {mail.subject || t('mail.noSubject')}
        </h2>
        <MailHead mail={mail} />
        <MailBody body={mail.body} />
        {(message.hasAttachments ?? mail.hasAttachments) && (
          <p className={styles.attachments}>
            <Icon name="paperclip" />
            {t('mail.attachments')}
          </p>
        )}
      </div>
      <footer className={styles.actions} data-lifts-toasts>
        {actions}
      </footer>
    </article>
  );
}

/**
 * The body is a string and compares by value, so drawing the reader again with the same text does
 * not split it again.
 */
const MailBody = memo(function MailBody({ body }: Pick<MailDetail, 'body'>) {
  // Quotes are not set apart on this path: a line that starts with ">" stays plain text within its
  // part.
  if (hasTooManyLines(body)) {
    return (
      <div className={styles.body}>
        {partsOfLines(body).map((part, at) => (
          <div key={at} className={styles.part}>
            <Linkified text={part} />
          </div>
        ))}
      </div>
    );
  }
  // A quote stays in one piece, other text is split at empty lines. At most one line break goes
  // from each end of a paragraph: "a\n\n\n\nb" gives "a", an empty paragraph and "b".
  return (
    <div className={styles.body}>
      {blocksOf(body).map(({ quote, text }, at) =>
        quote ? (
          <blockquote key={at}>
            <Linkified text={text} />
          </blockquote>
        ) : (
          // An empty line parts two paragraphs; more of them stay as they were written.
          text.split('\n\n').map((paragraph, part) => (
            <p key={`${at} ${part}`}>
              <Linkified text={paragraph.replace(/^\n/, '').replace(/\n$/, '')} />
            </p>
          ))
        ),
      )}
    </div>
  );
});

/**
 * The login stands beside the name only where it differs from the sender, so the same word is not
 * shown twice. An empty login or cc adds nothing.
 */
function MailHead({ mail }: { readonly mail: MailDetail }) {
  const t = useTexts();
  return (
    <header className={styles.head}>
      <Avatar name={senderName(mail)} />
      <div className={styles.people}>
        <p>
          <strong>{senderName(mail)}</strong> {mail.senderLogin !== mail.sender && mail.senderLogin}
        </p>
        <p className={styles.recipients} title={mail.to}>
          {t('mail.to', { to: mail.to })}
          {mail.cc && ` · ${t('mail.cc', { cc: mail.cc })}`}
        </p>
      </div>
      <time dateTime={mail.date}>{longDate(mail)}</time>
    </header>
  );
}
