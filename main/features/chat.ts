/*
 * Answers the chat's requests and keeps the files prepared for them. One PreparedFiles is made at
 * once and shared by the caller, the service and the request handlers. The service itself is built
 * in the late callback and left in `loaded`; until then `isAnswering` gives false and `leave` does
 * nothing.
 */
import { chatChannels } from '../../bridge/requests/chat';
import { logAs } from '../log';
import type { ZuzChatService } from '../services/chat/chatService';
import { PreparedFiles } from '../services/chat/preparedFiles';
import { zuzChatFiles } from '../services/workspace/byFeature/chat';
import type { MainTexts } from '../texts';
import type { coursesFeature } from './courses';
import type { Ground } from './ground';

interface Options {
  readonly texts: MainTexts;
  readonly courses: Pick<ReturnType<typeof coursesFeature>, 'localCopy'>;
}

/** Questions to ZUZ ChatGPT and the files that go along with them. */
export function chatFeature(ground: Ground, { texts, courses }: Options) {
  const { workspace, wrappers } = ground;
  const log = logAs('[ZuzChat]');
  const files = new PreparedFiles({ log });
  // Narrowed to the two members used from outside the late callback, which is the one place that
  // sets it.
  let loaded: Pick<ZuzChatService, 'isAnswering' | 'stopAll'> | undefined;
  return {
    files,
    isAnswering: (): boolean => loaded?.isAnswering ?? false,
    /** The window's page is gone, and with it whoever could stop an answer. */
    leave: (): void => loaded?.stopAll(),
    answers: wrappers.late(chatChannels, async () => {
      const [{ chatAnswers }, { ZuzChatService }, { pickChatFiles }] = await Promise.all([
        import('../requests/chat'),
        import('../services/chat/chatService'),
        import('../services/chat/pickChatFiles'),
      ]);
      const chat = new ZuzChatService({
        files,
        onSetup: (lease, { fileTypes }) => zuzChatFiles(workspace, lease, fileTypes),
        log,
      });
      loaded = chat;
      return chatAnswers(wrappers, {
        ...ground,
        ...courses,
        chat,
        files,
        // The app's texts are bound in here, so the handlers pass just the page and its
        // attachments.
        pickFiles: (page, attachments) => pickChatFiles(page, attachments, texts.t),
      });
    }),
  };
}
