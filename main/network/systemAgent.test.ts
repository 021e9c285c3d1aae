/*
 * Sends requests through SystemAgent to local servers and proxies, and checks which way each
 * connection took and how failures are told apart. The signed-in client covers the whole path from
 * a page request to the tunnel, while asksThrough drives the agent alone to look at the socket it
 * hands out. The servers are shared by the file, the proxy is new for each test, and its `asked`
 * list shows which targets it was asked to connect to.
 */
import https from 'node:https';
import { createServer, type AddressInfo, type Server, type Socket } from 'node:net';
import { createServer as createSecureServer, TLSSocket } from 'node:tls';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { makeCertificate } from '../../dev/servers/certificate';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { startProxy, type Proxy } from '../../dev/servers/proxy';
import type { IliasClient } from '../ecampus/client';
import { deliveryOf } from '../ecampus/exams/player/flow';
import { dashboardPath } from '../ecampus/urls';
import { errorCode } from '../errors';
import { SystemAgent } from './systemAgent';
import { waysOf } from './systemNetwork';

const servers = await serversForTests();
let proxy: Proxy;
// A new proxy each time, so that neither a `mood` nor a list of targets reaches the next test.
beforeEach(async () => void (proxy = await startProxy(servers)));
afterEach(() => proxy.close());

/** A client where the browser answers so for the platform's address. */
const clientBehind = (answer: () => string): Promise<IliasClient> =>
  signedInClient(servers, 'azeidler', { network: { waysTo: () => Promise.resolve(waysOf(answer())) } });
const read = (client: IliasClient): Promise<unknown> => client.requestPage({ url: dashboardPath });

// The kind says how the proxy itself is spoken to: PROXY becomes http, HTTPS becomes https. SOCKS
// entries are dropped, and an answer with nothing left, like an empty one, falls back to direct.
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
  // Two pages, but one tunnel: had the second page opened its own, the target would stand here
  // twice.
  expect(proxy.asked).toEqual(['zudirav.test:443']);
});

test('a proxy that refuses is no answer of the platform, and the next try may go through', async () => {
  const client = await clientBehind(() => `PROXY ${proxy.address}`);
  proxy.mood = 'refuses';
  const failure: unknown = await read(client).catch((reason: unknown) => reason);
  // openTunnel gives the refusal the code ECONNREFUSED, as a closed port has it, so the request
  // counts as one that never reached the platform.
  expect([errorCode(failure), deliveryOf(failure)]).toEqual(['offline', 'not-sent']);
  // The proxy is now marked as failed, but #bestFirst moves such a way to the end instead of
  // dropping it; as the sole way it is tried again at once.
  proxy.mood = 'connects';
  await read(client);
});

test('where one way is closed the next one is taken, and the closed one avoided for a while', async () => {
  const closed = await startProxy(servers);
  closed.mood = 'refuses';
  const client = await clientBehind(() => `PROXY ${closed.address};DIRECT`);
  await read(client);
  await read(client);
  // The first read notes the refusal and goes on directly. For the second, #bestFirst puts
  // `direct` ahead of the closed proxy, which is therefore not asked again.
  expect(closed.asked).toHaveLength(1);
  await closed.close();
});

/** Asks for the platform's start page through proxies, and tells whether the site was known when the request went out. */
const asksThrough = (proxies: readonly Proxy[], handshakeMs?: number): Promise<boolean> =>
  new Promise((resolve, reject) => {
    const ways = waysOf(proxies.map(({ address }) => `PROXY ${address}`).join(';'));
    const agent = new SystemAgent({ network: { waysTo: () => Promise.resolve(ways) }, handshakeMs });
    const request = https.get('https://zudirav.test/', { agent });
    request.once('socket', (socket) => {
      // Looked at when the socket is handed over, not when the answer comes: `authorized` is true
      // once the handshake is done and the certificate verified, so false means that the
      // connection was given out too early.
      const isKnown = socket instanceof TLSSocket && socket.authorized;
      // The body has to be drained, or `end` never comes and the promise stays open.
      request.once('response', (answer) => answer.resume().once('end', () => resolve(isKnown)));
    });
    request.once('error', reject);
  });

test('a request gets its connection through a proxy once both sides know each other', async () => {
  expect(await asksThrough([proxy])).toBe(true);
});

const stranger = await makeCertificate(['zudirav.test']);
/**
 * Plain TCP: the first data to arrive is the client's TLS greeting, and the case decides what
 * follows. Without the error listener a reset connection would throw in the test process.
 */
const greeted = (answer: (site: Socket) => void): Server =>
  createServer((site) => site.on('error', () => undefined).once('data', () => answer(site)));

// In each case the proxy opens its tunnel and the encryption behind it fails, so the error comes
// from `secured` and not from openTunnel.
test.each([
  ['says nothing', greeted(() => undefined)],
  ['hangs up', greeted((site) => site.end())],
  ['speaks no encryption', greeted((site) => site.end('HTTP/1.1 400 Bad Request\r\n\r\n'))],
  ['nobody vouches for', createSecureServer({ key: stranger.key, cert: stranger.certificate })],
])('a site behind a proxy that %s was not reached, and the proxy is not to blame', async (_what, site) => {
  await new Promise<void>((resolve) => site.listen(0, '127.0.0.1', resolve));
  const leadsThere = await startProxy(site.address() as AddressInfo);
  // One second instead of the usual ten, for the site that says nothing: there the timer alone
  // ends the wait.
  await expect(asksThrough([leadsThere, proxy], 1000)).rejects.toMatchObject({ code: 'ECONNREFUSED' });
  // Once a tunnel is open, connect does not return to the list of ways, so the working proxy that
  // stands second stays unasked.
  expect(proxy.asked).toEqual([]);
  await leadsThere.close();
  site.close();
});
