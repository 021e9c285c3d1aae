import type { ChannelsOf, Unbuilt } from '../contract';

export interface OutlookRequests {
  outlookStatus: Unbuilt;
  outlookSignature: Unbuilt;
  outlookConnect: Unbuilt;
  outlookDisconnect: Unbuilt;
  outlookFolders: Unbuilt;
  outlookList: Unbuilt;
  outlookDetail: Unbuilt;
  outlookSave: Unbuilt;
  outlookReply: Unbuilt;
  outlookAction: Unbuilt;
  outlookSend: Unbuilt;
  outlookAddAttachment: Unbuilt;
  outlookRemoveAttachment: Unbuilt;
  outlookDownloadAttachment: Unbuilt;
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
  outlookSend: 'outlook:outlookSend',
  outlookAddAttachment: 'outlook:outlookAddAttachment',
  outlookRemoveAttachment: 'outlook:outlookRemoveAttachment',
  outlookDownloadAttachment: 'outlook:outlookDownloadAttachment',
} as const satisfies ChannelsOf<OutlookRequests>;
