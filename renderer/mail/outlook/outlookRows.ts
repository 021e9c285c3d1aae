import type { MailSummary } from '../../../bridge/mail';
import type { OutlookMessage } from '../../../bridge/outlook';
import { fold, matchesAll, queryTerms } from '../../kit/texts/searchWords';
import type { OutlookMailsState } from './OutlookMails';

/** A message as the mail lists draw it. In a folder of one's own messages it is known by who gets it. */
const asMail = (message: OutlookMessage, ownAddress: string, namesRecipients: boolean): MailSummary => ({
  id: message.id,
  folderId: message.folderId,
  sender: namesRecipients
    ? [...message.to, ...message.cc].join(', ')
    : message.from || message.fromAddress || ownAddress,
  subject: message.subject,
  date: message.date,
  dateLabel: '',
  isRead: message.read,
  hasAttachments: message.hasAttachments,
});

export interface OutlookRow {
  readonly message: OutlookMessage;
  readonly mail: MailSummary;
}

const ownFolders: readonly unknown[] = ['drafts', 'sentitems'];

/** Whether the folder on screen holds what one has written oneself. */
export const namesRecipients = ({ folders, folderId }: Pick<OutlookMailsState, 'folders' | 'folderId'>): boolean =>
  ownFolders.includes(folders.find(({ id }) => id === folderId)?.kind);

/** The loaded messages in which the search finds all its words. */
export function visibleRows(
  { messages, search, ...folder }: Pick<OutlookMailsState, 'folders' | 'folderId' | 'messages' | 'search'>,
  ownAddress: string,
): readonly OutlookRow[] {
  const terms = queryTerms(search);
  const own = namesRecipients(folder);
  return messages
    .map((message) => ({ message, mail: asMail(message, ownAddress, own) }))
    .filter(({ mail }) => terms.length === 0 || matchesAll(fold(`${mail.sender} ${mail.subject}`), terms));
}
