import type { ChannelsOf, Unbuilt } from '../contract';

export interface ChatRequests {
  getZuzChat: Unbuilt;
  listZuzChats: Unbuilt;
  getZuzChatMessages: Unbuilt;
  deleteZuzChat: Unbuilt;
  sendZuzChatMessage: Unbuilt;
  cancelZuzChatStream: Unbuilt;
  openZuzChatInEcampus: Unbuilt;
  pickZuzChatFiles: Unbuilt;
  dropZuzChatFiles: Unbuilt;
  releaseZuzChatFile: Unbuilt;
  discussCourseFile: Unbuilt;
}

export const chatChannels = {
  getZuzChat: 'chat:getZuzChat',
  listZuzChats: 'chat:listZuzChats',
  getZuzChatMessages: 'chat:getZuzChatMessages',
  deleteZuzChat: 'chat:deleteZuzChat',
  sendZuzChatMessage: 'chat:sendZuzChatMessage',
  cancelZuzChatStream: 'chat:cancelZuzChatStream',
  openZuzChatInEcampus: 'chat:openZuzChatInEcampus',
  pickZuzChatFiles: 'chat:pickZuzChatFiles',
  dropZuzChatFiles: 'chat:dropZuzChatFiles',
  releaseZuzChatFile: 'chat:releaseZuzChatFile',
  discussCourseFile: 'chat:discussCourseFile',
} as const satisfies ChannelsOf<ChatRequests>;
