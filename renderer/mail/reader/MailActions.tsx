/*
 * Draws the buttons for the open mail: one row marks, moves and saves, the other begins a new mail
 * from it. The first row works from the summary and the folder's offers, so it is there before the
 * detail has come and when it has failed; the second needs a detail that arrived. Starring,
 * marking as unread and saving attachments go straight to the mailbox, while moving, deleting and
 * writing are left to the parent's callbacks. While the state is busy, the first row is disabled
 * except for the star.
 */
import type { MailDetail, MailSummary } from '../../../bridge/mail';
import type { IpcResult } from '../../../bridge';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { useTexts } from '../../kit/texts/texts';
import { folderOf, offersOf, type MailboxState } from '../model/mailboxState';
import type { Answered } from '../model/reply';
import { senderName } from '../model/senderName';
import type { Mailbox } from '../Mailbox';
import styles from './MailActions.module.css';
import readerStyles from './Reader.module.css';

interface MailActionsProps {
  readonly mailbox: Mailbox;
  readonly state: MailboxState;
  readonly message: MailSummary;
  /**
   * Undefined as long as there is no answer; a failed answer hides the writing buttons just the
   * same.
   */
  readonly detail: IpcResult<MailDetail> | undefined;
  /** Whom an answer goes to; without it, there is none. */
  readonly answered: Answered | undefined;
  readonly onMove: (message: MailSummary, targetId: string) => void;
  /** Asks first. */
  readonly onDelete: (id: string) => void;
  /** Begins a mail with this one. */
  readonly onForward: (detail: MailDetail) => void;
  /**
   * Takes the place of onForward in a drafts folder: one button serves both.
   */
  readonly onEditCopy: (detail: MailDetail) => void;
  readonly onReply: (detail: MailDetail) => void;
}

/** What the folder offers for the open mail. */
export function MailActions({
  mailbox,
  state,
  message,
  detail,
  answered,
  onMove,
  onDelete,
  onForward,
  onEditCopy,
  onReply,
}: MailActionsProps) {
  const t = useTexts();
  const { id } = message;
  const { busy, favourites } = state;
  // `trash` and `restore` hold the target folder, not a mere flag: its id is what onMove gets.
  const offers = offersOf(state);
  const isFavourite = favourites.has(id);
  const isDraft = folderOf(state)?.type === 'drafts';
  // The summary decides if it says anything, even false; only an undefined value there lets the
  // detail answer, and without a detail the result is false. It also overrides the detail's own
  // value in what onForward and onEditCopy receive, while onReply gets the detail unchanged.
  const hasAttachments = message.hasAttachments ?? (detail?.ok === true && detail.data.hasAttachments === true);
  return (
    <>
      <div className={styles.marks}>
        <IconButton
          icon="star"
          label={t(isFavourite ? 'mail.favorite.remove' : 'mail.favorite.add')}
          aria-pressed={isFavourite}
          data-tint="amber"
          className={styles.star}
          onClick={() => void mailbox.toggleFavourite(id)}
        />
        {offers.unread && (
          <IconButton
            icon="mailOpen"
            label={t('mailManage.unread')}
            disabled={busy}
            onClick={() => void mailbox.markUnread(id)}
          />
        )}
        {offers.trash && (
          <IconButton
            icon="trash"
            label={t('mailManage.trash')}
            disabled={busy}
            onClick={() => offers.trash && onMove(message, offers.trash.id)}
          />
        )}
        {offers.restore && (
          <IconButton
            icon="undo"
            label={t('mailManage.restore')}
            disabled={busy}
            onClick={() => offers.restore && onMove(message, offers.restore.id)}
          />
        )}
        {offers.delete && (
          <IconButton icon="trash" label={t('mailManage.delete')} disabled={busy} onClick={() => onDelete(id)} />
        )}
        {hasAttachments && (
          <IconButton
            icon="download"
            label={t('mailManage.attachments')}
            disabled={busy}
            onClick={() => void mailbox.saveAttachments(id)}
          />
        )}
      </div>
      {detail?.ok && (
        <div className={readerStyles.writing}>
          <ActionButton
            type="button"
            className={isDraft ? 'btn-primary' : undefined}
            onClick={() => (isDraft ? onEditCopy : onForward)({ ...detail.data, hasAttachments })}
          >
            <Icon name={isDraft ? 'filePen' : 'forward'} />
            {t(isDraft ? 'mailManage.editCopy' : 'mailManage.forward')}
          </ActionButton>
          {answered && <ReplyButton answered={answered} onReply={() => onReply(detail.data)} />}
        </div>
      )}
    </>
  );
}

interface ReplyButtonProps {
  readonly answered: Answered;
  readonly onReply: () => void;
}

/**
 * Stands apart from `answered` being absent: without it there is no button at all, but a sender
 * without a login still gets one, disabled, whose title says that no reply is possible.
 */
function ReplyButton({ answered, onReply }: ReplyButtonProps) {
  const t = useTexts();
  const canReply = answered.senderLogin !== undefined;
  return (
    <ActionButton
      type="button"
      className="btn-primary"
      disabled={!canReply}
      title={canReply ? t('mail.replyTo', { name: senderName(answered) }) : t('mail.cannotReply')}
      onClick={onReply}
    >
      <Icon name="reply" />
      {t('mail.reply')}
    </ActionButton>
  );
}
