import { ActionButton } from '../../kit/ActionButton';
import { useTexts } from '../../kit/texts/texts';
import { useWatched } from '../../kit/watched';
import type { Chat } from '../state/Chat';
import styles from './ChatSidebar.module.css';
import { Confirmation } from './Confirmation';

interface DeleteAllProps {
  readonly chat: Chat;
  readonly count: number;
  /** There are no more than these. */
  readonly complete: boolean;
}

/** The question whether to delete all conversations, then how far it is. */
export function DeleteAll({ chat, count, complete }: DeleteAllProps) {
  const t = useTexts();
  const { asking, removal } = useWatched(chat.removals.state);
  if (removal?.kind === 'all') {
    const { done, total, stopping } = removal;
    return (
      <div className={styles.question}>
        <p role="status">{t('chatgpt.delete.progress', { done, total })}</p>
        <progress className={styles.progress} value={done} max={total} aria-hidden />
        <div className={styles.answers}>
          <ActionButton
            type="button"
            className="btn-sm"
            autoFocus
            disabled={stopping}
            onClick={chat.removals.stopDeleting}
          >
            {t(stopping ? 'chatgpt.delete.stopping' : 'chatgpt.delete.stop')}
          </ActionButton>
        </div>
      </div>
    );
  }
  if (asking !== 'all' || count === 0) return null;
  const keep = () => {
    chat.removals.ask(null);
    chat.focus.toDeleteButton('all');
  };
  return (
    <Confirmation
      label={t('chatgpt.delete.all')}
      cancel={t('common.cancel')}
      confirm={t('chatgpt.delete.yesAll', { count })}
      onCancel={keep}
      onConfirm={() => void chat.removals.deleteAll()}
    >
      <strong>{t(complete ? 'chatgpt.delete.askAll' : 'chatgpt.delete.askNewest', { count })}</strong>
      <p>{t('chatgpt.delete.noUndo')}</p>
    </Confirmation>
  );
}
