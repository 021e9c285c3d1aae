import { afterEach, beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { startProxy, type Proxy } from '../../dev/servers/proxy';
import type { IliasClient } from '../ecampus/client';
import { deliveryOf } from '../ecampus/exams/player/flow';
import { dashboardPath } from '../ecampus/urls';
import { errorCode } from '../errors';
import { waysOf } from './systemNetwork';

const servers = await serversForTests();
let proxy: Proxy;
beforeEach(async () => void (proxy = await startProxy(servers)));
afterEach(() => proxy.close());

/** A client where the browser answers so for the platform's address. */
const clientBehind = (answer: () => string): Promise<IliasClient> =>
  signedInClient(servers, 'azeidler', { network: { waysTo: () => Promise.resolve(waysOf(answer())) } });
const read = (client: IliasClient): Promise<unknown> => client.requestPage({ url: dashboardPath });

test.each([
  ['DIRECT', ['direct']],
  ['PROXY proxy.test:8080; HTTPS safe.test:443;DIRECT', ['http://proxy.test:8080', 'https://safe.test:443', 'direct']],
  ['SOCKS5 old.test:1080;PROXY proxy.test:80', ['http://proxy.test:80']],
  ['SOCKS old.test:1080', ['direct']],
  ['', ['direct']],
])('the browser’s answer %j names its ways in their order', (answer, ways) => {
  expect(waysOf(answer)).toEqual(ways);
});

test('the platform is reached through the system’s proxy, over a connection that lasts', async () => {
  const client = await clientBehind(() => `PROXY ${proxy.address}`);
  await read(client);
  await read(client);
  expect(proxy.asked).toEqual(['zudirav.test:443']);
});

test('a proxy that refuses is no answer of the platform, and the next try may go through', async () => {
  const client = await clientBehind(() => `PROXY ${proxy.address}`);
  proxy.mood = 'refuses';
  const failure: unknown = await read(client).catch((reason: unknown) => reason);
  expect([errorCode(failure), deliveryOf(failure)]).toEqual(['offline', 'not-sent']);
  proxy.mood = 'connects';
  await read(client);
});

test('where one way is closed the next one is taken, and the closed one avoided for a while', async () => {
  const closed = await startProxy(servers);
  closed.mood = 'refuses';
  const client = await clientBehind(() => `PROXY ${closed.address};DIRECT`);
  await read(client);
  await read(client);
  expect(closed.asked).toHaveLength(1);
  await closed.close();
});
