/*
 * Carries commands to the browser and brings back answers and events, as JSON over two pipes. A
 * session's `send` goes through the shared `DevTools`, which numbers the command and keeps it
 * until an answer with that number settles its promise. Events have no number and are emitted on
 * the session they name. Commands may be sent before `connect`, which writes out those still
 * waiting.
 */
import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
// The test driver's types of the browser's protocol; its package exports only the rest.
import type { Protocol } from '../../../node_modules/playwright-core/types/protocol';

export type { Protocol };
type Method = keyof Protocol.CommandParameters;
type Events = { readonly [Name in keyof Protocol.Events]: [Protocol.Events[Name]] };

interface Told {
  readonly sessionId?: string;
  readonly method: string;
  readonly params: object;
}

interface Answered {
  readonly id: number;
  readonly result?: unknown;
  readonly error?: { readonly message: string };
}

/**
 * The finished text is kept with the callbacks so that `connect` can write the same command, under
 * the same number, to a second browser if the first ended before it answered.
 */
interface Waiting {
  readonly method: Method;
  readonly message: string;
  readonly done: (result: unknown) => void;
  readonly failed: (error: Error) => void;
}

/** What speaks with one page, or with the browser as a whole. */
export class DevToolsSession extends EventEmitter<Events> {
  constructor(
    private readonly devTools: DevTools,
    readonly id?: string,
  ) {
    super();
    // Zero lifts Node's limit of ten listeners per event, above which it prints a warning.
    this.setMaxListeners(0);
  }

  send<M extends Method>(method: M, params?: Protocol.CommandParameters[M]): Promise<Protocol.CommandReturnValues[M]> {
    return this.devTools.send(method, params, this.id) as Promise<Protocol.CommandReturnValues[M]>;
  }
}

/** Speaks the browser's protocol over its two pipes; a message ends with a zero byte. */
export class DevTools {
  readonly browser = new DevToolsSession(this);
  readonly #sessions = new Map<string, DevToolsSession>();
  readonly #waiting = new Map<number, Waiting>();
  #lastId = 0;
  #unfinished: Buffer[] = [];
  #toBrowser: Writable | undefined;
  #hasAnswered = false;

  constructor() {
    this.browser.on('Target.detachedFromTarget', ({ sessionId }) => this.#sessions.delete(sessionId));
  }

  get hasAnswered(): boolean {
    return this.#hasAnswered;
  }

  /** Tells a browser all that nobody has answered yet. */
  connect(toBrowser: Writable, fromBrowser: Readable): void {
    this.#toBrowser = toBrowser;
    // Writing to a browser that has just ended is answered by `end`.
    toBrowser.on('error', () => undefined);
    fromBrowser.on('data', (bytes: Buffer) => this.#read(bytes));
    // A Map keeps insertion order, so the waiting commands go out in the order in which they were
    // sent.
    for (const { message } of this.#waiting.values()) toBrowser.write(message);
  }

  session(id: string): DevToolsSession {
    // The same id gives the same object until the target is detached, so listeners added by
    // different callers all hear its events.
    const session = this.#sessions.get(id) ?? new DevToolsSession(this, id);
    this.#sessions.set(id, session);
    return session;
  }

  send(method: Method, params: object | undefined, sessionId: string | undefined): Promise<unknown> {
    const id = ++this.#lastId;
    // `JSON.stringify` leaves out `params` and `sessionId` when they are undefined, and escapes
    // control characters, so the zero byte can only be the end of the message.
    const message = `${JSON.stringify({ id, method, params, sessionId })}\0`;
    return new Promise((done, failed) => {
      // Registered before writing, and also when there is no pipe yet: the write is then skipped
      // and `connect` makes up for it.
      this.#waiting.set(id, { method, message, done, failed });
      this.#toBrowser?.write(message);
    });
  }

  /** The browser is gone: nothing that was asked will be answered. */
  end(): void {
    for (const { method, failed } of this.#waiting.values()) failed(new Error(`${method}: the browser is closed`));
    this.#waiting.clear();
  }

  #read(bytes: Buffer): void {
    this.#hasAnswered = true;
    let start = 0;
    for (let end = bytes.indexOf(0); end >= 0; end = bytes.indexOf(0, start)) {
      // Bytes are joined before they become text, since a chunk may end inside a character. If
      // `{"id":1,` comes first and `"result":{}}` with its zero byte next, the two are parsed as
      // one message.
      const text = Buffer.concat([...this.#unfinished, bytes.subarray(start, end)]).toString();
      this.#unfinished = [];
      start = end + 1;
      this.#receive(JSON.parse(text) as Told | Answered);
    }
    if (start < bytes.length) this.#unfinished.push(bytes.subarray(start));
  }

  #receive(message: Told | Answered): void {
    if ('method' in message) {
      const { sessionId, method, params } = message;
      // An event for a session that is unknown or already detached is dropped.
      const session: EventEmitter | undefined = sessionId === undefined ? this.browser : this.#sessions.get(sessionId);
      session?.emit(method, params);
      return;
    }
    // Numbers are shared by all sessions, so the id alone finds the caller. The entry goes away
    // first, so that a command is settled once and not sent again by a later `connect`.
    const waiting = this.#waiting.get(message.id);
    this.#waiting.delete(message.id);
    if (message.error) waiting?.failed(new Error(`${waiting.method}: ${message.error.message}`));
    else waiting?.done(message.result);
  }
}
