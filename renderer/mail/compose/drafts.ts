import type { MailDetail } from '../../../bridge/mail';
import type { Translate } from '../../../texts';
import type { ComposeRequest } from '../../workspace/handovers';
import type { Recipient } from '../../workspace/recipients';
import { longestSubject, replyMessage, replySubject, type Answered } from '../model/reply';

/** What a mail begins with when its dialog opens. */
export interface ComposeDraft {
  readonly kind: 'new' | 'reply';
  readonly to: readonly Recipient[];
  readonly cc: readonly Recipient[];
  readonly bcc: readonly Recipient[];
  /** Names in the fields that nobody has made recipients of yet. */
  readonly toText?: string;
  readonly ccText?: string;
  readonly bccText?: string;
  readonly subject: string;
  /** The text around the signature, which may come later. */
  readonly message: (signature: string) => string;
  /** What there is to know about this mail. */
  readonly sourceNote?: string;
}

const empty: ComposeDraft = {
  kind: 'new',
  to: [],
  cc: [],
  bcc: [],
  subject: '',
  message: (signature) => (signature === '' ? '' : `\n\n${signature}`),
};

/** A new mail; someone without a login stands in the field by name. */
export function newDraft(request?: ComposeRequest): ComposeDraft {
  if (!request) return empty;
  if ('roles' in request) return { ...empty, to: request.roles };
  const { name, login } = request.recipient;
  return login === undefined ? { ...empty, toText: name } : { ...empty, to: [login] };
}

/** An answer to whoever wrote the mail, unless it goes to someone else. */
export const replyDraft = (detail: MailDetail, t: Translate, { senderLogin }: Answered = detail): ComposeDraft => ({
  ...empty,
  kind: 'reply',
  to: senderLogin === undefined ? [] : [senderLogin],
  subject: replySubject(detail.subject),
  message: (signature) => replyMessage(detail, signature, t),
});

export const forwardDraft = (detail: MailDetail, t: Translate): ComposeDraft => ({
  ...empty,
  subject: `WG: ${detail.subject}`.slice(0, longestSubject),
  message: (signature) => replyMessage(detail, signature, t),
  sourceNote: t('mailManage.forwardNote'),
});

/** How the platform calls a draft that has no subject. */
const withoutSubject = 'Kein Betreff vorhanden';

/** A saved draft once more, without its files. Its recipients are only text: sending shows whether they are logins. */
export const draftCopy = (detail: MailDetail, t: Translate): ComposeDraft => ({
  ...empty,
  toText: detail.to,
  ccText: detail.cc ?? '',
  bccText: detail.bcc ?? '',
  subject: detail.subject === withoutSubject ? '' : detail.subject,
  message: () => detail.body,
  sourceNote: [t('mailManage.draftCopy'), ...(detail.hasAttachments ? [t('mailManage.draftFiles')] : [])].join(' '),
});
