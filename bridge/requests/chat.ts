import type {
  PreparedChatFiles,
  ZuzChatFile,
  ZuzChatHistory,
  ZuzChatList,
  ZuzChatQuestion,
  ZuzChatStatus,
} from '../chat';
import type { ChannelsOf } from '../contract';

/** The generation is the window's own sign-in: nothing is done for another one. */
export interface ChatRequests {
  /** Known from the first time on, unless it is to be read again. */
  getZuzChat(refresh?: boolean): ZuzChatStatus;
  /** The newest 25 to 500, in steps of 25. */
  listZuzChats(count: number): ZuzChatList;
  /** The newest questions, or the newest of those before one. */
  getZuzChatMessages(chatId: string, before?: string | null): ZuzChatHistory;
  deleteZuzChat(chatId: string, generation: number): null;
  /** Answers when the question is on its way; what comes of it follows as `zuzChatStream`. */
  sendZuzChatMessage(question: ZuzChatQuestion, streamId: string, generation: number): null;
  /** At any moment of a question, also before it has gone out. */
  cancelZuzChatStream(streamId: string): null;
  openZuzChatInEcampus(): null;
  /** Lets the person choose; null when they choose nothing. */
  pickZuzChatFiles(generation: number): PreparedChatFiles | null;
  /** The window hands over the files themselves, the preload script their paths. */
  dropZuzChatFiles(paths: readonly string[], generation: number): PreparedChatFiles;
  releaseZuzChatFile(token: string): null;
  /** Makes a listed file of a course ready for a question; it is downloaded where there is no copy yet. */
  discussCourseFile(refId: string, generation: number): ZuzChatFile;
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
