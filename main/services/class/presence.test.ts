/*
 * Runs the heartbeat client on a faked clock with scripted answers, and the switch that starts and
 * stops it on a real file in a temporary folder. The client tests share one builder, which
 * collects counts, log lines and requests for comparison as whole lists. The switch test records
 * start and stop calls instead of sending heartbeats.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PresenceClient } from './presence';
import { PresenceSwitch } from './presenceSwitch';

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => vi.useRealTimers());

function client() {
  const counts: (number | null)[] = [];
  const log: string[] = [];
  const sent: { readonly session: string; readonly signal: AbortSignal }[] = [];
  const answers: (() => Promise<unknown>)[] = [];
  const presence = new PresenceClient({
    endpoint: 'https://presence.test',
    fetch: async (_url, { body, signal }) => {
      sent.push({ session: (JSON.parse(body) as { session: string }).session, signal });
      // Scripted answers are used up in order; once none is left, a beat gets 5.
      const answer = await (answers.shift() ?? (() => Promise.resolve({ online: 5 })))();
      return { ok: true, status: 200, json: () => Promise.resolve(answer) };
    },
    onChange: (count) => counts.push(count),
    log: (text) => log.push(text),
    // The middle value cancels the jitter: 180 000 * (1 + 0.1 * (2 * 0.5 - 1)) is 180 000, so
    // beats fall on exact multiples.
    random: () => 0.5,
  });
  return { presence, counts, log, sent, answers };
}

test('beats every three minutes under one number, and tells of trouble once', async () => {
  const { presence, counts, log, sent, answers } = client();
  presence.start();
  await vi.advanceTimersByTimeAsync(0);
  expect(counts).toEqual([5]);
  answers.push(
    () => Promise.resolve({ online: -1 }),
    () => Promise.reject(new Error('offline')),
    () => Promise.resolve({ online: 6 }),
  );
  // This beat brings -1, which is no count, but the 5 is 180 000 ms old and is dropped only from
  // 300 000 on.
  await vi.advanceTimersByTimeAsync(180_000);
  expect(counts).toEqual([5]);
  // The last count is more than five minutes old now.
  await vi.advanceTimersByTimeAsync(180_000);
  expect(counts).toEqual([5, null]);
  await vi.advanceTimersByTimeAsync(180_000);
  expect(counts).toEqual([5, null, 6]);
  expect(log).toEqual([
    'Heartbeat failed (the answer holds no count); trying again with the next one.',
    'Heartbeats get through again.',
  ]);
  expect(new Set(sent.map(({ session }) => session)).size).toBe(1);
  presence.stop();
});

test('a beat that is under way when it stops counts for nothing', async () => {
  const { presence, counts, sent, answers } = client();
  let answer: (value: unknown) => void = () => undefined;
  answers.push(() => new Promise((resolve) => (answer = resolve)));
  presence.start();
  // start() gets as far as the request before it returns, so there is already a signal to abort
  // and `answer` is the real resolver.
  presence.stop();
  expect(sent[0]?.signal.aborted).toBe(true);
  answer({ online: 9 });
  await vi.advanceTimersByTimeAsync(600_000);
  // Not even a null is reported, because the count was null before the stop.
  expect([counts, sent.length]).toEqual([[], 1]);
  expect(presence.online).toBeNull();
});

test('people count while they are signed in and have not said no, which the computer remembers', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-presence-'));
  const file = path.join(folder, 'presence.json');
  const calls: string[] = [];
  const counted = { start: () => calls.push('start'), stop: () => calls.push('stop'), online: null };
  const startApp = () => new PresenceSwitch({ file, client: counted });

  const first = startApp();
  expect(first.state).toEqual({ enabled: true, online: null });
  first.follow('signed-in');
  expect(await first.choose(false)).toEqual({ enabled: false, online: null });
  first.follow('expired');
  // The switch passes on a stop at every change that leaves it off, also a repeated one; the
  // client ignores those.
  expect(calls).toEqual(['start', 'stop', 'stop']);
  expect(JSON.parse(await readFile(file, 'utf8'))).toEqual({ enabled: false });
  expect(startApp().state.enabled).toBe(false);
  // A file cut off in the middle is not a missing one: it counts as a no, where a missing file
  // counts as a yes.
  await writeFile(file, '{"ena');
  expect(startApp().state.enabled).toBe(false);
  await rm(folder, { recursive: true });
  // No file name may hold a NUL character, so the write fails and choose() rejects before it takes
  // over the new choice.
  await expect(
    new PresenceSwitch({ file: folder.replace(/[^/]*$/, 'x\0y'), client: counted }).choose(true),
  ).rejects.toThrow();
});
