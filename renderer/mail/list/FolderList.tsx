/*
 * Lists the mail folders as buttons, marks the one on screen and reports a click by the folder's
 * id. It keeps no state, so the mark moves only when the caller passes another currentId.
 */
import type { MailFolder } from '../../../bridge/mail';
import { CountBadge } from '../../kit/CountBadge';
import { useTexts } from '../../kit/texts/texts';
import styles from './FolderList.module.css';

interface FolderListProps {
  readonly folders: readonly MailFolder[];
  readonly currentId: string | undefined;
  /** Of the folder on screen. */
  readonly unread: number;
  readonly disabled: boolean;
  /**
   * Also called for the folder that is already on screen.
   */
  readonly onChoose: (id: string) => void;
}

export function FolderList({ folders, currentId, unread, disabled, onChoose }: FolderListProps) {
  const t = useTexts();
  return (
    <nav className={`mail-folders ${styles.folders ?? ''}`} aria-label={t('mail.foldersHeader')}>
      <h2 className={styles.heading}>{t('mail.foldersHeader')}</h2>
      {folders.map(({ id, title, type }) => {
        // Without a currentId no folder is marked. The unread count belongs to the current folder
        // alone, so no other can show a badge, and this one does only as an inbox with more than
        // zero.
        const isCurrent = id === currentId;
        return (
          <button
            key={id}
            type="button"
            className={styles.folder}
            disabled={disabled}
            aria-current={isCurrent || undefined}
            onClick={() => onChoose(id)}
          >
            <span className={styles.title}>{title}</span>
            {isCurrent && type === 'inbox' && unread > 0 && <CountBadge>{unread}</CountBadge>}
          </button>
        );
      })}
    </nav>
  );
}
