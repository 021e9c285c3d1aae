import { expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { getAccountId, knownAccountId } from '../../ecampus/account/accountId';
import { learnAccount } from './learnAccount';
import { SessionManager } from '../../session';

const servers = await serversForTests();
test('a sign-in that soon expires still counts as the same account afterwards', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const first = await sessions.signIn(() => signedInClient(servers, 'azeidler'));
  const known: unknown[] = [];
  await learnAccount(first, { known: (lease) => known.push(lease), log: expect.unreachable });
  expect(known).toEqual([first]);

  if (first.client) sessions.expire(first.client);
  const again = await signedInClient(servers, 'azeidler');
  await getAccountId(again);
  await sessions.signIn(() => Promise.resolve(again));
  expect(sessions.state).toMatchObject({ status: 'signed-in', workspace: first.workspace });
});

test('a platform that cannot say whose sign-in it is gets asked again, until it does or the sign-in ends', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const lease = await sessions.signIn(() => signedInClient(servers, 'azeidler'));
  servers.faults.status('/', 500, 4);
  const known: unknown[] = [];
  const lines: string[] = [];
  const pauses: number[] = [];
  const pause = (ms: number): Promise<void> => {
    pauses.push(ms);
    return Promise.resolve();
  };
  await learnAccount(lease, { known: () => known.push(lease.account()), log: (line) => lines.push(line), pause });
  expect([known, lines.length]).toEqual([[servers.world.people.named('azeidler').id], 1]);
  expect(pauses.length).toBeGreaterThan(1);
  expect(pauses).toEqual(pauses.toSorted((one, next) => one - next));

  const next = await sessions.signIn(() => signedInClient(servers, 'azeidler'));
  servers.faults.status('/', 500, 9);
  const signOut = (): Promise<void> => {
    sessions.signOut();
    return Promise.resolve();
  };
  await learnAccount(next, { known: () => expect.unreachable(), log: () => undefined, pause: signOut });
  servers.faults.clear();
});

test('an account that somebody else learned is told at once', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const lease = await sessions.signIn(() => signedInClient(servers, 'azeidler'));
  servers.faults.status('/', 500);
  const told = new Promise((known) => {
    // The next question would come much later.
    void learnAccount(lease, { known, log: () => undefined, pause: () => new Promise(() => undefined) });
  });
  await expect.poll(() => lease.client && getAccountId(lease.client).catch(() => undefined)).toBeDefined();
  expect(await told).toBe(lease);
});
