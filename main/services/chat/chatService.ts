import type {
  PreparedChatFiles,
  ZuzChatHistory,
  ZuzChatList,
  ZuzChatQuestion,
  ZuzChatStatus,
  ZuzChatStreamEvent,
} from '../../../bridge/chat';
import { filesOff, readyOf, type CheckedQuestion } from '../../ecampus/chat/checkQuestion';
import { ZuzChatClient, type ZuzChatUpdate } from '../../ecampus/chat/client';
import type { ZuzChatSetup } from '../../ecampus/chat/page';
import { clearFiles } from '../../ecampus/chat/question';
import { perClient } from '../../ecampus/memory';
import { AppError, errorCode, errorSpecifics } from '../../errors';
import type { Log } from '../../log';
import { clientOf, type SessionLease } from '../../session';
import { fileRulesOf, type ChatFileSource, type PreparedFiles } from './preparedFiles';

type Without<Event> = Event extends ZuzChatStreamEvent ? Omit<Event, 'streamId' | 'generation'> : never;
/** What happens to a question, without what tells it from others. */
type Happening = Without<ZuzChatStreamEvent>;

interface Options {
  readonly files: PreparedFiles;
  /** Told what the chat's page offers, whenever somebody asks for it. */
  readonly onSetup: (lease: SessionLease, setup: ZuzChatSetup) => void;
  readonly log: Log;
  /** The text of an answer is gathered for so long before the window gets it. */
  readonly flushMs?: number;
}

/** A question from the moment the window sent it until its answer has ended. */
class Stream {
  readonly #stop = new AbortController();
  /** Fires when the person stops it or the sign-in ends. */
  readonly signal: AbortSignal;
  readonly ended: Promise<void>;
  end: () => void = () => undefined;

  constructor(
    readonly id: string,
    readonly lease: SessionLease,
    readonly tokens: readonly string[],
    readonly relay: (event: ZuzChatStreamEvent) => void,
  ) {
    this.signal = AbortSignal.any([this.#stop.signal, lease.signal]);
    this.ended = new Promise((end) => (this.end = end));
  }

  get stopped(): boolean {
    return this.#stop.signal.aborted;
  }

  stop(): void {
    this.#stop.abort();
  }

  tell(happening: Happening): void {
    const { id: streamId, lease } = this;
    if (lease.isCurrent()) this.relay({ streamId, generation: lease.generation, ...happening });
  }
}

const busy = (message: string): AppError => new AppError('invalid-input', message, { reason: 'zuz-chat-busy' });
const stoppedFailure = (cause: unknown): AppError => new AppError('cancelled', 'The answer was stopped.', { cause });

function assertStreamId(value: unknown): asserts value is string {
  if (typeof value === 'string' && /^[A-Za-z0-9-]{8,64}$/.test(value)) return;
  throw new AppError('invalid-input', 'Invalid stream id.');
}

/** The app's one way to ZUZ ChatGPT: one question at a time, whose answer goes to the window while it is written. */
export class ZuzChatService {
  readonly #chatOf = perClient((client) => new ZuzChatClient(client));
  readonly #streams = new Map<string, Stream>();

  constructor(private readonly options: Options) {}

  /** A question that was stopped, or whose sign-in has ended, is only on its way out. */
  get isAnswering(): boolean {
    return [...this.#streams.values()].some(({ lease, stopped }) => !stopped && lease.isCurrent());
  }

  async availability(lease: SessionLease, refresh: boolean): Promise<ZuzChatStatus> {
    const { availability } = await this.#setup(lease, refresh);
    const ready = availability.status === 'ready';
    const onOff = (on: boolean): string => (on ? 'on' : 'off');
    const detail = ready
      ? `models=${availability.models.length}, history=${onOff(availability.history)}, files=${onOff(availability.attachments.enabled)}`
      : 'consent required';
    this.options.log(`ZUZ ChatGPT bootstrap succeeded (${detail})`);
    return availability;
  }

  /** What the chat's page offers to somebody who may attach files; fails for anybody else. */
  async setupForFiles(lease: SessionLease): Promise<ZuzChatSetup> {
    const setup = await this.#setup(lease);
    readyOf(setup);
    if (!setup.attachments.enabled) throw filesOff();
    return setup;
  }

  async prepareFiles(
    lease: SessionLease,
    paths: readonly unknown[],
    source: ChatFileSource,
  ): Promise<PreparedChatFiles> {
    const { files } = this.options;
    const setup = await this.setupForFiles(lease);
    const prepared = await files.prepareAll(lease.generation, paths, fileRulesOf(setup), source);
    // The next sign-in came too early to forget these.
    if (!lease.isCurrent()) files.consume(prepared.files.map(({ token }) => token));
    lease.assertCurrent();
    return prepared;
  }

  list(lease: SessionLease, count: number): Promise<ZuzChatList> {
    return this.#logged(async () => {
      const list = await this.#chatOf(clientOf(lease)).listChats(count);
      this.options.log(`chat list count=${list.chats.length}`);
      return list;
    });
  }

  history(lease: SessionLease, chatId: string, before?: string): Promise<ZuzChatHistory> {
    return this.#logged(() => this.#chatOf(clientOf(lease)).history(chatId, before));
  }

  delete(lease: SessionLease, chatId: string): Promise<void> {
    return this.#logged(async () => {
      if (this.isAnswering) throw busy('An answer is streaming.');
      await this.#chatOf(clientOf(lease)).deleteChat(chatId);
      this.options.log('chat deleted');
    });
  }

  /**
   * Settles when the question is on its way; what comes of it goes to the relay. It can be stopped from the first
   * moment on, and then nothing is sent that was not sent yet.
   */
  async send(
    lease: SessionLease,
    question: ZuzChatQuestion,
    streamId: unknown,
    relay: (event: ZuzChatStreamEvent) => void,
  ): Promise<void> {
    assertStreamId(streamId);
    const chat = this.#chatOf(clientOf(lease));
    if (this.isAnswering) throw busy('An answer is streaming already.');
    if (this.#streams.has(streamId)) throw new AppError('invalid-input', 'This stream id is taken.');
    const stoppedBefore = [...this.#streams.values()].map(({ ended }) => ended);
    const stream = new Stream(streamId, lease, question.attachments ?? [], relay);
    this.#streams.set(streamId, stream);
    let checked: CheckedQuestion;
    try {
      await Promise.all(stoppedBefore);
      checked = await this.#check(chat, stream, question);
    } catch (failure) {
      this.#end(stream);
      if (!stream.stopped) throw failure;
      this.options.log('message stream cancelled');
      throw stoppedFailure(failure);
    }
    const { length } = checked.files;
    this.options.log(`message stream started${length > 0 ? ` (files=${length})` : ''}`);
    void this.#answer(chat, stream, checked);
  }

  /** Whether there was such a question. */
  cancel(streamId: unknown): boolean {
    assertStreamId(streamId);
    const stream = this.#streams.get(streamId);
    stream?.stop();
    return stream !== undefined;
  }

  stopAll(): void {
    for (const stream of this.#streams.values()) stream.stop();
  }

  async #setup(lease: SessionLease, refresh = false): Promise<ZuzChatSetup> {
    const setup = await this.#logged(() => this.#chatOf(clientOf(lease)).setup(refresh));
    if (lease.isCurrent()) this.options.onSetup(lease, setup);
    return setup;
  }

  /** Whether the question may go out as it is; without its files first, since reading them takes longer. */
  async #check(chat: ZuzChatClient, stream: Stream, question: ZuzChatQuestion): Promise<CheckedQuestion> {
    const { lease, signal, tokens } = stream;
    signal.throwIfAborted();
    const alone = await chat.check(question);
    signal.throwIfAborted();
    if (tokens.length === 0) return alone;
    const rules = fileRulesOf(await chat.setup());
    const files = await this.options.files.read(lease.generation, tokens, rules);
    try {
      const checked = await chat.check(question, files);
      signal.throwIfAborted();
      return checked;
    } catch (failure) {
      clearFiles(files);
      throw failure;
    }
  }

  async #answer(chat: ZuzChatClient, stream: Stream, question: CheckedQuestion): Promise<void> {
    const { files, log, flushMs = 40 } = this.options;
    const { lease, signal, tokens } = stream;
    let gathered = '';
    let timer: NodeJS.Timeout | undefined;
    const flush = (): void => {
      clearTimeout(timer);
      timer = undefined;
      const text = gathered;
      gathered = '';
      if (text !== '') stream.tell({ type: 'delta', text });
    };
    const onUpdate = (update: ZuzChatUpdate): void => {
      if (update.type === 'text') {
        gathered += update.text;
        timer ??= setTimeout(flush, flushMs);
        return;
      }
      flush();
      if (update.type === 'title') {
        stream.tell(update);
      } else {
        // The window lets the files go when it hears of this, or sends them again: it may have stopped the question by now.
        stream.tell({ type: 'started', ...update.start });
      }
    };
    try {
      await chat.ask(question, { signal, onUpdate });
      flush();
      files.consume(tokens);
      stream.tell({ type: 'done', stopped: false });
      log(lease.isCurrent() ? 'message stream completed' : 'message stream ended with the sign-in');
    } catch (failure) {
      flush();
      if (!lease.isCurrent()) {
        log('message stream ended with the sign-in');
      } else if (stream.stopped) {
        log('message stream cancelled');
        stream.tell({ type: 'done', stopped: true });
      } else {
        stream.tell({ type: 'error', error: { code: errorCode(failure), ...errorSpecifics(failure) } });
        this.#logFailure(failure);
      }
    } finally {
      this.#end(stream);
    }
  }

  #end(stream: Stream): void {
    this.#streams.delete(stream.id);
    stream.end();
  }

  async #logged<Result>(work: () => Promise<Result>): Promise<Result> {
    try {
      return await work();
    } catch (failure) {
      this.#logFailure(failure);
      throw failure;
    }
  }

  #logFailure(failure: unknown): void {
    const code = errorCode(failure);
    const { reason } = errorSpecifics(failure);
    if (code !== 'session-changed') {
      this.options.log(`request failed category=${code}${reason === undefined ? '' : ` reason=${reason}`}`);
    }
  }
}
