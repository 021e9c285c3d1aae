import type { ComposePayload, ComposeRecipient } from '../../../bridge/members';
import { AppError } from '../../errors';
import { fieldsOf } from '../values';

const handleForm = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/;

const invalid = (message: string): AppError => new AppError('invalid-input', message);

/** A login as it was sent, or a role by nothing but its handle. */
function recipientOf(value: unknown): ComposeRecipient | undefined {
  if (typeof value === 'string') return value;
  const { kind, handle, ...others } = fieldsOf(value) ?? {};
  const isRole = kind === 'role' && typeof handle === 'string' && handleForm.test(handle);
  return isRole && Object.keys(others).length === 0 ? { kind, handle } : undefined;
}

/** A mail as the window sent it, once its form is checked; whether it can be sent is for the mail client to say. */
export function composePayloadOf(value: unknown): ComposePayload {
  const fields = fieldsOf(value);
  if (!fields) throw invalid('Invalid message.');
  const recipients = (name: 'to' | 'cc' | 'bcc'): readonly ComposeRecipient[] => {
    const given = fields[name] ?? [];
    const list = Array.isArray(given) ? given.map(recipientOf) : [undefined];
    return list.map((recipient) => {
      if (recipient === undefined) throw invalid(`Invalid message: ${name} must be a list of logins and roles.`);
      return recipient;
    });
  };
  const [to, cc, bcc] = [recipients('to'), recipients('cc'), recipients('bcc')];
  const { subject, message } = fields;
  if (typeof subject !== 'string' || typeof message !== 'string') {
    throw invalid('Invalid message: subject and message must be text.');
  }
  return { to, cc, bcc, subject, message };
}
