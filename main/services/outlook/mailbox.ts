import type { OutlookMessage } from '../../../bridge/outlook';
import type { Fields } from '../values';
import type { CleansBodies } from './cleanBody';
import type { GraphClient } from './graphClient';
import type { GraphMemory } from './graphMemory';
import { bodyOf, messageOf } from './graphRecords';
import { serverText } from './serverText';

/** What is written down before a message leaves, so that no later run sends it once more. */
export interface SendClaims {
  /** Fails when the message was claimed before, or when that cannot be kept. */
  claim(id: string): Promise<void>;
  /** Nothing had left. */
  release(id: string): Promise<void>;
}

/** What everything that is done with one mailbox works on. */
export interface Mailbox {
  readonly client: GraphClient;
  readonly memory: GraphMemory;
  /** Where the list of a folder goes on. */
  readonly pages: Map<string, string>;
  readonly bodies: CleansBodies;
  readonly claims: SendClaims;
  /** How long after a send without an answer to look for the message, time after time. */
  readonly looksAfterMs: readonly number[];
}

export const messagePath = (id: string, rest = ''): string => `/messages/${encodeURIComponent(id)}${rest}`;

export const attachmentPath = (id: string, attachment: string): string =>
  messagePath(id, `/attachments/${encodeURIComponent(attachment)}`);

const textFields = '?$select=id,body';

const isBlank = (html = ''): boolean => html.replace(/<[^<>]*>/g, '').trim() === '';

/** The message in an answer with its text; what is too much to draw comes once more, as plain text. */
export async function readMessage(mailbox: Mailbox, record: Fields): Promise<OutlookMessage> {
  const { bodies, client, memory } = mailbox;
  const message = messageOf(record);
  const body = bodyOf(record);
  let html = body && (await bodies.clean(body));
  // What is nothing but pictures, too, has a text that says so.
  if (body?.isHtml && (html === null || (isBlank(html) && message.preview !== ''))) {
    const plain = bodyOf(await client.request(messagePath(message.id, textFields), { asText: true }));
    html = plain && (await bodies.clean({ ...plain, isHtml: false }));
  }
  // Only a draft can be overwritten.
  if (message.draft) memory.texts.set(message.id, serverText(record));
  return { ...message, html: html ?? '' };
}
