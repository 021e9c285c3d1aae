import type { ZuzChatFile, ZuzChatQuestion, ZuzChatReady, ZuzChatStreamEvent } from '../../../bridge/chat';
import { Watched } from '../../kit/watched';
import {
  contextOf,
  sentFile,
  withEntry,
  type AnswerEntry,
  type ChatEntry,
  type ChatFailure,
  type QuestionEntry,
} from '../model/conversation';
import type { ChatList } from './ChatList';
import type { HeldFiles } from './HeldFiles';
import type { OpenChat } from './OpenChat';

/** The question under way and its answer. */
export interface ChatStream {
  readonly streamId: string;
  /** The sign-in that it was sent with. */
  readonly generation: number;
  /** The conversation that it was asked in. */
  readonly serial: number;
  readonly chatId: string | null;
  readonly questionKey: string;
  readonly answerKey: string;
  readonly model: string;
  readonly text: string;
  readonly files: readonly ZuzChatFile[];
  /** Why the conversation's messages could not be read before. */
  readonly unread: ChatFailure | null;
}

interface Options {
  readonly chat: OpenChat;
  readonly list: ChatList;
  readonly files: HeldFiles;
  readonly generation: () => number;
  /** Another model answered, which the next question should go to as well. */
  readonly onModel: (id: string) => void;
  /** The question did not go out. Answers whether it could go back into the question field. */
  readonly onReturned: (text: string, failure: ChatFailure | null) => boolean;
}

type EventOf<Type extends ZuzChatStreamEvent['type']> = Extract<ZuzChatStreamEvent, { readonly type: Type }>;

/** Sends questions, one at a time, and lets their answers grow in the log. */
export class Answering {
  readonly running = new Watched<ChatStream | null>(null);
  #asked = 0;
  /** Text that came since the last frame was painted. */
  #buffer = '';
  #frame: number | undefined;

  constructor(private readonly options: Options) {}

  async ask(text: string, model: string, ready: ZuzChatReady): Promise<void> {
    const { chat, files: held, generation } = this.options;
    const { serial, chatId, entries, kept, failure: unread } = chat.state.get();
    const key = `local-${++this.#asked}`;
    const files = held.send();
    const stream: ChatStream = {
      streamId: crypto.randomUUID(),
      generation: generation(),
      serial,
      chatId,
      questionKey: `${key}-q`,
      answerKey: `${key}-a`,
      model,
      text,
      files,
      unread,
    };
    this.running.set(stream);

    const createdAt = new Date().toISOString();
    const asked: QuestionEntry = {
      key: stream.questionKey,
      role: 'user',
      content: text,
      createdAt,
      ...(files.length > 0 && { attachments: files.map(sentFile) }),
    };
    const answer: AnswerEntry = {
      key: stream.answerKey,
      role: 'assistant',
      content: '',
      createdAt,
      status: 'streaming',
      model: ready.models.find(({ id }) => id === model)?.label ?? null,
    };
    chat.change(serial, { entries: [...entries, asked, answer], kept: kept && ready.history, failure: null });

    const question: ZuzChatQuestion = {
      chatId,
      text,
      model,
      ...(!ready.history && { context: contextOf(entries, ready.contextSize) }),
      ...(files.length > 0 && { attachments: files.map(({ token }) => token) }),
    };
    const sent = await window.api.sendZuzChatMessage(question, stream.streamId, stream.generation);
    if (sent.ok) return;
    if (this.#runs(stream)) this.#backToComposer(sent);
  }

  readonly stop = (): void => {
    const stream = this.running.get();
    if (!stream) return;
    void window.api.cancelZuzChatStream(stream.streamId);
    if (this.#hasStarted(stream)) {
      this.#finish({ status: 'stopped' });
      return;
    }
    this.#backToComposer(null);
  };

  readonly take = (event: ZuzChatStreamEvent): void => {
    const stream = this.running.get();
    if (event.streamId !== stream?.streamId || event.generation !== stream.generation) return;
    switch (event.type) {
      case 'started':
        this.#started(stream, event);
        break;
      case 'delta':
        this.#buffer += event.text;
        this.#frame ??= requestAnimationFrame(this.#flushText);
        break;
      case 'title':
        if (stream.chatId !== null) this.options.list.renamed(stream.chatId, event.title);
        break;
      case 'done':
        this.options.files.filesSent(stream.files);
        this.#finish({ status: event.stopped ? 'stopped' : 'done' });
        break;
      case 'error':
        if (this.#hasStarted(stream)) this.#finish({ status: 'failed', failure: event.error });
        else this.#backToComposer(event.error);
    }
  };

  /** No answer goes on in another sign-in than its own. */
  signInChanged(): void {
    const stream = this.running.get();
    if (!stream) return;
    const failure: ChatFailure = { code: 'session-expired' };
    if (this.#hasStarted(stream)) this.#finish({ status: 'failed', failure });
    else this.#backToComposer(failure);
  }

  #started(stream: ChatStream, { chatId, questionId, model }: EventOf<'started'>): void {
    const { chat, list, files, onModel } = this.options;
    files.filesSent(stream.files);
    const id = stream.chatId ?? chatId;
    this.running.set({ ...stream, chatId: id });
    const switched = model !== null && model.id !== stream.model;
    chat.change(stream.serial, ({ entries, chatId: known }) => ({
      chatId: known ?? id,
      entries: withEntry(
        withEntry(entries, stream.questionKey, questionId === null ? {} : { questionId }),
        stream.answerKey,
        { started: true, modelSwitched: switched, ...(model && { model: model.label }) },
      ),
    }));
    if (id !== null) list.asked(id);
    if (switched) onModel(model.id);
  }

  #runs({ streamId }: ChatStream): boolean {
    return this.running.get()?.streamId === streamId;
  }

  #answerOf({ answerKey }: ChatStream): AnswerEntry | undefined {
    const { entries } = this.options.chat.state.get();
    return entries.find((entry): entry is AnswerEntry => entry.key === answerKey && entry.role === 'assistant');
  }

  #hasStarted(stream: ChatStream): boolean {
    return this.#answerOf(stream)?.started === true;
  }

  readonly #flushText = (): void => {
    if (this.#frame !== undefined) cancelAnimationFrame(this.#frame);
    this.#frame = undefined;
    const [stream, text] = [this.running.get(), this.#buffer];
    this.#buffer = '';
    if (!stream || text === '') return;
    const content = (this.#answerOf(stream)?.content ?? '') + text;
    this.#change(stream, (entries) => withEntry(entries, stream.answerKey, { content }));
  };

  #finish(changes: Pick<AnswerEntry, 'status' | 'failure'>): void {
    const stream = this.running.get();
    if (!stream) return;
    this.#flushText();
    this.#change(stream, (entries) => withEntry(entries, stream.answerKey, changes));
    this.running.set(null);
  }

  /**
   * The question goes back to where it was written; when the next one stands there, it stays in the log as failed. One
   * that somebody has stopped has no failure.
   */
  #backToComposer(failure: ChatFailure | null): void {
    const stream = this.running.get();
    if (!stream) return;
    const { files, onReturned } = this.options;
    this.#flushText();
    files.notSent(stream.files);
    const { serial, questionKey, answerKey, unread } = stream;
    if (onReturned(stream.text, failure)) {
      this.options.chat.change(serial, (conversation) => {
        const entries = conversation.entries.filter(({ key }) => key !== questionKey && key !== answerKey);
        // What is still missing can be read again.
        return { entries, failure: conversation.failure ?? (entries.length === 0 ? unread : null) };
      });
    } else {
      this.#change(stream, (entries) =>
        entries.map((entry) => {
          if (entry.key === answerKey && entry.role === 'assistant')
            return failure ? { ...entry, status: 'failed', failure } : { ...entry, status: 'stopped' };
          if (entry.key !== questionKey || entry.role !== 'user') return entry;
          // Its files still wait in the question field.
          const { key, role, content, createdAt } = entry;
          return { key, role, content, createdAt };
        }),
      );
    }
    // Last, since a study draft may wait for this.
    this.running.set(null);
  }

  #change({ serial }: ChatStream, entries: (before: readonly ChatEntry[]) => readonly ChatEntry[]): void {
    this.options.chat.change(serial, (conversation) => ({ entries: entries(conversation.entries) }));
  }
}
