import { isMailLogin } from '../../../bridge/contacts';
import { NamingError } from '../../errors';
import { roleMailboxOf } from '../members/roleMailbox';
import { isAdvertisedMailRole } from '../members/rolePage';

/** A mail that the platform can be given. */
export interface OutgoingMail {
  readonly to: readonly string[];
  readonly cc: readonly string[];
  readonly bcc: readonly string[];
  readonly subject: string;
  readonly message: string;
  /** The mailboxes of roles among the recipients. */
  readonly roles: readonly string[];
}

export type MailMode = 'send' | 'draft';

const maxRecipients = 100;
const maxSubjectLength = 200;
const maxMessageLength = 100_000;
const maxLoginLength = 255;

interface Recipients {
  readonly list: readonly string[];
  readonly roles: readonly string[];
}

/** Each recipient once. The mailbox of a role counts only as the platform itself has offered it, never as text. */
function recipientsOf(field: string, value: unknown): Recipients {
  if (!Array.isArray(value)) throw new Error(`${field} must be a list of recipients.`);
  const list = new Map<string, string>();
  const roles: string[] = [];
  for (const entry of value as readonly unknown[]) {
    const isRole = isAdvertisedMailRole(entry);
    if (!isRole && typeof entry !== 'string') throw new Error(`${field} must be a list of recipients.`);
    const address = isRole ? roleMailboxOf(entry.address) : entry.trim();
    if (address === undefined) throw new Error(`${field} holds a role without an address zUdirav advertised.`);
    if (address === '' || list.has(address.toLowerCase())) continue;
    if (!isRole && (address.length > maxLoginLength || !isMailLogin(address))) {
      throw new NamingError(`"${address}" is not an zUdirav login.`, address);
    }
    list.set(address.toLowerCase(), address);
    if (isRole) roles.push(address);
  }
  return { list: [...list.values()], roles };
}

/** Checks a mail as it was handed over: for sending it needs a recipient and a subject, as a draft neither. */
export function mailPayload(input: unknown, mode: MailMode): OutgoingMail {
  if (typeof input !== 'object' || input === null || Array.isArray(input)) throw new Error('Invalid message.');
  const { to, cc = [], bcc = [], subject, message } = input as Readonly<Record<string, unknown>>;
  const fields = [recipientsOf('to', to), recipientsOf('cc', cc), recipientsOf('bcc', bcc)] as const;
  const [toList, ccList, bccList] = [fields[0].list, fields[1].list, fields[2].list];
  if (mode === 'send' && toList.length === 0) throw new Error('A message needs at least one recipient.');
  if (toList.length + ccList.length + bccList.length > maxRecipients) {
    throw new Error(`A message can have at most ${maxRecipients} recipients.`);
  }
  if (typeof subject !== 'string') throw new Error('The subject must be text.');
  if (/[\r\n]/.test(subject)) throw new Error('The subject cannot contain a line break.');
  if (subject.length > maxSubjectLength) {
    throw new Error(`The subject can be at most ${maxSubjectLength} characters long.`);
  }
  if (mode === 'send' && subject.trim() === '') throw new Error('A message needs a subject.');
  if (typeof message !== 'string') throw new Error('The message must be text.');
  if (message.length > maxMessageLength) {
    throw new Error(`The message is too long (at most ${maxMessageLength} characters).`);
  }
  return { to: toList, cc: ccList, bcc: bccList, subject, message, roles: fields.flatMap(({ roles }) => roles) };
}
