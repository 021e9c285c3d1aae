import { createHash } from 'node:crypto';
import type { Fields } from '../values';
import { bodyOf, messageOf } from './graphRecords';

/** A message as the mailbox had it last: what it says, and to whom. */
export interface ServerText {
  /** Changes with everything about the message. */
  readonly version: unknown;
  readonly marks: ReadonlySet<string>;
  readonly pictures: number;
  readonly recipients: string;
}

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" };

/** Tells a text by its subject and words. The same ones come back in other tags, and with other blanks. */
export function markOf(subject: string, html: string): string {
  const words = html
    .replace(/^[^]*?<body\b[^<>]*>/i, '')
    .replace(/<[^<>]*>/g, '')
    .replace(/&(?:nbsp|#160|#xa0);/gi, '')
    .replace(/&(amp|lt|gt|quot|#39);/g, (_, name: string) => signs[name] ?? '')
    .replace(/[\s\u200b\ufeff]+/g, '');
  return createHash('sha256').update(`${subject.trim()}\n${words}`).digest('base64');
}

export const versionOf = (record: Fields): unknown => record['@odata.etag'];

export function markIn(record: Fields): string {
  const { subject } = record;
  return markOf(typeof subject === 'string' ? subject : '', bodyOf(record)?.content ?? '');
}

/** How many pictures of its own a text shows. */
const picturesIn = (record: Fields): number =>
  (bodyOf(record)?.content.match(/<img\b[^<>]*/gi) ?? []).filter((tag) => /\bcid:/i.test(tag)).length;

/** Whether a message still says what is known of it, or what one of the lost saves has said. A new photo says more. */
export function saysTheSame(record: Fields, { marks, pictures }: ServerText, lost: readonly string[] = []): boolean {
  const mark = markIn(record);
  return (marks.has(mark) || lost.includes(mark)) && picturesIn(record) <= pictures;
}

/** To whom a message goes; in which order does not matter. */
export function recipientsIn(record: Fields): string {
  const { to, cc, bcc } = messageOf(record);
  return [to, cc, bcc]
    .map((list) =>
      list
        .map((address) => address.toLowerCase())
        .toSorted()
        .join(),
    )
    .join(';');
}

/** The text in an answer; beside it, what was sent counts as well. */
export const serverText = (record: Fields, sent: readonly string[] = []): ServerText => ({
  version: versionOf(record),
  marks: new Set([markIn(record), ...sent]),
  pictures: picturesIn(record),
  recipients: recipientsIn(record),
});
