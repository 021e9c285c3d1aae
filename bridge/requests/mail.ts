import type { MailContact } from '../contacts';
import type { ChannelsOf } from '../contract';
import type { MailDetail, MailListing, MailSendResult, MailSettings, MailSettingsChanges, MailSummary } from '../mail';
import type { ComposePayload } from '../members';

export interface MailRequests {
  /** Lists a folder that the inbox named; without an id the inbox itself. */
  getInbox(folderId?: string): MailListing;
  getMailDetail(mailId: string): MailDetail;
  /** Both answer the folder's mails as they are then. */
  markMailsRead(mailIds: readonly string[]): readonly MailSummary[];
  markMailsUnread(mailIds: readonly string[]): readonly MailSummary[];
  /** Both answer the folder that the mail has left. */
  moveMail(mailId: string, targetId: string): MailListing;
  deleteMailPermanently(mailId: string): MailListing;
  getMailFavorites(): readonly string[];
  setMailFavorite(mailId: string, on: boolean): readonly string[];
  /** Asks where to save them; false when the person thought better of it. */
  downloadMailAttachments(mailId: string): { readonly saved: boolean };
  /** Everyone in the groups that the person belongs to, by name. */
  getMailContacts(): readonly MailContact[];
  getMailSettings(): MailSettings;
  /** Answers the settings as the platform has kept them. */
  saveMailSettings(changes: MailSettingsChanges): MailSettings;
  /** A failure of both for the reason "unconfirmed" leaves open whether the platform has taken the mail. */
  sendMail(mail: ComposePayload): MailSendResult;
  saveMailDraft(mail: ComposePayload): MailSendResult;
}

export const mailChannels = {
  getInbox: 'mail:getInbox',
  getMailDetail: 'mail:getMailDetail',
  markMailsRead: 'mail:markMailsRead',
  markMailsUnread: 'mail:markMailsUnread',
  moveMail: 'mail:moveMail',
  deleteMailPermanently: 'mail:deleteMailPermanently',
  getMailFavorites: 'mail:getMailFavorites',
  setMailFavorite: 'mail:setMailFavorite',
  downloadMailAttachments: 'mail:downloadMailAttachments',
  getMailContacts: 'mail:getMailContacts',
  getMailSettings: 'mail:getMailSettings',
  saveMailSettings: 'mail:saveMailSettings',
  sendMail: 'mail:sendMail',
  saveMailDraft: 'mail:saveMailDraft',
} as const satisfies ChannelsOf<MailRequests>;
