/*
 * Shows the open message with its head, body and attachments, and below it the buttons that act on
 * it. The message comes out of the mailbox state, and its body may arrive later than the rest, so
 * the head can already stand above a skeleton. Marking as read and saving files go straight to the
 * mails object, while moving, deleting, answering and editing are handed to the parent through
 * callbacks. The busy flag of the shared state locks the buttons in the footer.
 */
import { Dropdown, Option } from '@fluentui/react-components';
import type { OutlookAction, OutlookFolder, OutlookMessage, OutlookReplyKind } from '../../../bridge/outlook';
import { ActionButton } from '../../kit/ActionButton';
import { Avatar } from '../../kit/Avatar';
import { BusyIcon } from '../../kit/BusyIcon';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { longDate } from '../model/mailDates';
import readerStyles from '../reader/Reader.module.css';
import { fileLabel } from './fileLabel';
import { MailHtml } from './MailHtml';
import styles from './OutlookMailbox.module.css';
import { folderOfKind, type OutlookMails, type OutlookMailsState } from './OutlookMails';

/**
 * The footer takes all of these by spread, together with the message, so a callback added here
 * reaches MessageActions without being named in OutlookReader.
 */
interface OutlookReaderProps {
  readonly mails: OutlookMails;
  readonly state: OutlookMailsState;
  /**
   * Stands in as the sender where a message names none.
   */
  readonly address: string;
  readonly onBack: () => void;
  /**
   * The kind goes out without a message: what is answered is whichever one is open.
   */
  readonly onAnswer: (kind: OutlookReplyKind) => void;
  /**
   * Gets the message with its body, since the button stays disabled until html is there.
   */
  readonly onEdit: (draft: OutlookMessage) => void;
  /** With a way back. */
  readonly onMove: (message: OutlookMessage, folderId: string) => void;
  /** Asks first. */
  readonly onDelete: (id: string) => void;
}

/** The open message. */
export function OutlookReader(props: OutlookReaderProps) {
  const { mails, state, address, onBack } = props;
  const t = useTexts();
  const message = state.open;
  // The texts hook stands above this return because React needs the same hooks on every render.
  if (!message) return <StateMessage icon="mail" text={t('mail.pickMessage')} />;
  // Missing attachments become an empty list and simply show no files. html gets no fallback,
  // because undefined means that the body has not come yet, while an empty string is a body that
  // is there.
  const { id, subject, from, fromAddress, to, cc, date, html, attachments = [] } = message;
  // With || an empty string is passed over as well as a missing value. If from is empty and
  // fromAddress is known, the address becomes the sender, and the head does not print it a second
  // time because the two are equal.
  const sender = from || fromAddress || address;
  // The key on the page makes React build it anew for another message, so no DOM state inside it
  // carries over. Once state.error is set while html is missing, the skeleton bars go and
  // aria-busy turns false.
  return (
    <article className={readerStyles.mail} aria-label={subject || t('mail.message')}>
      <div className={readerStyles.page} key={id}>
        <ActionButton type="button" className={`ghost btn-sm ${readerStyles.back ?? ''}`} onClick={onBack}>
          <Icon name="back" />
          {t('mailManage.back')}
        </ActionButton>
        <h2 className={readerStyles.subject} tabIndex={-1}>
          {subject || t('mail.noSubject')}
        </h2>
        <header className={readerStyles.head}>
          <Avatar name={sender} />
          <div className={readerStyles.people}>
            <p>
              <strong>{sender}</strong> {fromAddress !== sender && fromAddress}
            </p>
          </div>
          <time dateTime={date}>{longDate({ date, dateLabel: '' })}</time>
          <p className={styles.recipients}>
            {t('outlook.to')}: {to.join('; ')}
            {cc.length > 0 && (
              <>
                <br />
                {t('outlook.cc')}: {cc.join('; ')}
              </>
            )}
          </p>
        </header>
        {html === undefined ? (
          <div
            role="status"
            aria-busy={state.error === null}
            aria-label={t('outlook.loading')}
            className={styles.coming}
          >
            {state.error === null &&
              [70, 92, 85, 40].map((width) => (
                <span key={width} className="skeleton is-line" style={{ width: `${width}%` }} />
              ))}
          </div>
        ) : (
          <MailHtml html={html} />
        )}
        {attachments.length > 0 && (
          <ul className={styles.files}>
            {attachments.map((file) => (
              <li key={file.id}>
                <ActionButton type="button" className="btn-sm" onClick={() => void mails.saveFile(id, file.id)}>
                  <BusyIcon busy={state.saving.includes(file.id)} icon="paperclip" />
                  {fileLabel(file, t)}
                </ActionButton>
              </li>
            ))}
          </ul>
        )}
      </div>
      <footer className={readerStyles.actions} data-lifts-toasts>
        <MessageActions {...props} message={message} />
      </footer>
    </article>
  );
}

/** Where a message may be moved by hand: neither where it is, nor among what one has written oneself. */
const destinations = (folders: readonly OutlookFolder[], message: OutlookMessage): readonly OutlookFolder[] =>
  folders.filter(({ id, kind }) => id !== message.folderId && kind !== 'drafts' && kind !== 'sentitems');

/**
 * Chooses the buttons by where the message lies and whether it is a draft: a draft can only be
 * edited, anything else can be forwarded or answered.
 */
function MessageActions({
  mails,
  state,
  message,
  onAnswer,
  onEdit,
  onMove,
  onDelete,
}: OutlookReaderProps & { readonly message: OutlookMessage }) {
  const t = useTexts();
  const { folders, busy } = state;
  const { id, read, draft, html } = message;
  // Runs during render and returns the click handler, so nothing is sent before the press.
  const act = (action: OutlookAction) => () => void mails.act(id, action);
  const [inbox, trash] = [folderOfKind(state, 'inbox'), folderOfKind(state, 'deleteditems')];
  // Without a known trash folder, a message counts as lying outside it.
  const inTrash = trash !== undefined && message.folderId === trash.id;
  // The destination of the one-press button: the inbox for a message in the trash, the trash for
  // one anywhere else. Restoring therefore leads to the inbox, whatever folder the message was in
  // before. If that folder is unknown, the button is left out.
  const home = inTrash ? inbox : trash;
  // Answering and editing need the body, so they wait for html too; marking, moving and deleting
  // wait for busy alone.
  const waits = busy || html === undefined;
  // The dropdown serves as a menu: its value and selection stay empty, so it shows the placeholder
  // again after each move.
  return (
    <>
      <div className={styles.actions}>
        <IconButton
          icon={read ? 'mailOpen' : 'mail'}
          label={t(read ? 'mailManage.unread' : 'outlook.markRead')}
          disabled={busy}
          onClick={act({ kind: 'read', read: !read })}
        />
        {home && (
          <IconButton
            icon={inTrash ? 'undo' : 'trash'}
            label={t(inTrash ? 'mailManage.restore' : 'mailManage.trash')}
            disabled={busy}
            onClick={() => onMove(message, home.id)}
          />
        )}
        {inTrash && (
          <IconButton icon="trash" label={t('mailManage.delete')} disabled={busy} onClick={() => onDelete(id)} />
        )}
        <Dropdown
          className={`product-field ${styles.move ?? ''}`}
          aria-label={t('outlook.move')}
          placeholder={t('outlook.move')}
          disabled={busy}
          value=""
          selectedOptions={[]}
          onOptionSelect={(_, { optionValue }) => {
            // The option value is optional in the event data, and without one there is no folder
            // to move to.
            if (optionValue !== undefined) onMove(message, optionValue);
          }}
        >
          {destinations(folders, message).map((folder) => (
            <Option key={folder.id} value={folder.id}>
              {folder.name}
            </Option>
          ))}
        </Dropdown>
      </div>
      <div className={readerStyles.writing}>
        {draft ? (
          <ActionButton type="button" className="btn-primary" disabled={waits} onClick={() => onEdit(message)}>
            <Icon name="filePen" />
            {t('outlook.editDraft')}
          </ActionButton>
        ) : (
          <>
            <IconButton
              icon="forward"
              label={t('outlook.forward')}
              disabled={waits}
              onClick={() => onAnswer('forward')}
            />
            <IconButton
              icon="replyAll"
              label={t('outlook.replyAll')}
              disabled={waits}
              onClick={() => onAnswer('replyAll')}
            />
            <ActionButton type="button" className="btn-primary" disabled={waits} onClick={() => onAnswer('reply')}>
              <Icon name="reply" />
              {t('outlook.reply')}
            </ActionButton>
          </>
        )}
      </div>
    </>
  );
}
