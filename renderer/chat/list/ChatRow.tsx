/*
 * Draws one conversation of the list in one of three forms: being deleted, asked about, or plain
 * with buttons to open and delete it. The row keeps no state; flags from the sidebar choose the
 * form, and presses go back through the handlers. `memo` skips a row whose props are all
 * unchanged, so the handlers must keep their identity between renders, while a new `now` redraws
 * the row.
 */
import { memo } from 'react';
import type { ZuzChatSummary } from '../../../bridge/chat';
import { IconButton } from '../../kit/IconButton';
import { Said } from '../../kit/Said';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { chatTime } from '../model/chats';
import { whenLabel } from '../model/whenLabel';
import styles from './ChatSidebar.module.css';
import { Confirmation } from './Confirmation';

interface ChatRowProps {
  readonly chat: ZuzChatSummary;
  readonly now: Date;
  /** It is the one on screen. */
  readonly current: boolean;
  /** It cannot be deleted now. */
  readonly locked: boolean;
  /** It cannot be opened now. */
  readonly closed: boolean;
  /** The person is asked whether to delete it. */
  readonly asked: boolean;
  readonly deleting: boolean;
  readonly onOpen: (id: string) => void;
  /**
   * An id puts the question to that conversation, null takes it back.
   */
  readonly onAsk: (id: string | null) => void;
  readonly onDelete: (chat: ZuzChatSummary) => Promise<void>;
  /** The question was answered with no. */
  readonly onKept: (id: string) => void;
}

export const ChatRow = memo(function ChatRow({ chat, now, current, locked, closed, ...rest }: ChatRowProps) {
  const t = useTexts();
  const { asked, deleting, onOpen, onAsk, onDelete, onKept } = rest;
  // `||` and not `??`, so that an empty title gets the fallback as well.
  const title = chat.title || t('chatgpt.untitled');
  const label = t('chatgpt.delete.rowLabel', { title });
  // Comes before `asked`, so a row with both flags shows the progress and no buttons that could
  // start a second deletion.
  if (deleting) {
    return (
      <li className={styles.row} data-deleting>
        <span className={styles.open}>
          <span className={styles.title}>{title}</span>
          <Spinner />
          <Said role="status">{t('chatgpt.delete.deleting')}</Said>
        </span>
      </li>
    );
  }
  if (asked) {
    // The question is withdrawn first, because the row has no delete button while it is asked.
    // `onKept` then gets the id that this button carries in `data-delete`.
    const keep = () => {
      onAsk(null);
      onKept(chat.id);
    };
    return (
      <li>
        <Confirmation
          label={label}
          cancel={t('chatgpt.delete.no')}
          confirm={t('chatgpt.delete.yes')}
          onCancel={keep}
          onConfirm={() => void onDelete(chat)}
        >
          <strong className={styles.title}>{title}</strong>
          <p>{t('chatgpt.delete.ask')}</p>
        </Confirmation>
      </li>
    );
  }
  // The two buttons are blocked separately: `closed` stops opening and `locked` stops deleting, so
  // one can be free while the other is not.
  return (
    <li className={styles.row}>
      <button
        type="button"
        className={styles.open}
        data-chat={chat.id}
        aria-current={current || undefined}
        disabled={closed}
        title={title}
        onClick={() => onOpen(chat.id)}
      >
        <span className={styles.title}>{title}</span>
        <time>{whenLabel(chatTime(chat), now)}</time>
      </button>
      <IconButton
        icon="trash"
        size="sm"
        className={styles.delete}
        label={label}
        data-delete={chat.id}
        disabled={locked}
        onClick={() => onAsk(chat.id)}
      />
    </li>
  );
});
