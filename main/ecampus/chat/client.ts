import type { ZuzChatAnswerStart, ZuzChatHistory, ZuzChatList, ZuzChatQuestion } from '../../../bridge/chat';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import { SharedRead, SharedReads } from '../sharedRead';
import { displayTitle } from '../values';
import { parsedJson, parseZuzChatDeleted, parseZuzChatList, parseZuzChatMessages, zuzChatErrorOf } from './answers';
import { interrupted, ZuzChatStreamReader, type ZuzChatStreamItem } from './answerStream';
import { checkQuestion, readyOf, type CheckedQuestion } from './checkQuestion';
import { zuzChatQuery } from './operations';
import { parseZuzChatBootstrap, type ZuzChatSetup } from './page';
import { clearFiles, questionStream, type ChatFileBytes } from './question';
import { judgeAnswer, zuzChatGet, zuzChatPost, type ZuzChatStream } from './requests';

export type ZuzChatUpdate =
  | { readonly type: 'started'; readonly start: ZuzChatAnswerStart }
  | { readonly type: 'text'; readonly text: string }
  /** The conversation's new title; once, after the whole answer. */
  | { readonly type: 'title'; readonly title: string };

interface Asking {
  /** Stops the question or its answer. */
  readonly signal: AbortSignal;
  readonly onUpdate: (update: ZuzChatUpdate) => void;
}

interface Options {
  /** How long the platform may take to begin an answer, once it has the question. */
  readonly startMs?: number;
  /** The longest pause in an answer. */
  readonly idleMs?: number;
}

const messagesInPage = 10;
const longestTitle = 200;
/** So much of an answer that is none tells what it is. */
const mostOfNoAnswer = 64 * 1024;

/** Ends something that has gone silent. */
class Watch {
  readonly #ended = new AbortController();
  #timer: NodeJS.Timeout | undefined;

  get signal(): AbortSignal {
    return this.#ended.signal;
  }

  restart(ms: number): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.#ended.abort(), ms);
  }

  stop(): void {
    clearTimeout(this.#timer);
  }
}

/** ZUZ ChatGPT for one sign-in: it reads the chat's page once and shares what is asked for twice at the same time. */
export class ZuzChatClient {
  readonly #startMs: number;
  readonly #idleMs: number;
  readonly #lists = new SharedReads<ZuzChatList>();
  readonly #histories = new SharedReads<ZuzChatHistory>();
  readonly #deletions = new SharedReads<void>();
  #setup: { readonly read: SharedRead<ZuzChatSetup>; settled: boolean } | undefined;

  constructor(
    private readonly client: IliasClient,
    { startMs = 60_000, idleMs = 90_000 }: Options = {},
  ) {
    this.#startMs = startMs;
    this.#idleMs = idleMs;
  }

  /** What the chat's page offers: known from the first time on, unless it is to be read again. */
  async setup(refresh = false): Promise<ZuzChatSetup> {
    const known = this.#setup;
    if (known && !(refresh && known.settled)) return known.read.join();
    const setup = { read: new SharedRead(() => this.#readSetup()), settled: false };
    this.#setup = setup;
    let isReady = false;
    try {
      const read = await setup.read.join();
      isReady = read.availability.status === 'ready';
      return read;
    } finally {
      setup.settled = true;
      // The terms may be decided at any moment, on the platform's own page.
      if (!isReady && this.#setup === setup) this.#setup = undefined;
    }
  }

  async listChats(count: number): Promise<ZuzChatList> {
    const query = zuzChatQuery({ kind: 'chats', count });
    return this.#lists.join(query, async () => {
      if (!(await this.#keepsHistory())) return { chats: [], complete: true };
      const chats = parseZuzChatList(await this.#getJson(query));
      return { chats, complete: chats.length < count };
    });
  }

  async history(chatId: string, before?: string): Promise<ZuzChatHistory> {
    const query = zuzChatQuery({ kind: 'messages', chatId, before });
    return this.#histories.join(query, async () => {
      if (!(await this.#keepsHistory())) return { turns: [], complete: true };
      const listed = parseZuzChatMessages(await this.#getJson(query));
      const turns = before === undefined ? listed : listed.filter(({ id }) => Number(id) < Number(before));
      return { turns, complete: listed.length < messagesInPage || turns.length < listed.length };
    });
  }

  async deleteChat(chatId: string): Promise<void> {
    const query = zuzChatQuery({ kind: 'delete', chatId });
    return this.#deletions.join(query, async () => {
      if (!(await this.#keepsHistory())) {
        throw new AppError('not-found', 'ZUZ keeps no conversations for this student.');
      }
      parseZuzChatDeleted(await this.#getJson(query));
    });
  }

  /** Fails when the platform would not take the question. */
  async check(question: ZuzChatQuestion, files?: readonly ChatFileBytes[]): Promise<CheckedQuestion> {
    return checkQuestion(await this.setup(), question, files);
  }

  /**
   * Sends a checked question and hands on its answer while it is written. The bytes of its files are gone afterwards,
   * however it ends.
   */
  async ask({ chatId, body, files, size }: CheckedQuestion, { signal, onUpdate }: Asking): Promise<void> {
    const watch = new Watch();
    // On a slow line a large question takes its time; the platform's own begins when it has all of it.
    const question = questionStream(body, files, () => watch.restart(this.#startMs));
    let answer: ZuzChatStream | undefined;
    try {
      signal.throwIfAborted();
      answer = await zuzChatPost(this.client, zuzChatQuery({ kind: 'answer', chatId }), {
        body: question,
        size,
        signal: AbortSignal.any([signal, watch.signal]),
      });
      const text = this.#textOf(answer, watch);
      if (answer.status < 200 || answer.status > 299 || answer.contentType !== 'text/event-stream') {
        throw await this.#noAnswer(answer, text);
      }
      await readAnswer(text, onUpdate);
    } catch (failure) {
      if (signal.aborted) throw new AppError('cancelled', 'The answer was stopped.', { cause: failure });
      if (answer || !watch.signal.aborted) throw failure;
      throw new AppError('offline', 'ZUZ ChatGPT did not begin to answer in time.', { cause: failure });
    } finally {
      watch.stop();
      question.destroy();
      answer?.body.close();
      clearFiles(files);
    }
  }

  async #readSetup(): Promise<ZuzChatSetup> {
    const answer = await zuzChatGet(this.client, zuzChatQuery({ kind: 'bootstrap' }));
    await judgeAnswer(this.client, answer);
    const { readPage } = await import('../page');
    return parseZuzChatBootstrap(await readPage(answer.text, this.client.zuzChatUrl));
  }

  async #keepsHistory(): Promise<boolean> {
    return readyOf(await this.setup()).history;
  }

  async #getJson(query: string): Promise<unknown> {
    const answer = await zuzChatGet(this.client, query);
    await judgeAnswer(this.client, answer);
    const json = parsedJson(answer.text);
    if (json === undefined) throw new AppError('ecampus-unavailable', 'ZUZ ChatGPT answered a read with no JSON.');
    return json;
  }

  async *#textOf({ body }: ZuzChatStream, watch: Watch): AsyncGenerator<string> {
    const decoder = new TextDecoder();
    watch.restart(this.#idleMs);
    try {
      for await (const chunk of body) {
        watch.restart(this.#idleMs);
        yield decoder.decode(chunk, { stream: true });
      }
    } catch (failure) {
      throw interrupted(watch.signal.aborted ? 'The answer stalled.' : 'The answer broke off.', failure);
    }
    yield decoder.decode();
  }

  /** Why something else came in place of an answer. */
  async #noAnswer(answer: ZuzChatStream, pieces: AsyncIterable<string>): Promise<AppError> {
    let text = '';
    for await (const piece of pieces) {
      text += piece;
      if (text.length >= mostOfNoAnswer) break;
    }
    await judgeAnswer(this.client, { ...answer, text });
    return (
      zuzChatErrorOf(parsedJson(text)) ??
      new AppError('ecampus-unavailable', `ZUZ ChatGPT answered a question with ${answer.contentType || 'no type'}.`)
    );
  }
}

async function readAnswer(pieces: AsyncIterable<string>, onUpdate: Asking['onUpdate']): Promise<void> {
  const reader = new ZuzChatStreamReader();
  let title = '';
  const take = (items: readonly ZuzChatStreamItem[]): void => {
    for (const item of items) {
      if (item.kind === 'failed') throw item.error;
      if (item.kind === 'start') onUpdate({ type: 'started', start: item.start });
      if (item.kind === 'text') onUpdate({ type: 'text', text: item.text });
      if (item.kind === 'title') title += item.text;
    }
  };
  for await (const piece of pieces) {
    take(reader.push(piece));
    if (reader.done) break;
  }
  if (!reader.done) take(reader.end());
  if (!reader.done) throw interrupted('The answer ended before ZUZ said it was complete.');
  const whole = displayTitle(title).slice(0, longestTitle);
  if (whole !== '') onUpdate({ type: 'title', title: whole });
}
