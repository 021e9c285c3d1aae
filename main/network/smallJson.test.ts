/*
 * Replaces Electron's `net` with a request that answers from one of two bodies, and checks that
 * fetchSmallJson ends up with the current one. The choice hangs on the `cache` option alone, so
 * the test fails if the request is ever made without it.
 */
import { EventEmitter } from 'node:events';
import { PassThrough } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { fetchSmallJson } from './smallJson';

/** A browser that has kept the last answer and gives it to whoever does not insist on today's. */
const browser = vi.hoisted(() => ({ kept: '{"minimumVersion":"2.0.0"}', now: '{"minimumVersion":"3.0.0"}' }));

vi.mock('electron', () => ({
  net: {
    request: ({ cache }: { readonly cache?: string }) => {
      const request = new EventEmitter();
      const end = (): void => {
        const response = Object.assign(new PassThrough(), { statusCode: 200, headers: {} });
        request.emit('response', response);
        // `no-store` yields version 3.0.0; another cache setting, or none, yields the kept 2.0.0.
        response.end(cache === 'no-store' ? browser.now : browser.kept);
      };
      return Object.assign(request, { end, abort: () => undefined });
    },
  },
}));

test('a raised minimum version is noticed at once, whatever the browser has kept', async () => {
  const policy = fetchSmallJson('https://update.test/policy', { timeoutMs: 5000, mostCharacters: 99, label: 'policy' });
  expect(await policy).toEqual({ minimumVersion: '3.0.0' });
});
