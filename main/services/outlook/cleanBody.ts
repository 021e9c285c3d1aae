import { safeMailHtml, textHtml } from '../../html/mailHtml';
import { inThread, threadLimits, threadOf, type StartThread, type Thread } from '../../workers/thread';
import type { MailBody } from './graphRecords';

/** Anybody can send a mail that takes a minute to read. So little of it holds up nobody. */
const shortText = 5000;
const timeoutMs = 3000;

/** The body as the window may draw it; nothing when it is too much to draw. */
const cleaned = ({ isHtml, content }: MailBody): string | null =>
  isHtml ? (safeMailHtml(content) ?? null) : textHtml(content);

/** What the thread answers for a body as `bytesOf` sends it. */
export function mailReply(bytes: Uint8Array): string | null {
  const text = Buffer.from(bytes).toString('utf8');
  return cleaned({ isHtml: text.startsWith('h'), content: text.slice(1) });
}
const bytesOf = ({ isHtml, content }: MailBody): Uint8Array => Buffer.from((isHtml ? 'h' : 't') + content);

export interface CleansBodies {
  /** A body may come soon. */
  prepare(): void;
  /** Nothing when the body is more than can be drawn. */
  clean(body: MailBody): Promise<string | null>;
}

/** Cleans the bodies of mails, a long one in a thread that is ended in time. */
export class BodyCleaner implements CleansBodies {
  /** To start one takes longer than most mails do. */
  #ready: Thread | undefined;

  constructor(
    /** Ends all of it. */
    private readonly signal: AbortSignal,
    private readonly startThread: StartThread = threadOf('mailWorker.cjs'),
  ) {
    signal.addEventListener('abort', () => void this.#ready?.terminate());
  }

  prepare(): void {
    if (this.signal.aborted || this.#ready) return;
    const thread = this.startThread(threadLimits);
    this.#ready = thread;
    const forget = (): void => {
      if (this.#ready === thread) this.#ready = undefined;
    };
    thread.once('error', forget);
    thread.once('exit', forget);
  }

  async clean(body: MailBody): Promise<string | null> {
    if (body.content.length <= shortText) return cleaned(body);
    const ready = this.#ready;
    this.#ready = undefined;
    const start: StartThread = (limits) => ready ?? this.startThread(limits);
    const end = await inThread<string | null>(start, bytesOf(body), { signal: this.signal, timeoutMs });
    this.signal.throwIfAborted();
    return end.kind === 'answered' ? (end.reply ?? null) : null;
  }
}
