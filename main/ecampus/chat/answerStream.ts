/*
 * Turns the raw text of a streamed answer into items a caller can show. SseParser cuts text into
 * events, and ZuzChatStreamReader reads the data of each event as JSON and makes at most one item
 * of it. Both carry state from one push to the next, so each stream needs its own reader, fed in
 * order and closed with end(). A failure of the parser isn't thrown: the reader picks it up after
 * the events of the same push and hands it on as the last item.
 */
import type { ZuzChatAnswerStart } from '../../../bridge/chat';
import { AppError } from '../../errors';
import { modelLabel, parsedJson, recordOf, zuzChatErrorOf } from './answers';
import { zuzChatIdOf } from './operations';

/** What a model is called in requests. */
export const isModelId = (value: unknown): value is string =>
  typeof value === 'string' && /^[A-Za-z0-9_.:-]{1,80}$/.test(value);

/**
 * Overlong lines, unreadable events and overlong answers share this code and reason; only the
 * message tells them apart.
 */
export const interrupted = (message: string, cause?: unknown): AppError =>
  new AppError('ecampus-unavailable', message, { reason: 'zuz-chat-interrupted', cause });

export interface SseEvent {
  readonly event: string;
  readonly data: string;
}

const longestLine = 1024 * 1024;

/** Cuts a stream of server-sent events into its events, however its text arrives. */
export class SseParser {
  /**
   * Text after the last line end that was cut: an unfinished line, perhaps with a "\r" held back.
   */
  #buffer = '';
  #data: string[] = [];
  #type = '';
  #started = false;
  /**
   * Once set it stays, and both push and end then return no events.
   */
  #failed: AppError | undefined;

  get failed(): AppError | undefined {
    return this.#failed;
  }

  /** The events that this text completes. */
  push(text: string): readonly SseEvent[] {
    if (this.#failed || text === '') return [];
    // A byte order mark is dropped only at the very start. Empty text returns earlier, so it
    // doesn't use up this one chance.
    this.#buffer += this.#started ? text : text.replace(/^\uFEFF/, '');
    this.#started = true;
    const events = this.#cut(false);
    // Measured after cutting, so only the unfinished line counts, however much text one push
    // brings. Events cut before the failure are still returned.
    if (this.#buffer.length > longestLine) {
      this.#buffer = '';
      this.#failed = interrupted('ZUZ ChatGPT sent a line too long for its stream.');
    }
    return events;
  }

  /** What is unfinished at the end is dropped. */
  end(): readonly SseEvent[] {
    // Cutting once more matters when the text ended in "\r": push held it back, and here it counts
    // as a full line end that may complete the last event.
    const events = this.#failed ? [] : this.#cut(true);
    this.#buffer = '';
    this.#data = [];
    this.#type = '';
    return events;
  }

  #cut(atEnd: boolean): readonly SseEvent[] {
    const events: SseEvent[] = [];
    // "\r\n" has to stand first, or the pair would match as two line ends and make an empty line
    // that completes an event too early.
    const lineEnds = /\r\n|\r|\n/g;
    let start = 0;
    for (let found = lineEnds.exec(this.#buffer); found; found = lineEnds.exec(this.#buffer)) {
      const end = lineEnds.lastIndex;
      // The other half of this line end may still come.
      if (found[0] === '\r' && end === this.#buffer.length && !atEnd) break;
      const event = this.#read(this.#buffer.slice(start, found.index));
      if (event) events.push(event);
      start = end;
    }
    this.#buffer = this.#buffer.slice(start);
    return events;
  }

  /** An empty line completes an event. */
  #read(line: string): SseEvent | undefined {
    if (line === '') {
      const event = { event: this.#type || 'message', data: this.#data.join('\n') };
      // Counts the data lines, not their characters: a lone "data" line completes an event with
      // empty data, while a block with only a type yields none. Either way the type is reset and
      // doesn't leak into the next event.
      const complete = this.#data.length > 0;
      this.#data = [];
      this.#type = '';
      return complete ? event : undefined;
    }
    // Only one space after the colon is dropped, and later colons stay in the value. A comment
    // such as ": ping" has an empty field name and so changes nothing.
    const [, field = '', value = ''] = /^([^:]*)(?:: ?([^]*))?$/.exec(line) ?? [];
    if (field === 'data') this.#data.push(value);
    if (field === 'event') this.#type = value;
    return undefined;
  }
}

export type ZuzChatStreamItem =
  /** The platform has taken the question. */
  | { readonly kind: 'start'; readonly start: ZuzChatAnswerStart }
  | { readonly kind: 'text'; readonly text: string }
  /** A piece of the conversation's new title. */
  | { readonly kind: 'title'; readonly text: string }
  | { readonly kind: 'done' }
  | { readonly kind: 'failed'; readonly error: AppError };

const longestAnswer = 2_000_000;

/** Reads an answer while it is written. It ends when the platform says so, or with its first failure. */
export class ZuzChatStreamReader {
  readonly #parser = new SseParser();
  /**
   * Set to "title" by an "entitle" event and never set back, so all later text belongs to the
   * title.
   */
  #phase: 'text' | 'title' = 'text';
  #length = 0;
  #ended = false;
  #done = false;

  /** Whether the platform said that the answer is complete. */
  get done(): boolean {
    return this.#done;
  }

  push(text: string): readonly ZuzChatStreamItem[] {
    return this.#take(this.#parser.push(text));
  }

  end(): readonly ZuzChatStreamItem[] {
    return this.#take(this.#parser.end());
  }

  #take(events: readonly SseEvent[]): readonly ZuzChatStreamItem[] {
    const items: ZuzChatStreamItem[] = [];
    for (const { data } of events) {
      // Events behind the end are ignored, even when they came in the same push.
      if (this.#ended) return items;
      const item = this.#read(data);
      if (!item) continue;
      items.push(item);
      this.#done = item.kind === 'done';
      this.#ended = item.kind === 'done' || item.kind === 'failed';
    }
    const { failed } = this.#parser;
    // If "[DONE]" was already read, an overlong rest behind it no longer turns the complete answer
    // into a failure.
    if (!failed || this.#ended) return items;
    this.#ended = true;
    return [...items, { kind: 'failed', error: failed }];
  }

  /**
   * The order of the checks decides: an error wins over anything else in the same event. Text that
   * isn't JSON ends the answer, whereas JSON that is no object, or has nothing known in it, is
   * skipped.
   */
  #read(data: string): ZuzChatStreamItem | undefined {
    if (data === '[DONE]') return { kind: 'done' };
    const json = parsedJson(data);
    if (json === undefined) return failure('ZUZ ChatGPT sent an event that is no JSON.');
    const event = recordOf(json);
    if (!event) return undefined;
    const error = zuzChatErrorOf(event);
    if (error) return { kind: 'failed', error };
    const [chat, message] = [recordOf(event['chat']), recordOf(event['message'])];
    if (chat && message) return { kind: 'start', start: answerStart(chat, message) };
    if (event['entitle']) {
      this.#phase = 'title';
      return undefined;
    }
    const text = deltaIn(event['choices']);
    if (text === '') return undefined;
    // Title pieces count towards the same total as the answer. The piece that crosses the limit is
    // not passed on.
    this.#length += text.length;
    if (this.#length > longestAnswer) return failure('ZUZ ChatGPT sent more than one answer holds.');
    return { kind: this.#phase, text };
  }
}

const failure = (message: string): ZuzChatStreamItem => ({ kind: 'failed', error: interrupted(message) });

/**
 * Any other shape gives an empty string, which the reader treats as no news.
 */
function deltaIn(choices: unknown): string {
  const [first] = Array.isArray(choices) ? (choices as readonly unknown[]) : [];
  const content = recordOf(recordOf(first)?.['delta'])?.['content'];
  return typeof content === 'string' ? content : '';
}

type Fields = Readonly<Record<string, unknown>>;

/**
 * Only the first answer counts; without one, the ids are looked up on an empty record. A model
 * whose name doesn't fit isModelId becomes null, and one without a label is shown by its name.
 */
export function answerStart(chat: Fields, message: Fields): ZuzChatAnswerStart {
  const { answers } = message;
  const answer = recordOf(Array.isArray(answers) ? answers[0] : undefined) ?? {};
  const name = recordOf(answer['model'])?.['name'];
  return {
    chatId: zuzChatIdOf(chat['id']),
    questionId: zuzChatIdOf(message['id']),
    answerId: zuzChatIdOf(answer['id']),
    model: isModelId(name) ? { id: name, label: modelLabel(answer['model']) ?? name } : null,
  };
}
