/*
 * Draws the Outlook folders as a column of buttons. It holds no state of its own: folders, choice
 * and busy flag come in with the state, and a click goes to chooseFolder on the mails object.
 */
import { CountBadge } from '../../kit/CountBadge';
import { badgeCount } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import folderStyles from '../list/FolderList.module.css';
import type { OutlookMails, OutlookMailsState } from './OutlookMails';

interface FolderColumnProps {
  readonly mails: OutlookMails;
  readonly state: OutlookMailsState;
}

/**
 * While busy is set, no folder can be chosen. A folder without unread mails gets no badge, and
 * aria-current is left out where it would be false.
 */
export function FolderColumn({ mails, state: { folders, folderId, busy } }: FolderColumnProps) {
  const t = useTexts();
  return (
    <nav className={`mail-folders ${folderStyles.folders ?? ''}`} aria-label={t('outlook.folders')}>
      <h2 className={folderStyles.heading}>{t('outlook.folders')}</h2>
      {folders.map(({ id, name, unread }) => (
        <button
          key={id}
          type="button"
          className={folderStyles.folder}
          disabled={busy}
          aria-current={id === folderId || undefined}
          onClick={() => mails.chooseFolder(id)}
        >
          <span className={folderStyles.title} title={name}>
            {name}
          </span>
          {unread > 0 && <CountBadge>{badgeCount(unread)}</CountBadge>}
        </button>
      ))}
    </nav>
  );
}
