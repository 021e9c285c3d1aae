import type { MailDetail } from '../../../bridge/mail';
import type { Translate } from '../../../texts';
import { longDate } from './mailDates';

export const longestSubject = 200;

export const replySubject = (subject: string): string =>
  (/^re:\s/i.test(subject) ? subject : `RE: ${subject}`).slice(0, longestSubject);

/** Room for the answer, the signature, and the mail as a quotation. */
export function replyMessage(detail: MailDetail, signature: string, t: Translate): string {
  const { sender, body } = detail;
  return [
    '',
    '',
    ...(signature === '' ? [] : [signature, '']),
    t('mail.quoteHeader', { sender, date: longDate(detail) }),
    ...body.split('\n').map((line) => `> ${line}`),
  ].join('\n');
}
