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
  await learnAccount(first, (lease) => known.push(lease), expect.unreachable);
  expect(known).toEqual([first]);

  if (first.client) sessions.expire(first.client);
  const again = await signedInClient(servers, 'azeidler');
  await getAccountId(again);
  await sessions.signIn(() => Promise.resolve(again));
  expect(sessions.state).toMatchObject({ status: 'signed-in', workspace: first.workspace });
});

test('a platform that is away leaves the account open and says so', async () => {
  const sessions = new SessionManager({ onChange: () => undefined, accountOf: knownAccountId });
  const lease = await sessions.signIn(() => signedInClient(servers, 'azeidler'));
  servers.faults.status('/', 500);
  const lines: string[] = [];
  await learnAccount(
    lease,
    () => expect.unreachable(),
    (line) => lines.push(line),
  );
  servers.faults.clear();
  expect(lines).toHaveLength(1);
});
