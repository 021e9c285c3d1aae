/*
 * Builds mails, listings and details for tests from fixed defaults, so a test names only what
 * matters to it. A summary from mailOf can be passed on to listingOf or detailOf, which keep its
 * id, sender and subject.
 */
import type { MailDetail, MailFolder, MailListing, MailSummary } from '../../../bridge/mail';

const folder = (id: string, title: string, type: MailFolder['type']): MailFolder => ({ id, title, type, url: '' });

export const folders = [
  folder('1', 'Posteingang', 'inbox'),
  folder('2', 'Papierkorb', 'trash'),
  folder('3', 'Entwürfe', 'drafts'),
];

/**
 * What is given in more comes last and wins over the defaults.
 */
export const mailOf = (id: string, more: Partial<MailSummary> = {}): MailSummary => ({
  id,
  folderId: '1',
  sender: `Absender ${id}`,
  senderLogin: `login${id}`,
  subject: `Betreff ${id}`,
  dateLabel: '',
  isRead: true,
  hasAttachments: false,
  ...more,
});

/**
 * Puts copies of the mails into the given folder, whatever folder they name themselves.
 */
export const listingOf = (messages: readonly MailSummary[], folderId = '1'): MailListing => ({
  folderId,
  messages: messages.map((mail) => ({ ...mail, folderId })),
  folders,
  total: messages.length,
  unread: 0,
  commands: ['markMailsRead', 'markMailsUnread', ...folders.map(({ id }) => `moveMails_${id}`)],
});

export const detailOf = ({ id, folderId, sender, senderLogin = '', subject }: MailSummary): MailDetail => ({
  id,
  folderId,
  sender,
  senderLogin,
  subject,
  to: 'azeidler',
  dateLabel: '',
  body: `Text ${id}`,
});
