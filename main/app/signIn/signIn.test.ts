import { expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { getAccountId } from '../../ecampus/account/accountId';
import { IliasClient } from '../../ecampus/client';
import { AppError } from '../../errors';
import { SessionManager } from '../../session';
import { signIn } from './signIn';

const servers = await serversForTests();

type Options = Parameters<typeof signIn>[1];

/** A person who signs in at once, and what happened on the way. */
function scene() {
  const happened: string[] = [];
  const accounts = new Map<IliasClient, string>();
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: (client) => accounts.get(client) });
  const note = (text: string) => () => {
    happened.push(text);
    return Promise.resolve();
  };
  let account = '7';
  let badAnswers = 0;
  const options: Options = {
    sessions,
    versionPolicy: () => Promise.resolve({ status: 'allowed' }),
    lastSignIn: { ready: () => Promise.resolve(true), start: note('wiped') },
    deletion: { finish: note('deletion finished'), keepSince: () => happened.push('new data kept') },
    waitForPerson: note('person signed in'),
    cookies: () => Promise.resolve([]),
    connect: (_cookies, signal) => Promise.resolve(new IliasClient({ baseUrl: 'https://platform.test', signal })),
    readAccount: (client) => {
      if (badAnswers-- > 0) return Promise.reject(new AppError('ecampus-unavailable', 'No.'));
      accounts.set(client, account);
      return Promise.resolve(account);
    },
    unsavedWork: () => true,
    log: (text) => happened.push(text),
  };
  const run = (changes: Partial<Options> = {}): Promise<unknown> =>
    signIn(undefined, { ...options, ...changes }).then(
      () => sessions.state.status,
      (failure: unknown) => (failure instanceof AppError ? failure.code : 'unknown'),
    );
  const expire = async (as: string): Promise<void> => {
    await run();
    const { client } = sessions.lease();
    if (client) accounts.set(client, as);
    if (client) sessions.expire(client);
    happened.length = 0;
  };
  return {
    expire,
    happened,
    run,
    sessions,
    become: (other: string) => (account = other),
    answerBadly: (times: number) => (badAnswers = times),
  };
}

test('a sign-in waits for what an earlier one still removes', async () => {
  const { happened, run } = scene();
  expect(await run()).toBe('signed-in');
  expect(happened).toEqual(['deletion finished', 'person signed in', 'new data kept']);
});

const refusals: readonly (readonly [why: string, code: string, changes: Partial<Options>])[] = [
  ['the version is too old', 'update-required', { versionPolicy: () => Promise.resolve({ status: 'checking' }) }],
  [
    'the last sign-in cannot be removed',
    'unknown',
    { lastSignIn: { ready: () => Promise.resolve(false), start: () => Promise.resolve() } },
  ],
];

test.each(refusals)('nobody is asked to sign in when %s', async (_name, code, changes) => {
  const { happened, run } = scene();
  expect(await run(changes)).toBe(code);
  expect(happened).toEqual([]);
});

test('behind unsaved work only the same account may sign in again', async () => {
  const { become, expire, happened, run, sessions } = scene();
  await expire('7');
  become('8');
  expect(await run()).toBe('account-mismatch');
  expect([happened.at(-1), sessions.state.status]).toEqual(['wiped', 'expired']);
  expect(await run({ readAccount: () => Promise.reject(new Error('No id on the page.')) })).toBe('account-mismatch');
  become('7');
  expect(await run()).toBe('signed-in');
  expect(sessions.state.workspace).toBe(1);
});

test('one bad answer does not cost the person the work on screen', async () => {
  const { answerBadly, expire, run, sessions } = scene();
  await expire('7');
  answerBadly(1);
  expect([await run(), sessions.state.workspace]).toEqual(['signed-in', 1]);
});

test.each([
  ['every page', /ilias\.php/, 'ecampus-unavailable'],
  ['the mailbox alone', /ilMailGUI/, 'signed-in'],
] as const)('an error page for %s is no other account', async (_what, where, withoutWork) => {
  const { expire, run, sessions } = scene();
  const { id } = servers.world.people.named('azeidler');
  await expire(id);
  const changes = { connect: () => signedInClient(servers, 'azeidler'), readAccount: getAccountId };
  servers.faults.errorPage(where, { times: 99 });
  expect([await run(changes), sessions.state.status]).toEqual(['ecampus-unavailable', 'expired']);
  expect(await run({ ...changes, unsavedWork: () => false })).toBe(withoutWork);
  servers.faults.clear();
  await expire(id);
  expect(await run(changes)).toBe('signed-in');
});

test.each([
  ['session-expired', 'session-expired'],
  ['offline', 'offline'],
  ['forbidden', 'signed-in'],
] as const)('an account that cannot be read (%s) ends as %s', async (code, outcome) => {
  const { expire, run } = scene();
  await expire('7');
  const readAccount = () => Promise.reject(new AppError(code, 'No.'));
  expect(await run({ readAccount, unsavedWork: () => false })).toBe(outcome);
});

test.each([
  ['in the end', 'session-changed', () => Promise.resolve([])],
  ['and failed otherwise', 'offline', () => Promise.reject(new AppError('offline', 'No.'))],
] as const)('a sign-in that lost the race %s leaves the newer one alone', async (_name, code, cookies) => {
  const { happened, run, sessions } = scene();
  const late = run({
    waitForPerson: () => {
      sessions.signOut();
      return Promise.resolve();
    },
    cookies,
  });
  expect(await late).toBe(code);
  expect(happened).not.toContain('wiped');
});
