/*
 * Runs `fetchLimited` against a mocked `net.request`, so no network is involved. Each case gives
 * `ask` a play, which the mock performs after the request is sent, and gets back the outcome and
 * the number of aborts. Both pass through the shared `scene`, so the cases must run one after
 * another.
 */
import { EventEmitter } from 'node:events';
import { PassThrough } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { inTime } from './inTime';
import { fetchLimited } from './limitedAnswer';

type Play = (request: EventEmitter, response: PassThrough) => void;
/**
 * Hoisted, so that it exists before the `vi.mock` factory, which is lifted to the top as well.
 */
const scene = vi.hoisted(() => ({ play: () => undefined, aborts: 0 }));

/** As Electron's: a request that is cancelled fails once more. */
vi.mock('electron', () => ({
  net: {
    request: () => {
      const request = new EventEmitter();
      const abort = (): void => {
        scene.aborts++;
        // An emitter throws on an `error` without a listener, so this also checks that
        // `fetchLimited` keeps listening after it has failed.
        request.emit('error', new Error('net::ERR_ABORTED'));
      };
      const end = (): void => void setImmediate(() => (scene.play as Play)(request, new PassThrough()));
      return Object.assign(request, { end, abort });
    },
  },
}));

const answer =
  (statusCode: number, then: (response: PassThrough) => void): Play =>
  (request, response) => {
    request.emit('response', Object.assign(response, { statusCode, headers: { ETag: ['"1"', '"2"'] } }));
    then(response);
  };

const ask = async (play: Play, signal = new AbortController().signal) => {
  Object.assign(scene, { play, aborts: 0 });
  const outcome = await fetchLimited({ url: 'https://content.test/', mostBytes: 4, signal }).then(
    ({ status, headers, body }) => [status, headers['etag'], Buffer.from(body).toString()],
    (failure: unknown) => failure,
  );
  return [outcome, scene.aborts];
};
const problem = (name: string) => expect.objectContaining({ problem: name }) as unknown;

test('an answer is read as far as it may be long, and each failure has its name', async () => {
  // Four bytes just fit `mostBytes`; the five of the next case do not.
  expect(await ask(answer(200, (response) => response.end('four')))).toEqual([[200, '"1", "2"', 'four'], 0]);
  // Neither of these answers ever ends.
  expect(await ask(answer(200, (response) => response.write('five!')))).toEqual([problem('too-large'), 1]);
  expect(await ask(answer(404, (response) => response.write('A long page')))).toEqual([[404, '"1", "2"', ''], 1]);
  const broken = answer(200, (response) => response.destroy(new Error('net::ERR_CONNECTION_RESET')));
  expect(await ask(broken)).toEqual([problem('broken-off'), 0]);
  expect(await ask((request) => request.emit('redirect', 302))).toEqual([problem('redirect'), 1]);
  const lost = new Error('net::ERR_INTERNET_DISCONNECTED');
  // No response had begun, hence `unreachable` and not `broken-off`.
  expect(await ask((request) => request.emit('error', lost))).toEqual([problem('unreachable'), 0]);
});

test('a request ends with its caller, or when its time is up', async () => {
  const caller = new AbortController();
  const reason = new Error('Signed out');
  const late = new Error('Too late');
  expect(await ask(() => caller.abort(reason), caller.signal)).toEqual([reason, 1]);
  // The signal has already fired, so no request is made and there is nothing to abort.
  expect(await ask(() => expect.unreachable(), caller.signal)).toEqual([reason, 0]);

  Object.assign(scene, { play: () => undefined });
  const silent = (signal: AbortSignal) => fetchLimited({ url: 'https://content.test/', mostBytes: 4, signal });
  await expect(inTime({ ms: 1, late }, silent)).rejects.toBe(late);
  // The caller's signal fired above, so this rejects at once and never waits the minute.
  await expect(inTime({ ms: 60_000, late, signal: caller.signal }, silent)).rejects.toBe(reason);
});
