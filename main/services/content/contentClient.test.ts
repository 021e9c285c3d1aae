/*
 * Checks the content client through its transport alone: what it asks for, how it reads an answer
 * and which error each failure becomes. Most tests start from one good answer and change a single
 * part of it. Errors are compared by their problem and message, except where the very same error
 * object must come through.
 */
import { expect, test } from 'vitest';
import type { LimitedAnswer } from '../../network/limitedAnswer';
import { ContentClient, type ContentTransport } from './contentClient';
import { ContentFetchError } from './feed/contentFetchError';

const file = { kind: 'tovilo-plan-links', schema: 1, class: 'A', updatedAt: '2026-08-31T06:00:00Z', plans: [] };
const served: LimitedAnswer = { status: 200, headers: {}, body: Buffer.from(JSON.stringify(file)) };

const clientOf = (transport: ContentTransport) =>
  new ContentClient({
    transport,
    catalogTimeoutMs: 5,
    // Only the first of these may reach the request; the lower-case double with its line break and
    // the cookie must be left out, as the exact comparison of headers below shows.
    authorize: () => ({ Authorization: 'Bearer 1', authorization: 'a\nCookie: b', Cookie: 'c' }),
  });
const answering = (answer: Partial<LimitedAnswer>) => clientOf(() => Promise.resolve({ ...served, ...answer }));
/**
 * A message given as a string is a pattern that may match anywhere, so a bare status number is
 * enough.
 */
const failed = (problem: string, message: string | RegExp) =>
  expect.objectContaining({ problem, message: expect.stringMatching(message) as string }) as Error;

// The etag goes first: the date is sent only where there is no etag, and without either the
// request is unconditional.
test.each([
  [{ etag: '"1"', lastModified: 'Mon' }, { 'If-None-Match': '"1"' }],
  [{ etag: null, lastModified: 'Mon' }, { 'If-Modified-Since': 'Mon' }],
  [undefined, {}],
])('asks for a newer file than %j', async (validators, conditions) => {
  let headers: object | undefined;
  const client = clientOf((request) => {
    ({ headers } = request);
    // The spaces around the etag are to be trimmed, and a date of 201 characters is to be dropped
    // as null.
    return Promise.resolve({ ...served, headers: { etag: ' "2" ', 'last-modified': 'x'.repeat(201) } });
  });
  expect(await client.fetchPlanLinks(validators)).toMatchObject({
    kind: 'plans',
    file,
    etag: '"2"',
    lastModified: null,
  });
  expect(headers).toEqual({ Accept: 'application/json', Authorization: 'Bearer 1', ...conditions });
});

test('"not modified" counts only for somebody who has the file', async () => {
  const client = answering({ status: 304 });
  expect(await client.fetchPlanLinks({ etag: '"1"', lastModified: null })).toEqual({ kind: 'not-modified' });
  // Validators that are both null make no condition, so a 304 has nothing to refer to.
  const refusal = failed('malformed', /^The host answered 304 to an unconditional request\.$/);
  await expect(client.fetchPlanLinks({ etag: null, lastModified: null })).rejects.toEqual(refusal);
});

test.each([
  [204, 'unreachable'],
  [302, 'redirect'],
  [401, 'auth-required'],
  [403, 'forbidden'],
  [410, 'missing'],
  [500, 'unreachable'],
])('the status %i means %s', async (status, problem) => {
  await expect(answering({ status }).fetchPlanLinks()).rejects.toEqual(failed(problem, String(status)));
});

test('nothing outside the feed is asked for, and nobody waits for ever', async () => {
  const never = clientOf(({ signal }) => {
    expect(signal.aborted).toBe(false);
    // Settles only through the signal, so both the 5 ms limit and the caller's abort have to
    // arrive there.
    return new Promise((_resolve, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason as Error));
    });
  });
  // In turn a query, a step to the parent folder, a leading slash and an escaped character, where
  // %31 stands for 1.
  for (const path of [
    'modules/AB/day-01.json?x',
    'modules/AB/../day-01.json',
    '/views.json',
    'modules/AB/day-1%31.json',
  ])
    await expect(never.get(path, { mostBytes: 1 })).rejects.toEqual(failed('malformed', 'Not a path of the feed'));
  await expect(never.fetchPlanLinks()).rejects.toEqual(failed('timeout', /^No answer within 5 ms\.$/));

  const caller = new AbortController();
  const reason = new Error('Signed out');
  const asked = never.fetchPlanLinks(undefined, caller.signal);
  caller.abort(reason);
  // The caller gets back its own reason, not a feed error wrapped around it.
  await expect(asked).rejects.toBe(reason);

  await expect(clientOf(() => Promise.reject(new Error('net::ERR_FAILED'))).fetchPlanLinks()).rejects.toEqual(
    failed('unreachable', 'The feed could not be reached: net::ERR_FAILED'),
  );
  // An error that already names its problem passes through as it is, unlike the plain one above,
  // which becomes 'unreachable'.
  const redirect = new ContentFetchError('redirect', 'Elsewhere');
  await expect(clientOf(() => Promise.reject(redirect)).fetchPlanLinks()).rejects.toBe(redirect);
});
