import type { ChannelsOf, Unbuilt } from '../contract';

export interface MailRequests {
  getInbox: Unbuilt;
  getMailDetail: Unbuilt;
  markMailsRead: Unbuilt;
  markMailsUnread: Unbuilt;
  moveMail: Unbuilt;
  deleteMailPermanently: Unbuilt;
  getMailFavorites(): readonly string[];
  setMailFavorite(mailId: string, on: boolean): readonly string[];
  downloadMailAttachments: Unbuilt;
  getMailContacts: Unbuilt;
  getMailSettings: Unbuilt;
  saveMailSettings: Unbuilt;
  sendMail: Unbuilt;
  saveMailDraft: Unbuilt;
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
