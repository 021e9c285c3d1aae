import { zuzChatErrorText } from '../../kit/texts/errorText';
import { useTexts } from '../../kit/texts/texts';
import type { ChatRemovalNote } from '../state/ChatRemovals';
import styles from './ChatSidebar.module.css';

/** What came of the last deletion. */
export function RemovalNote({ note }: { readonly note: ChatRemovalNote }) {
  const t = useTexts();
  switch (note.kind) {
    case 'one-failed':
      return (
        <p className={styles.problem} role="alert">
          {t('chatgpt.delete.failedOne', { title: note.title, reason: zuzChatErrorText(note.failure) })}
        </p>
      );
    case 'all-failed':
      return (
        <p className={styles.problem} role="alert">
          {t('chatgpt.delete.failedAll', {
            done: note.done,
            total: note.total,
            reason: zuzChatErrorText(note.failure),
          })}
        </p>
      );
    case 'all-stopped':
      return (
        <p className={styles.note} role="status">
          {t('chatgpt.delete.stoppedAll', { done: note.done, total: note.total })}
        </p>
      );
    case 'all-done':
      return (
        <p className={styles.note} role="status">
          {t('chatgpt.delete.doneAll', { count: note.count })}
        </p>
      );
  }
}
