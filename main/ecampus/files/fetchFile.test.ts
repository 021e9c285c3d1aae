import { beforeEach, expect, test, vi } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { signedOut } from '../../../dev/servers/ecampus/signIn';
import { SessionExpiredError } from '../../errors';
import type { IliasClient } from '../client';
import { fetchFile, type FetchedFile } from './fetchFile';

const origin = 'https://zudirav.test';
const servers = await serversForTests();
let client: IliasClient;

beforeEach(async () => {
  client = await signedInClient(servers);
  servers.faults.clear();
});

const answers = (where: string, answer: (request: Request) => Response, times = 1): void =>
  servers.faults.add(where, { kind: 'answer', answer }, times);
const redirectTo = (Location: string) => (): Response => new Response(null, { status: 302, headers: { Location } });
const pageAnswer = (): Response =>
  new Response('<p>Kein Zugriff</p>', {
    headers: { 'Content-Type': 'Text/HTML', 'Content-Disposition': 'attachment; filename=Plan.pdf' },
  });

/** A body that comes in parts, so that nothing tells its length. */
const stream = (parts: readonly string[], more: Promise<unknown> = Promise.resolve()): Response => {
  const chunks = async function* (): AsyncGenerator<Uint8Array> {
    for (const part of parts) yield await Promise.resolve(Buffer.from(part));
    await more;
  };
  return new Response(ReadableStream.from(chunks()), { headers: { 'Content-Type': 'application/pdf' } });
};
const fetched = (maxBytes = 1000, signal?: AbortSignal): Promise<FetchedFile> =>
  fetchFile(client, `${origin}/plan`, { maxBytes, ...(signal ? { signal } : {}) });

test('brings a listed file with its type and name', async () => {
  const { refId, file } = servers.world.repository.titled('switch-1.txt');
  const found = await fetchFile(client, `${origin}/goto.php?target=file_${refId}_download`, { maxBytes: 100_000 });
  expect(found).toMatchObject({ kind: 'file', contentType: 'text/plain', fileName: 'switch-1.txt' });
  expect(found.kind === 'file' && Buffer.from(found.data).equals(file?.data ?? Buffer.alloc(0))).toBe(true);
});

test('takes no more than it was allowed, told or untold', async () => {
  const sized = (): Response => new Response('12345', { headers: { 'Content-Type': 'application/pdf' } });
  for (const answer of [() => stream(['123', '45']), sized]) {
    answers('/plan', answer, 2);
    expect(await fetched(5)).toMatchObject({ kind: 'file', data: Buffer.from('12345') });
    expect(await fetched(4)).toEqual({ kind: 'too-large' });
  }
});

test.each([
  ['a page at the very address', () => answers('/plan', pageAnswer), 'ecampus-unavailable'],
  [
    'a page to which it was sent on',
    () => {
      answers('/plan', redirectTo('/error'));
      answers('/error', pageAnswer);
    },
    'forbidden',
  ],
  ['the error page', () => servers.faults.errorPage('/plan'), 'ecampus-unavailable'],
  ['another site', () => answers('/plan', redirectTo('https://login.test/plan.pdf')), 'ecampus-unavailable'],
  ['a circle', () => answers('/plan', redirectTo('/plan'), 4), 'ecampus-unavailable'],
  ['a missing file', () => servers.faults.status('/plan', 404), 'not-found'],
  ['half a file', () => servers.faults.add('/plan', { kind: 'break-off', after: 20 }), 'ecampus-unavailable'],
] as const)('%s is not the file', async (_what, prepare, code) => {
  servers.arrivals.length = 0;
  prepare();
  await expect(fetched()).rejects.toMatchObject({ code });
  expect(servers.arrivals.filter(({ url }) => !url.startsWith(origin))).toEqual([]);
});

test('a web page that somebody has stored is a file, whatever stands in it', async () => {
  const onSessionExpired = vi.fn();
  client = await signedInClient(servers, 'azeidler', { onSessionExpired });
  const written = '<html><form><input type="submit" name="cmd[doStandardAuthentication]"></form></html>';
  const headers = {
    'Content-Type': 'text/html;charset=UTF-8',
    'Content-Disposition': 'attachment; filename="Startseite.html"',
  };
  answers('/plan', () => new Response(written, { headers }));
  const file = await fetched();
  expect(file).toMatchObject({ kind: 'file', fileName: 'Startseite.html' });
  expect(file.kind === 'file' && Buffer.from(file.data).toString()).toBe(written);
  expect(onSessionExpired).not.toHaveBeenCalled();
});

test.each([
  ['a way to the sign-in page', redirectTo('/login.php?cmd=force_login')],
  ['a way to the sign-in of the firm', redirectTo('https://login.microsoftonline.com/common')],
  [
    'the sign-in form',
    (asked: Request) => signedOut({ ...servers.world, platform: { view: 'list', signedOut: 'form' } }, asked),
  ],
])('%s in place of the file ends the session', async (_what, answer) => {
  const onSessionExpired = vi.fn();
  client = await signedInClient(servers, 'azeidler', { onSessionExpired });
  answers('/plan', answer);
  await expect(fetched()).rejects.toMatchObject({ code: 'session-expired' });
  expect(onSessionExpired).toHaveBeenCalledOnce();
});

test('ends in the middle of a file when it is unwanted, too late or signed out', async () => {
  const [caller, time, signIn] = [new AbortController(), new AbortController(), new AbortController()];
  const cases = [
    [time, { code: 'offline', message: 'The file did not arrive in time.' }],
    [caller, { code: 'cancelled', message: 'The file was no longer wanted.' }],
    [signIn, { code: 'session-expired', message: new SessionExpiredError().message }],
  ] as const;
  vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(time.signal);
  client = await signedInClient(servers, 'azeidler', { signal: signIn.signal });
  for (const [controller, failure] of cases) {
    const never = new Promise(() => undefined);
    const begun = new Promise<void>((resolve) => {
      answers('/plan', () => {
        resolve();
        return stream(['begun'], never);
      });
    });
    const file = fetched(1000, controller === caller ? caller.signal : undefined);
    await begun;
    controller.abort(controller === signIn ? new SessionExpiredError() : undefined);
    await expect(file).rejects.toMatchObject(failure);
  }
});

test('asks nothing of other sites', async () => {
  servers.arrivals.length = 0;
  const elsewhere = fetchFile(client, 'https://login.test/plan.pdf', { maxBytes: 10 });
  await expect(elsewhere).rejects.toMatchObject({ code: 'forbidden' });
  expect(servers.arrivals).toEqual([]);
});
