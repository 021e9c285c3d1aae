/*
 * Checks that a mail whose sign-in ends halfway is reported as unconfirmed, and that unusable mail
 * settings are turned away with a fitting message. The first test goes through the request
 * listener to the test servers and holds their reply, which puts the sign-out between the arrival
 * of the mail and its answer. The second calls mailSettingsChanges directly.
 */
import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import type { IpcResult } from '../../bridge';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { knownAccountId } from '../ecampus/account/accountId';
import { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import { SessionManager } from '../session';
import { mailSettingsChanges, writeMailAnswers } from './writeMail';
import { RequestWrappers } from './wrappers';

const servers = await serversForTests();
const nothing = (): void => undefined;

test('a mail that went out while the sign-in ended is never told as unsent', async () => {
  const sessions = new SessionManager({ onChange: nothing, accountOf: knownAccountId });
  const lease = await sessions.signIn(() => signedInClient(servers));
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: () => true,
    readAccount: () => Promise.resolve('1'),
    log: nothing,
  });
  const answers = writeMailAnswers(wrappers, { mailRoles: new CourseMailRoleHandles() });
  const send = (more: object = {}): Promise<IpcResult<unknown>> =>
    answers.sendMail.listener('sendMail')({ senderFrame: { url: 'file:' } } as IpcMainInvokeEvent, {
      to: ['smueller'],
      subject: 'Frage',
      message: 'Hi',
      ...more,
    });
  // The new CourseMailRoleHandles never gave out this handle, so a mail to it is refused with a
  // reason of its own.
  const handle = '00000000-0000-4000-8000-000000000000';
  expect(await send({ to: [{ kind: 'role', handle }] })).toMatchObject({ reason: 'role-recipient-expired' });

  const held = servers.faults.hold('type=message_sent');
  const sending = send();
  // Signing out any earlier could stop the mail before it left, which is a different case from the
  // one meant here.
  await held.arrived;
  sessions.signOut();
  held.release();
  expect(await sending).toMatchObject({ ok: false, reason: 'unconfirmed' });
  lease.client?.stopKeepAlive();
});

test.each([
  [[], 'Invalid mail settings.'],
  [{ incomingType: 'fax' }, 'unknown choice for incoming mail.'],
  [{ linebreak: 72.5 }, 'the line length must be a whole number.'],
  [{ signature: 1 }, 'the signature must be text.'],
])('settings that the window cannot mean are refused (%#)', (changes, why) => {
  // A text given to toThrow only has to occur in the message, so the common beginning can be left
  // off above.
  expect(() => mailSettingsChanges(changes)).toThrow(why);
});
