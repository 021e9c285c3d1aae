/*
 * Runs IliasClient against local test servers and checks what it sends, how it paces and repeats
 * requests, how it notices an ended sign-in and which error code a failure gets. Faults are queued
 * under a part of an address and used up by matching requests, arrivals lists the requests that
 * reached the servers, and world holds sign-ins and platform settings. The servers are shared by
 * all tests, so the hooks reset this state and the clock between them. Tests that move time fake
 * just the timers they name, since real network traffic still has to run meanwhile.
 */
import { EventEmitter } from 'node:events';
import { ClientRequest } from 'node:http';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { IliasClient } from './client';
import { getContainerContents } from './courses/contents';
import { getCourses } from './courses/dashboard';
import { fetchFile } from './files/fetchFile';
import { withPriority, type RequestPriority } from './lanes';
import { dashboardPath } from './urls';

const origin = 'https://zudirav.test';
const servers = await serversForTests();

// A fault left unused by one test would otherwise hit the next. Setting the length to 0 empties
// the very array that the servers write to, where a new array would not be seen by them.
beforeEach(() => {
  servers.faults.clear();
  servers.arrivals.length = 0;
  Object.assign(servers.world.platform, { signedOut: 'redirect', publicArea: undefined });
});
afterEach(() => void vi.useRealTimers());

const asked = (): readonly string[] => servers.arrivals.map(({ url }) => url);

// /start sets a cookie and redirects to /set. The cookie has to go along on that next hop, beside
// the session cookie, and again on the separate request to /after.
test('carries the cookies of the sign-in and those that the platform sets on the way', async () => {
  const client = await signedInClient(servers);
  const hop = new Response(null, { status: 302, headers: { Location: '/set', 'Set-Cookie': 'step=one; path=/' } });
  servers.faults.add('/start', { kind: 'answer', answer: () => hop });
  const seen: (string | null)[] = [];
  for (const address of ['/set', '/after']) {
    const answer = (request: Request): Response => {
      seen.push(request.headers.get('Cookie'));
      return new Response('<html><p>Da</p></html>', { headers: { 'Content-Type': 'text/html' } });
    };
    servers.faults.add(address, { kind: 'answer', answer });
  }
  await client.fetchIliasPage(`${origin}/start`);
  await client.fetchIliasPage(`${origin}/after`);
  expect(seen).toEqual([expect.stringMatching(/PHPSESSID=\w+; step=one/), expect.stringContaining('step=one')]);
});

// The redirect after the POST is followed with a GET, so the form is not sent twice. Both requests
// together call waitForRateLimit once: a hop belongs to the turn of the request that led to it.
test('posts a form once, follows its redirect as a page, and takes one turn for it', async () => {
  const client = await signedInClient(servers);
  const turns = vi.spyOn(client, 'waitForRateLimit');
  const saved = (): Response => new Response(null, { status: 302, headers: { Location: dashboardPath } });
  servers.faults.add('/save', { kind: 'answer', answer: saved });
  const page = await client.requestPage({ url: '/save', body: new URLSearchParams({ title: 'Käse & Brot' }) });
  expect(servers.arrivals.map(({ method }) => method)).toEqual(['POST', 'GET']);
  expect([page.url, turns.mock.calls.length]).toEqual([origin + dashboardPath, 1]);
});

test('sends what is most urgent first, one request after each pause', async () => {
  // setImmediate stays real, because nextTurn needs it to let promises and sockets move on while
  // the clock stands still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const client = await signedInClient(servers, 'azeidler', { rateLimitMs: 1000, activeRateLimitMs: 350 });
  const turns = vi.spyOn(client, 'waitForRateLimit');
  const ask = (priority: RequestPriority): Promise<unknown> =>
    withPriority(priority, async () => {
      // Whatever the work waits for on its way, its requests keep their urgency.
      await nextTurn();
      return client.requestPage({ url: `${dashboardPath}&for=${priority}` });
    });

  // The first request goes out without any advance of the clock; it is what makes the following
  // four wait.
  await ask('normal');
  const waiting = Promise.all((['background', 'normal', 'interactive', 'exam'] as const).map(ask));
  // One call came from the first request and four come from the waiting ones. The clock must not
  // move before all five are counted, or a less urgent request could leave while "exam" is not yet
  // in the queue.
  while (turns.mock.calls.length < 5) await nextTurn();
  // They were asked for in the order background, normal, interactive, exam and leave in reverse.
  // 350 ms must be enough for each of the first three, while the background request is given the
  // full 1000. Holding each request until it has arrived keeps the steps apart.
  for (const pause of [350, 350, 350, 1000]) {
    const next = servers.faults.hold('ilias.php');
    vi.advanceTimersByTime(pause);
    await next.arrived;
    next.release();
  }
  await waiting;
  const order = asked().map((url) => new URL(url).searchParams.get('for'));
  expect(order).toEqual(['normal', 'exam', 'interactive', 'normal', 'background']);
});

describe('notices at once that the sign-in has ended', () => {
  test.each(['redirect', 'form'] as const)('by a %s', async (signedOut) => {
    const onSessionExpired = vi.fn();
    const client = await signedInClient(servers, 'azeidler', { onSessionExpired });
    servers.world.signIns.endAll();
    servers.world.platform.signedOut = signedOut;
    // Two reads run at the same time, and both must fail with session-expired although the
    // callback is called once. allSettled waits for both, so neither rejection is left unhandled.
    const reads = [1, 2].map(() => client.fetchIliasPage(origin + dashboardPath));
    for (const read of await Promise.allSettled(reads))
      expect(read).toMatchObject({ status: 'rejected', reason: { code: 'session-expired' } });
    expect(onSessionExpired).toHaveBeenCalledOnce();
    expect(() => client.assertAuthenticated()).toThrow('The zUdirav session of this client has expired.');
  });

  // The failure comes from requestStream itself, so the caller never gets a body that is really a
  // sign-in page.
  test('also by a file that was asked for, whose transfer then ends', async () => {
    const client = await signedInClient(servers);
    servers.world.signIns.endAll();
    await expect(client.requestStream({ url: '/goto.php?target=file_1' })).rejects.toMatchObject({
      code: 'session-expired',
    });
  });

  test('by the request that keeps it alive every ten minutes, which goes on through a bad connection', async () => {
    // The fake interval has to be in place before the client is made, or its keep-alive would run
    // on the real clock.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    // A promise runs its executor at once, so expired is already the resolver when the client is
    // created.
    let expired = (): void => undefined;
    const end = new Promise<void>((resolve) => (expired = resolve));
    await signedInClient(servers, 'azeidler', { onSessionExpired: () => expired() });
    servers.faults.add('cmd=show', { kind: 'break-off' });
    const next = servers.faults.hold('cmd=show');
    vi.advanceTimersByTime(9 * 60_000);
    expect(asked()).toEqual([]);
    // 9 and 11 minutes make 20, so a ten-minute interval fires twice. One request breaks off,
    // which must not end the keep-alive, and the other is held until the sign-in is over, so its
    // answer tells the client.
    vi.advanceTimersByTime(11 * 60_000);
    await next.arrived;
    servers.world.signIns.endAll();
    next.release();
    await end;
    // Once the sign-in has ended, the interval must be gone too.
    expect(vi.getTimerCount()).toBe(0);
  });
});

// The last column is the number of keep-alive requests expected. Both rows ask for the same
// address, so it is the method that makes the difference.
test.each([
  ['a page', (client: IliasClient) => client.request({ url: dashboardPath }), 0],
  ['a file', (client: IliasClient) => client.requestBytes({ url: dashboardPath }), 1],
])(
  'after %s of the platform, so many others are asked for within nine minutes to stay signed in',
  async (_, ask, pages) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const client = await signedInClient(servers);
    vi.advanceTimersByTime(9 * 60_000);
    await ask(client);
    const asks = vi.spyOn(client, 'request').mockRejectedValue(new Error('Nobody waits for it.'));
    // The interval would fire at minute 10, and the clock goes from 9 to 18. A page at minute 9
    // puts the next request off to minute 19, so none is seen; a file leaves minute 10 as it was,
    // so there is one.
    vi.advanceTimersByTime(9 * 60_000);
    expect(asks).toHaveBeenCalledTimes(pages);
    client.stopKeepAlive();
  },
);

test('tells what went wrong', async () => {
  const client = await signedInClient(servers);
  const outcomes: [number, string][] = [
    [401, 'forbidden'],
    [403, 'forbidden'],
    [404, 'not-found'],
    [410, 'not-found'],
    [500, 'ecampus-unavailable'],
  ];
  for (const [status, code] of outcomes) {
    servers.faults.status('ilias.php', status);
    await expect(client.fetchIliasPage(origin + dashboardPath)).rejects.toMatchObject({
      code,
      message: `zUdirav answered with HTTP ${status}.`,
    });
  }

  // Two break-offs are queued so that a repeated request would fail as well.
  servers.faults.add('ilias.php', { kind: 'break-off' }, 2);
  await expect(client.requestPage({ url: dashboardPath })).rejects.toMatchObject({ code: 'offline' });
  // Here the answer has begun before it breaks off, so the platform counts as unavailable and not
  // the computer as offline. The message must not blame a status of 200.
  servers.faults.add('ilias.php', { kind: 'break-off', after: 50 });
  await expect(client.requestPage({ url: dashboardPath })).rejects.toMatchObject({
    code: 'ecampus-unavailable',
    message: expect.not.stringContaining('HTTP 200') as string,
  });
  // This body sends its first piece and never closes, so the timeout has to cover the reading of
  // the body, not just the wait for the headers.
  const stalled = new ReadableStream({ start: (body) => body.enqueue(new TextEncoder().encode('<p>')) });
  servers.faults.add('ilias.php', { kind: 'answer', answer: () => new Response(stalled) });
  await expect(client.requestPage({ url: dashboardPath, timeoutMs: 50 })).rejects.toMatchObject({ code: 'offline' });
  // With no answer at all the timeout leads to the same code. The held request is released
  // afterwards so that it does not linger on the server.
  const silent = servers.faults.hold('ilias.php');
  await expect(client.requestPage({ url: dashboardPath, timeoutMs: 50 })).rejects.toMatchObject({ code: 'offline' });
  silent.release();
  const loop = (): Response => new Response(null, { status: 302, headers: { Location: '/loop' } });
  servers.faults.add('/loop', { kind: 'answer', answer: loop }, 9);
  await expect(client.requestPage({ url: '/loop' })).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  // The signal is aborted before the call, and that must come out as cancelled, not as a
  // connection problem.
  await expect(client.requestPage({ url: dashboardPath, signal: AbortSignal.abort() })).rejects.toMatchObject({
    code: 'cancelled',
  });
});

// A GET that dies on a kept connection may be repeated, as the server may simply have closed it
// while idle. A POST is not repeated, because it may already have taken effect.
test('asks again over a new connection when the platform has closed the one it kept', async () => {
  const client = await signedInClient(servers);
  await client.fetchIliasPage(origin + dashboardPath);
  // The POST uses up one break-off and the GET after it the other. That GET has no kept connection
  // left to blame, so it is not repeated either and ends as offline.
  servers.faults.add('ilias.php', { kind: 'break-off' }, 2);
  const post = client.requestPage({ url: dashboardPath, body: 'text=1' });
  await expect(post).rejects.toMatchObject({ code: 'offline' });
  await expect(client.fetchIliasPage(origin + dashboardPath)).rejects.toMatchObject({ code: 'offline' });

  // This page leaves a kept connection behind. The break-off then hits that connection, and the
  // same call succeeds at its second try.
  await client.fetchIliasPage(origin + dashboardPath);
  servers.faults.add('ilias.php', { kind: 'break-off' });
  expect((await client.fetchIliasPage(origin + dashboardPath)).url).toBe(origin + dashboardPath);
  // In order: the first page, the POST, the GET that failed, the page that went well, and the last
  // call with its repetition.
  expect(servers.arrivals.map(({ method }) => method)).toEqual(['GET', 'POST', 'GET', 'GET', 'GET', 'GET']);
});

test('asks again also when the connection died while the computer slept, which Windows calls aborted', async () => {
  const client = await signedInClient(servers);
  await client.fetchIliasPage(origin + dashboardPath);
  servers.faults.add('ilias.php', { kind: 'break-off' });
  // Renames the code of each request's error on its way to the listeners. It passes the event on
  // through EventEmitter, since calling emit on the request would land in this mock again, and it
  // is a plain function because it needs the request as this.
  const told = vi.spyOn(ClientRequest.prototype, 'emit').mockImplementation(function (this: ClientRequest, ...event) {
    const [name, failure] = event as [string, unknown];
    if (name === 'error') Object.assign(failure as Error, { code: 'ECONNABORTED' });
    return EventEmitter.prototype.emit.apply(this, event);
  });
  expect((await client.fetchIliasPage(origin + dashboardPath)).url).toBe(origin + dashboardPath);
  // The mock sits on the prototype that all requests share, so it has to be taken off again.
  told.mockRestore();
});

test('reads a long body to its end, and tells when it breaks off', async () => {
  const client = await signedInClient(servers);
  const body = 'x'.repeat(300_000);
  const answer = (): Response => new Response(body, { headers: { 'Content-Type': 'text/plain' } });
  const read = async (): Promise<number> => {
    let length = 0;
    const file = await client.requestStream({ url: '/file' });
    for await (const chunk of file.body) length += chunk.length;
    return length;
  };
  servers.faults.add('/file', { kind: 'answer', answer });
  expect(await read()).toBe(body.length);
  // The headers arrive before the break, so requestStream still resolves. The error shows up while
  // the body is being read, and a reader has to expect it there.
  servers.faults.add(dashboardPath, { kind: 'break-off', after: 100 });
  const broken = await client.requestStream({ url: dashboardPath });
  await expect(async () => {
    for await (const chunk of broken.body) expect(chunk.length).toBeGreaterThan(0);
  }).rejects.toMatchObject({ code: 'ecampus-unavailable' });
});

test('asks nobody but the platform, and says so when the platform sends it elsewhere', async () => {
  const client = await signedInClient(servers);
  // Another host, the same host without TLS, and a path without a leading slash are refused. The
  // empty list of arrivals shows that nothing was sent to the platform first.
  for (const url of ['https://login.test/', 'http://zudirav.test/', 'ilias.php'])
    await expect(client.fetchIliasPage(url)).rejects.toMatchObject({ code: 'forbidden' });
  expect(asked()).toEqual([]);

  const away = (): Response => new Response(null, { status: 302, headers: { Location: 'https://tovilo.test/x?a=1' } });
  // Two answers here and one more below serve the three requests to /away.
  servers.faults.add('/away', { kind: 'answer', answer: away }, 2);
  await expect(client.requestPage({ url: '/away' })).rejects.toMatchObject({
    code: 'not-found',
  });
  servers.faults.add('/away', { kind: 'answer', answer: away });
  // With maxRedirects 0, or with a follows that says no, the redirect itself is the result and no
  // error. It becomes one when pageOf is asked to make a page of it, and the message names host
  // and path without the query.
  expect(await client.request({ url: '/away', maxRedirects: 0 })).toMatchObject({ status: 302 });
  const stopped = await client.request({ url: '/away', follows: (target) => client.isEcampusUrl(target) });
  expect(stopped).toMatchObject({ status: 302, location: 'https://tovilo.test/x?a=1' });
  expect(() => client.pageOf(stopped)).toThrow('zUdirav sent the request on to another site (tovilo.test/x).');
});

test.each(['sentence', 'page'] as const)(
  'maintenance is no page, also when it comes as a %s with a good status',
  async (how) => {
    const onSessionExpired = vi.fn();
    const client = await signedInClient(servers, 'azeidler', { onSessionExpired });
    const { platform, repository } = servers.world;
    const folder = repository.titled('VLAN und Routing').refId;
    const file = repository.titled('switch-1.txt').refId;
    platform.maintenance = how;
    const reads = [
      () => getCourses(client),
      () => getContainerContents(client, folder),
      () => fetchFile(client, `${origin}/goto.php?target=file_${file}_download`, { maxBytes: 1e6 }),
    ];
    for (const read of reads) await expect(read()).rejects.toMatchObject({ code: 'ecampus-unavailable' });
    // Set back by hand, as beforeEach does not reset it. The same reads then have to succeed, so a
    // failure must not be kept as their answer.
    platform.maintenance = undefined;
    for (const read of reads) await read();
    expect(onSessionExpired).not.toHaveBeenCalled();
  },
);

// Each address belongs to the platform, so the redirect is followed and ends on a page that is not
// the dashboard. Reading it as an empty list would tell the person that they have no courses; the
// second call, without the fault, finds them.
test.each([
  ['the error page', '/error.php'],
  ['a new password that is due', '/ilias.php?cmd=showPassword&cmdClass=ilpersonalsettingsgui&baseClass=ildashboardgui'],
  ['another area', '/ilias.php?baseClass=ilMailGUI'],
])('%s is no dashboard without courses', async (_what, to) => {
  const client = await signedInClient(servers);
  const away = (): Response => new Response(null, { status: 302, headers: { Location: to } });
  servers.faults.add(dashboardPath, { kind: 'answer', answer: away });
  await expect(getCourses(client)).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  expect(await getCourses(client)).not.toEqual([]);
});

test.each(['list', 'tree'] as const)('the public catalogue as a %s means signed out', async (publicArea) => {
  const onSessionExpired = vi.fn();
  const client = await signedInClient(servers, 'azeidler', { onSessionExpired });
  servers.world.platform.publicArea = publicArea;
  // The public area alone must not count as signed out, so the courses are read once while the
  // sign-in still holds.
  await getCourses(client);
  servers.world.signIns.endAll();
  await expect(getCourses(client)).rejects.toMatchObject({ code: 'session-expired' });
  expect(onSessionExpired).toHaveBeenCalledOnce();
});

test('does nothing for somebody who never signed in', () => {
  // The slash at the end of baseUrl must not show up twice in addresses built from it. The message
  // below differs from the one for a session that has expired.
  const client = new IliasClient({ baseUrl: `${origin}/` });
  expect(client.zuzChatUrl).toBe(`${origin}/_chatgpt/index.php`);
  expect(() => client.assertAuthenticated()).toThrow('Unauthorized: Client is not logged into zUdirav.');
});
