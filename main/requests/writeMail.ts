/*
 * Answers the window's requests about mail contacts, mail settings, sending and drafts, each on
 * the client of the lease that handleSession provides. What the window sends arrives as unknown:
 * settings are checked by mailSettingsChanges, mails pass through composePayloadOf and then
 * mailRoles.outgoing. Sending and saving a draft share one path, which looks at the lease once
 * more after the write.
 */
import { incomingTypes, type IncomingType, type MailSendResult, type MailSettingsChanges } from '../../bridge/mail';
import type { MailRequests } from '../../bridge/requests/mail';
import type { IliasClient } from '../ecampus/client';
import { getContacts } from '../ecampus/mail/contacts';
import type { MailMode } from '../ecampus/mail/outgoing';
import { getMailSettings, saveMailSettings } from '../ecampus/mail/settings';
import { saveMailDraft, sendMail, unconfirmed } from '../ecampus/mail/writeMail';
import { composePayloadOf } from '../services/members/composePayload';
import type { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import { fieldsOf } from '../services/values';
import { clientOf } from '../session';
import { assertInput } from './guards';
import type { Answering, AnswersOf, RequestWrappers } from './wrappers';

const isIncomingType = (value: unknown): value is IncomingType => (incomingTypes as readonly unknown[]).includes(value);

/** The changes as the window sent them; what the platform takes is for the client to say. */
export function mailSettingsChanges(value: unknown): MailSettingsChanges {
  // For each setting undefined means that it was not sent. Null is not the same: a null line
  // length or signature is refused.
  const fields = fieldsOf(value);
  assertInput(fields !== undefined, 'Invalid mail settings.');
  const { incomingType, linebreak, signature } = fields;
  assertInput(
    incomingType === undefined || isIncomingType(incomingType),
    'Invalid mail settings: unknown choice for incoming mail.',
  );
  // Number.isInteger also turns away NaN and the infinities; the range is not looked at here, so 0
  // passes.
  assertInput(
    linebreak === undefined || (typeof linebreak === 'number' && Number.isInteger(linebreak)),
    'Invalid mail settings: the line length must be a whole number.',
  );
  assertInput(
    signature === undefined || typeof signature === 'string',
    'Invalid mail settings: the signature must be text.',
  );
  // Settings that were not sent are left out as keys instead of being carried as undefined. An
  // empty signature is kept, since only undefined counts as absent.
  return {
    ...(incomingType === undefined ? {} : { incomingType }),
    ...(linebreak === undefined ? {} : { linebreak }),
    ...(signature === undefined ? {} : { signature }),
  };
}

type Answered = Pick<
  MailRequests,
  'getMailContacts' | 'getMailSettings' | 'saveMailSettings' | 'sendMail' | 'saveMailDraft'
>;

interface Options {
  readonly mailRoles: Pick<CourseMailRoleHandles, 'outgoing'>;
}

/**
 * Taking handleSession out of its object works because it is an arrow function held in a field; as
 * an ordinary method it would lose its this.
 */
export function writeMailAnswers(
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { mailRoles }: Options,
): AnswersOf<Answered> {
  // The mode only goes into the unconfirmed error, and nothing ties it to the function beside it,
  // so the two must be passed as a matching pair.
  const writing = (
    mode: MailMode,
    write: (client: IliasClient, mail: unknown) => Promise<MailSendResult>,
  ): Answering<MailSendResult> =>
    handleSession(async (lease, _event, mail) => {
      // The arguments are worked out before write is called, so a payload or recipient that throws
      // here means that nothing went out.
      const result = await write(clientOf(lease), mailRoles.outgoing(lease, composePayloadOf(mail)));
      // The mail is out, but its result no longer reaches the window: that must not sound as if nothing had been sent.
      if (!lease.isCurrent()) throw unconfirmed(mode);
      return result;
    });
  return {
    getMailContacts: handleSession((lease) => getContacts(clientOf(lease))),
    getMailSettings: handleSession((lease) => getMailSettings(clientOf(lease))),
    saveMailSettings: handleSession((lease, _event, changes) =>
      saveMailSettings(clientOf(lease), mailSettingsChanges(changes)),
    ),
    sendMail: writing('send', sendMail),
    saveMailDraft: writing('draft', saveMailDraft),
  };
}
