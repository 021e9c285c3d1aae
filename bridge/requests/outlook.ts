import type { ChannelsOf } from '../contract';
import type {
  OutlookAction,
  OutlookAttachment,
  OutlookDraft,
  OutlookFile,
  OutlookFolder,
  OutlookMessage,
  OutlookPage,
  OutlookReplyKind,
  OutlookStatus,
  OutlookUpload,
  SavedOutlookDraft,
} from '../outlook';

export interface OutlookRequests {
  outlookStatus(): OutlookStatus;
  /** Changes the signature when there is a new one, and answers it. */
  outlookSignature(signature?: string): string;
  /** Ends with the sign-in in the browser. What goes wrong with it is the state's to say. */
  outlookConnect(): OutlookStatus;
  /** With "sign-in" it only gives up one that is under way: the account that was connected before stays known. */
  outlookDisconnect(only?: 'sign-in'): OutlookStatus;
  outlookFolders(): readonly OutlookFolder[];
  /** The newest messages of a folder, or those that follow on the last ones. */
  outlookList(folderId: string, more?: boolean): OutlookPage;
  outlookDetail(messageId: string): OutlookMessage;
  outlookSave(draft: OutlookDraft): SavedOutlookDraft;
  /** Answers the new draft. */
  outlookReply(messageId: string, kind: OutlookReplyKind): OutlookMessage;
  /** Answers the message's id from then on; none after it was deleted. */
  outlookAction(messageId: string, action: OutlookAction): { readonly id: string | null };
  /**
   * Deletes the draft that the composer with this key writes. Without an id it is looked for, and goes to the trash: the
   * answer to the first save may have been lost.
   */
  outlookDiscard(key: string, messageId?: string): null;
  /**
   * Sends a message whose composer shows these files. When others lie there it stays, and they are the answer. A failure
   * for the reason "unconfirmed" leaves open whether the message has gone out.
   */
  outlookSend(messageId: string, files: readonly OutlookFile[]): readonly OutlookAttachment[] | null;
  outlookAddAttachment(messageId: string, upload: OutlookUpload): null;
  outlookRemoveAttachment(messageId: string, attachmentId: string): null;
  /** Asks where to save it; false when the person thought better of it. */
  outlookDownloadAttachment(messageId: string, attachmentId: string): { readonly saved: boolean };
}

export const outlookChannels = {
  outlookStatus: 'outlook:outlookStatus',
  outlookSignature: 'outlook:outlookSignature',
  outlookConnect: 'outlook:outlookConnect',
  outlookDisconnect: 'outlook:outlookDisconnect',
  outlookFolders: 'outlook:outlookFolders',
  outlookList: 'outlook:outlookList',
  outlookDetail: 'outlook:outlookDetail',
  outlookSave: 'outlook:outlookSave',
  outlookReply: 'outlook:outlookReply',
  outlookAction: 'outlook:outlookAction',
  outlookDiscard: 'outlook:outlookDiscard',
  outlookSend: 'outlook:outlookSend',
  outlookAddAttachment: 'outlook:outlookAddAttachment',
  outlookRemoveAttachment: 'outlook:outlookRemoveAttachment',
  outlookDownloadAttachment: 'outlook:outlookDownloadAttachment',
} as const satisfies ChannelsOf<OutlookRequests>;
