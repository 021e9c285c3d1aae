import { safeMailHtml, textHtml } from '../../html/mailHtml';
import { inThread, threadOf, type StartThread } from '../../workers/thread';
import type { MailBody } from './graphRecords';

/** Anybody can send a mail that takes a minute to read. So little of it holds up nobody. */
const shortText = 5000;
const timeoutMs = 3000;

export const createMailWorker = threadOf('mailWorker.cjs');

/** The body as the window may draw it; nothing when it is too much to draw. */
const cleaned = ({ isHtml, content }: MailBody): string | null =>
  isHtml ? (safeMailHtml(content) ?? null) : textHtml(content);

/** What the thread answers for a body as `bytesOf` sends it. */
export function mailReply(bytes: Uint8Array): string | null {
  const text = Buffer.from(bytes).toString('utf8');
  return cleaned({ isHtml: text.startsWith('h'), content: text.slice(1) });
}
const bytesOf = ({ isHtml, content }: MailBody): Uint8Array => Buffer.from((isHtml ? 'h' : 't') + content);

export type CleanBody = (body: MailBody, signal: AbortSignal) => Promise<string | null>;

/** Cleans a mail's body, a long one in a thread that is ended in time. */
export const cleanBodyWith =
  (startThread: StartThread = createMailWorker): CleanBody =>
  async (body, signal) => {
    if (body.content.length <= shortText) return cleaned(body);
    const end = await inThread<string | null>(startThread, bytesOf(body), { signal, timeoutMs });
    signal.throwIfAborted();
    return end.kind === 'answered' ? (end.reply ?? null) : null;
  };
