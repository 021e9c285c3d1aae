/*
 * Takes a SessionManager through sign-ins, expiries and sign-outs, and checks what that does to
 * its workspaces, to leases handed out earlier and to work run by inSession. The `accounts` map
 * stands in for what is known of a client: the manager asks it through accountOf, so an entry can
 * also appear after the sign-in. It is keyed by client object and shared by the tests, while
 * started() gives a fresh manager and a list of the states it reported.
 */
import { expect, test } from 'vitest';
import type { SessionState } from '../bridge';
import { IliasClient } from './ecampus/client';
import { SessionChangedError, SessionExpiredError } from './errors';
import { inSession, SessionManager, type ListedItem } from './session';

const accounts = new Map<IliasClient, string>();
const folder = (id: string): ListedItem => ({
  id,
  parentId: '1',
  type: 'fold',
  title: 'Woche 1',
  url: 'https://zudirav.test',
  downloadAdvertised: false,
});

const clientOfAccount = (account?: string, signal?: AbortSignal): IliasClient => {
  const client = new IliasClient({ baseUrl: 'https://platform.test', ...(signal ? { signal } : {}) });
  if (account !== undefined) accounts.set(client, account);
  return client;
};

function started(): { readonly sessions: SessionManager; readonly told: SessionState[] } {
  const told: SessionState[] = [];
  const sessions = new SessionManager({
    onChange: (state) => told.push(state),
    accountOf: (client) => accounts.get(client),
  });
  return { sessions, told };
}

const signIn = async (sessions: SessionManager, account?: string): Promise<IliasClient> => {
  const client = clientOfAccount(account);
  await sessions.signIn(() => Promise.resolve(client));
  return client;
};

const signOut = (sessions: SessionManager): Promise<void> => {
  sessions.signOut();
  return Promise.resolve();
};

test('the same account finds its workspace again after an expiry, and nobody else does', async () => {
  const { sessions, told } = started();
  const first = await signIn(sessions, '7');
  sessions.lease().grant([folder('12')]);
  // Clients are compared by identity, so a different client of account 7 ends nothing.
  expect(sessions.expire(clientOfAccount('7'))).toBe(false);
  expect(sessions.expire(first)).toBe(true);
  // The status is already expired, so a late second report changes nothing and adds no generation.
  expect(sessions.expire(first)).toBe(false);
  expect(sessions.lease().account()).toBe('7');
  await signIn(sessions, '7');
  expect(sessions.lease().listed('12')).toEqual(folder('12'));
  const second = sessions.lease().client;
  if (second) sessions.expire(second);
  await signIn(sessions, '8');
  expect(sessions.lease().listed('12')).toBeUndefined();
  sessions.signOut();
  await signIn(sessions, '8');
  // A workspace bears the number of the generation that created it. Account 8 comes with the fifth
  // change and gets workspace 5; a sign-out drops the account, so even the same account starts
  // anew in 7.
  expect(told.map(({ status, workspace }) => `${status} ${workspace}`)).toEqual([
    'signed-in 1',
    'expired 1',
    'signed-in 1',
    'expired 1',
    'signed-in 5',
    'signed-out 6',
    'signed-in 7',
  ]);
  expect(told.map(({ generation }) => generation)).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

test('an account that becomes known after the sign-in counts', async () => {
  const { sessions } = started();
  const client = await signIn(sessions);
  accounts.set(client, '7');
  // The sign-in stored no account. Expiring asks accountOf again and keeps the answer, because the
  // expired generation has no client left to ask; otherwise the next sign-in would start workspace
  // 3.
  sessions.expire(client);
  await signIn(sessions, '7');
  expect(sessions.state).toEqual({ status: 'signed-in', generation: 3, workspace: 1 });
});

test.each([
  [
    'expiry',
    SessionExpiredError,
    (sessions: SessionManager, client: IliasClient) => Promise.resolve(sessions.expire(client)),
  ],
  ['sign-out', SessionChangedError, (sessions: SessionManager) => signOut(sessions)],
  ['another sign-in', SessionChangedError, (sessions: SessionManager) => signIn(sessions, '8')],
])('after an %s old leases are refused and their work is cancelled', async (_name, kind, change) => {
  const { sessions } = started();
  const client = await signIn(sessions, '7');
  const lease = sessions.lease();
  await change(sessions, client);
  expect(lease.isCurrent()).toBe(false);
  expect(() => lease.assertCurrent()).toThrow(kind);
  expect(lease.signal.reason).toBeInstanceOf(kind);
  // An expired workspace may live on in the next generation, so a late grant must fail before it
  // adds anything.
  expect(() => lease.grant([folder('1')])).toThrow(kind);
  expect(lease.listed('1')).toBeUndefined();
});

test('who has signed in again after an expiry is not told to', async () => {
  const { sessions } = started();
  const client = await signIn(sessions, '7');
  const lease = sessions.lease();
  sessions.expire(client);
  await signIn(sessions, '7');
  // The lease ended by expiry, but somebody is signed in again, so inSession replaces the task's
  // failure with SessionChangedError.
  const late = inSession(lease, () => Promise.reject(new SessionExpiredError()));
  await expect(late).rejects.toThrow(SessionChangedError);
});

test('a sign-in that lost the race is dropped, and what its client keeps running stops', async () => {
  const { sessions } = started();
  let signal: AbortSignal | undefined;
  const late = sessions.signIn((given) => {
    signal = given;
    // Signing out inside the factory moves the generation from 0 to 1 after signIn took its lease,
    // so the finished client comes too late and its own signal is aborted.
    sessions.signOut();
    return Promise.resolve(clientOfAccount('7', given));
  });
  await expect(late).rejects.toThrow(SessionChangedError);
  expect(signal?.aborted).toBe(true);
  expect(sessions.state.status).toBe('signed-out');
});
