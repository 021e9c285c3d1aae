import type { MailSummary } from '../../../bridge/mail';
import type { OutlookMessage } from '../../../bridge/outlook';

/** A message as the mail lists draw it. In a folder of one's own messages it is known by who gets it. */
export const asMail = (message: OutlookMessage, ownAddress: string, namesRecipients: boolean): MailSummary => ({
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
