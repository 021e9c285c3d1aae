import type { WebContents } from 'electron';
import type { ZuzChatAttachments, ZuzChatMessage, ZuzChatQuestion } from '../../bridge/chat';
import type { ChatRequests } from '../../bridge/requests/chat';
import { sendTo } from '../app/window/sendTo';
import { isModelId } from '../ecampus/chat/answerStream';
import { isZuzChatId, zuzChatConversationOf, zuzChatListCountOf, zuzChatPageOf } from '../ecampus/chat/operations';
import { longestQuestion, mostContext } from '../ecampus/chat/page';
import { mostFiles } from '../ecampus/chat/question';
import { extensionOf } from '../ecampus/courses/fileProperties';
import { AppError } from '../errors';
import type { ZuzChatService } from '../services/chat/chatService';
import type { PreparedFiles } from '../services/chat/preparedFiles';
import { fieldsOf, listOf, textLike } from '../services/values';
import type { ListedItem, SessionLease } from '../session';
import { isOn } from '../urls';
import { assertInput, listedItem } from './guards';
import { assertGeneration, type AnswersOf, type RequestWrappers } from './wrappers';

interface Options {
  readonly chat: ZuzChatService;
  readonly files: Pick<PreparedFiles, 'release'>;
  /** The platform's origin. */
  readonly origin: string;
  /** Lets the person choose files that the chat takes; nothing when they choose none. */
  readonly pickFiles: (page: WebContents, attachments: ZuzChatAttachments) => Promise<readonly string[] | undefined>;
  readonly openEcampusWindow: (url: string) => Promise<void>;
  /** Where a listed file lies on this computer; it is downloaded when there is no copy yet. */
  readonly localCopy: (lease: SessionLease, item: ListedItem) => Promise<string>;
}

/** The page of zUdirav on which the trainee finds the chat. */
const chatPlace = '/goto.php?target=copa_6828329&client_id=zuz50';
/** A listing rounds the sizes that it shows. */
const listedTolerance = 1.1;

const isToken = textLike(/^[0-9a-f]{64}$/);

/** The files of a question, by their tokens. */
export function fileTokensOf(value: unknown): readonly string[] {
  const tokens = listOf(value ?? []);
  if (!tokens || tokens.length > mostFiles) {
    throw new AppError('invalid-input', 'Not the files of a question.', { reason: 'zuz-chat-files-many' });
  }
  assertInput(tokens.every(isToken), 'Not a token of a file.');
  assertInput(new Set(tokens).size === tokens.length, 'A file goes along once.');
  return tokens;
}

function contextOf(value: unknown): readonly ZuzChatMessage[] {
  const messages = listOf(value);
  assertInput(
    messages !== undefined && messages.length <= mostContext,
    'Invalid question: too many messages go along.',
  );
  return messages.map((message) => {
    const { role, content } = fieldsOf(message) ?? {};
    assertInput(
      (role === 'user' || role === 'assistant') && typeof content === 'string',
      'Invalid question: a message that goes along is text.',
    );
    return { role, content };
  });
}

export function zuzChatQuestionOf(value: unknown): ZuzChatQuestion {
  const question = fieldsOf(value);
  assertInput(question !== undefined, 'Invalid question.');
  const { chatId, text, model, context } = question;
  assertInput(chatId === null || isZuzChatId(chatId), 'Invalid question: not an id of a conversation.');
  assertInput(typeof text === 'string' && text.trim() !== '', 'Invalid question: it needs text.');
  if (text.length > longestQuestion) {
    const message = 'The question is longer than ZUZ ChatGPT takes.';
    throw new AppError('invalid-input', message, { reason: 'zuz-chat-too-long' });
  }
  assertInput(isModelId(model), 'Invalid question: not a model.');
  const attachments = fileTokensOf(question['attachments']);
  return {
    chatId,
    text,
    model,
    ...((context ?? null) === null ? {} : { context: contextOf(context) }),
    ...(attachments.length > 0 ? { attachments } : {}),
  };
}

export const chatAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { chat, files, origin, pickFiles, openEcampusWindow, localCopy }: Options,
): AnswersOf<ChatRequests> => ({
  getZuzChat: handleSession((lease, _event, refresh = false) => {
    assertInput(typeof refresh === 'boolean', 'refresh must be true or false.');
    return chat.availability(lease, refresh);
  }),
  listZuzChats: handleSession((lease, _event, count) => chat.list(lease, zuzChatListCountOf(count))),
  getZuzChatMessages: handleSession((lease, _event, given, givenBefore) => {
    const { chatId, before } = zuzChatPageOf(given, givenBefore);
    return chat.history(lease, chatId, before);
  }),
  deleteZuzChat: handleSession(async (lease, _event, chatId, generation) => {
    assertGeneration(lease, generation);
    await chat.delete(lease, zuzChatConversationOf(chatId));
    return null;
  }),
  // Nothing is waited for before the chat has the question: a request to stop it may follow at once.
  sendZuzChatMessage: handleSession(async (lease, { sender }, question, streamId, generation) => {
    assertGeneration(lease, generation);
    await chat.send(lease, zuzChatQuestionOf(question), streamId, (event) => sendTo(sender, 'zuzChatStream', event));
    return null;
  }),
  cancelZuzChatStream: handle((_event, streamId) => {
    chat.cancel(streamId);
    return null;
  }),
  openZuzChatInEcampus: handleSession(async () => {
    await openEcampusWindow(origin + chatPlace);
    return null;
  }),
  pickZuzChatFiles: handleSession(async (lease, { sender }, generation) => {
    assertGeneration(lease, generation);
    const { attachments } = await chat.setupForFiles(lease);
    const paths = await pickFiles(sender, attachments);
    return paths ? chat.prepareFiles(lease, paths, 'picker') : null;
  }),
  dropZuzChatFiles: handleSession((lease, _event, given, generation) => {
    assertGeneration(lease, generation);
    const paths = listOf(given);
    assertInput(paths !== undefined, 'Not the paths of dropped files.');
    return chat.prepareFiles(lease, paths, 'drop');
  }),
  releaseZuzChatFile: handle((_event, token) => {
    assertInput(isToken(token), 'Not a token of a file.');
    files.release(token);
    return null;
  }),
  discussCourseFile: handleSession(async (lease, _event, refId, generation) => {
    assertGeneration(lease, generation);
    const item = listedItem(lease, refId);
    assertInput(
      item.type === 'file' && item.downloadUrl !== undefined && isOn(origin, item.downloadUrl),
      'Only a listed file can go to ZUZ ChatGPT.',
    );
    const { attachments } = await chat.setupForFiles(lease);
    const extension = (item.mimeType ?? extensionOf(item.title) ?? '').toLowerCase();
    if (!attachments.acceptedExtensions.includes(extension)) {
      const message = 'ZUZ ChatGPT takes no file of this type.';
      throw new AppError('invalid-input', message, { reason: 'zuz-chat-file-type' });
    }
    if ((item.fileSizeBytes ?? 0) > (attachments.maxFileBytes ?? Infinity) * listedTolerance) {
      const message = 'The file is larger than ZUZ ChatGPT takes.';
      throw new AppError('invalid-input', message, { reason: 'zuz-chat-file-too-large' });
    }
    const path = await localCopy(lease, item);
    lease.assertCurrent();
    const {
      files: [file],
      refused: [refused],
    } = await chat.prepareFiles(lease, [path], 'course');
    if (file) return file;
    const reason = refused?.reason ?? 'zuz-chat-file-unreadable';
    throw new AppError('invalid-input', 'The course file cannot go to ZUZ ChatGPT.', { reason });
  }),
});
