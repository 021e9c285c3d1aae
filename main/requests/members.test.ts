import type { IpcMainInvokeEvent } from 'electron';
import { expect, test } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { CourseMailRoles, CourseRosterAnswer, MemberRoster } from '../../bridge/members';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { composePayloadOf } from '../services/members/composePayload';
import { CourseMailRoleHandles } from '../services/members/mailRoleHandles';
import { SignInAnswers } from '../services/members/signInAnswers';
import { SessionManager } from '../session';
import { memberAnswers } from './members';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const servers = await serversForTests();
const { refId } = servers.world.repository.titled('Wirtschaft und Soziales');

async function signedIn() {
  const rosters = new SignInAnswers<MemberRoster>();
  const mailRoles = new CourseMailRoleHandles();
  const sessions: SessionManager = new SessionManager({
    onChange: ({ generation }) => {
      rosters.keepOnly(generation);
      mailRoles.keepOnly(generation);
    },
    accountOf: knownAccountId,
  });
  const wrappers = new RequestWrappers({
    sessions,
    isAppUrl: (url) => url === appUrl,
    readAccount: getAccountId,
    log: () => undefined,
  });
  const answers = memberAnswers(wrappers, { rosters, mailRoles });
  const ask = async <Data>(name: keyof typeof answers, ...args: unknown[]): Promise<IpcResult<Data>> =>
    (await answers[name].listener(name)(
      { senderFrame: { url: appUrl } } as IpcMainInvokeEvent,
      ...args,
    )) as IpcResult<Data>;
  const signIn = async () => {
    await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));
    servers.arrivals.length = 0;
  };
  await signIn();
  return { ask, sessions, mailRoles, signIn };
}

const dataOf = <Data>(answer: IpcResult<Data>): Data => {
  if (!answer.ok) throw new Error(answer.error);
  return answer.data;
};

test('reads the members of a course once for all who ask, and again when told', async () => {
  const { ask, sessions } = await signedIn();
  const [one, other] = await Promise.all([
    ask<CourseRosterAnswer>('getCourseMembers', refId, false),
    ask<CourseRosterAnswer>('getCourseMembers', refId, true),
  ]);
  expect(dataOf(one)).toEqual(dataOf(other));
  expect(dataOf(one)).toMatchObject({ complete: true, roleMail: true });
  // The course's page, which leads to the members, and their own.
  expect(servers.arrivals).toHaveLength(2);
  await ask('getCourseMembers', refId, false);
  expect(servers.arrivals).toHaveLength(2);
  await ask('getCourseMembers', refId, true);
  expect(servers.arrivals).toHaveLength(3);
  expect(await ask('getCourseMembers', 'x')).toMatchObject({ ok: false, code: 'invalid-input' });
  sessions.signOut();
});

test.each([
  // The next try asks for the list of members, which leads to the roles, and for these.
  ['getCourseMailRoles', 'ilmailmembersearchgui', 2],
  // It begins with the course's page, which leads to the list.
  ['getCourseMembers', 'ilusersgallerygui', 3],
] as const)(
  'after one error page in place of the answer to %s a mail still goes to roles',
  async (name, where, asked) => {
    const { ask, sessions } = await signedIn();
    await ask('getCourseMembers', refId, false);
    servers.faults.errorPage(where);
    expect(await ask(name, refId, true)).toMatchObject({ ok: false, code: 'ecampus-unavailable' });
    servers.arrivals.length = 0;
    expect(dataOf(await ask<CourseMailRoles>('getCourseMailRoles', refId)).roles).toHaveLength(3);
    expect(servers.arrivals).toHaveLength(asked);
    sessions.signOut();
  },
);

test('a role is written to by its handle, which holds for one sign-in', async () => {
  const { ask, sessions, mailRoles, signIn } = await signedIn();
  const { roles } = dataOf(await ask<CourseMailRoles>('getCourseMailRoles', refId));
  expect(JSON.stringify(roles)).not.toContain('#member');
  expect(dataOf(await ask<CourseMailRoles>('getCourseMailRoles', refId)).roles).toEqual(roles);

  const [everyone] = roles;
  const payload = composePayloadOf({
    cc: [{ kind: 'role', handle: everyone?.handle }, 'mcelik'],
    subject: 'Hallo',
    message: '',
  });
  expect(mailRoles.outgoing(sessions.lease(), payload)).toEqual({
    to: [],
    cc: [{ label: 'Alle Mitglieder', address: 'Kursmitglied <#member@[Wirtschaft und Soziales]>' }, 'mcelik'],
    bcc: [],
    subject: 'Hallo',
    message: '',
  });

  const before = sessions.lease();
  await signIn();
  for (const lease of [before, sessions.lease()]) {
    expect(() => mailRoles.outgoing(lease, payload)).toThrow('not one of this sign-in');
  }
  sessions.signOut();
});

const handle = '0b8f9a52-6a7e-4c1d-9f00-1234567890ab';
test.each([
  [undefined, 'Invalid message.'],
  [{ to: 'mcelik', subject: '', message: '' }, 'to must be a list'],
  [{ bcc: [{ kind: 'role', handle: handle.toUpperCase() }], subject: '', message: '' }, 'bcc must be a list'],
  [{ cc: [{ kind: 'role', handle, address: '#member' }], subject: '', message: '' }, 'cc must be a list'],
  [{ to: [], subject: '' }, 'subject and message must be text'],
])('refuses the mail %j', (mail, problem) => {
  expect(() => composePayloadOf(mail)).toThrow(problem);
});
