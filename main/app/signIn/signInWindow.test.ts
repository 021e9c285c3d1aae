import { EventEmitter } from 'node:events';
import type { Session } from 'electron';
import { expect, test, vi } from 'vitest';
import { ecampusPages } from '../pages/ecampusPages';
import { hasIliasSession } from './signInWindow';

const pauses = vi.hoisted((): number[] => []);

vi.mock('node:timers/promises', () => ({ setTimeout: (ms: number) => Promise.resolve(pauses.push(ms)) }));

/** A platform that leads every request to its error page. */
vi.mock('electron', () => ({
  net: {
    request: () => {
      const request = new EventEmitter();
      const end = () => request.emit('redirect', 302, 'GET', 'https://zudirav.test/error.php', {});
      return Object.assign(request, { abort: () => undefined, end });
    },
  },
}));

test('a platform in trouble is asked ever more rarely, for as long as somebody waits', async () => {
  const asking = { goOn: () => pauses.length < 100, onTrouble: () => undefined };
  expect(await hasIliasSession({} as unknown as Session, ecampusPages('https://zudirav.test'), asking)).toBe(false);
  expect([pauses.length, pauses[0], pauses.at(-1)]).toEqual([100, 500, 30_000]);
});
