import type { MailDetail, MailFolderType, MailSummary } from '../../../bridge/mail';
import type { Translate } from '../../../texts';
import { inParts } from '../../kit/inParts';
import { longDate } from './mailDates';

export const longestSubject = 200;

/** Whom an answer goes to. Without a login, there is nobody who would get it. */
export type Answered = Pick<MailDetail, 'sender' | 'senderLogin'>;

/** Nothing in folders where the mail has nobody to answer. */
export function answeredBy(
  folder: MailFolderType | undefined,
  row: MailSummary,
  detail: MailDetail,
): Answered | undefined {
  // The platform has no answer to a draft either.
  if (folder === 'drafts') return undefined;
  // What one has sent oneself goes on to whoever got it, whom the list names.
  if (folder === 'sent') return row.senderLogin === undefined ? undefined : row;
  return detail;
}

export const replySubject = (subject: string): string =>
  (/^re:\s/i.test(subject) ? subject : `RE: ${subject}`).slice(0, longestSubject);

/** More than people write. A text field with more would keep the window from answering for seconds. */
const mostQuoted = 10_000;

/** The mail's lines as a quotation. Behind very many, a hundred at a time become one: nothing of the text is missing. */
function quoted(body: string): readonly string[] {
  const lines = body.split('\n');
  const rest = inParts(lines.slice(mostQuoted), 100).map((some) => some.join(' '));
  return [...lines.slice(0, mostQuoted), ...rest].map((line) => `> ${line}`);
}

/** Room for the answer, the signature, and the mail as a quotation. */
export function replyMessage(detail: MailDetail, signature: string, t: Translate): string {
  const { sender, body } = detail;
  return [
    '',
    '',
    ...(signature === '' ? [] : [signature, '']),
    t('mail.quoteHeader', { sender, date: longDate(detail) }),
    ...quoted(body),
  ].join('\n');
}
