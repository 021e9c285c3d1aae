/*
 * Runs BodyCleaner with event emitters in place of worker threads, so that the tests can count how
 * many are started and see one ended. A working one answers with mailReply, so the real cleaning
 * is tested too; the other stays silent until the time limit.
 */
import { EventEmitter } from 'node:events';
import { expect, test, vi } from 'vitest';
import { BodyCleaner, mailReply } from './cleanBody';

/** A thread that works as the real one does, or never ends. */
function fakeThread(works: boolean) {
  const thread = new EventEmitter();
  const postMessage = (bytes: Uint8Array): void => {
    if (works) setImmediate(() => thread.emit('message', mailReply(bytes)));
  };
  return Object.assign(thread, { postMessage, terminate: vi.fn(() => Promise.resolve()) });
}
/**
 * 12 characters times 1000 make 12,000, well above the 5000 up to which a body is cleaned without
 * a thread.
 */
const long = '<p>Zeile</p>'.repeat(1000);

test('a long mail is cleaned in a thread, which is ready before it comes and is used once', async () => {
  const threads: ReturnType<typeof fakeThread>[] = [];
  const start = () => {
    const thread = fakeThread(true);
    threads.push(thread);
    return thread;
  };
  const ended = new AbortController();
  const bodies = new BodyCleaner(ended.signal, start);
  bodies.prepare();
  bodies.prepare();
  expect(await bodies.clean({ isHtml: true, content: '<b onclick=x>Kurz</b>' })).toBe('<b>Kurz</b>');
  expect(await bodies.clean({ isHtml: true, content: long })).toBe(long);
  // The second prepare found a thread ready, the short mail left it alone, and the long one took
  // it.
  expect(threads).toHaveLength(1);
  expect(await bodies.clean({ isHtml: false, content: `Größe\n${'x'.repeat(6000)}` })).toMatch(/^<p>Größe<br>x+<\/p>$/);
  expect(threads).toHaveLength(2);
  bodies.prepare();
  ended.abort();
  expect(threads[2]?.terminate).toHaveBeenCalledOnce();
});

test('a mail that takes too long is left to its plain text', async () => {
  vi.useFakeTimers();
  const cleaned = new BodyCleaner(new AbortController().signal, () => fakeThread(false)).clean({
    isHtml: true,
    content: long,
  });
  // Matches the cleaner's limit of 3000 ms.
  await vi.advanceTimersByTimeAsync(3000);
  expect(await cleaned).toBeNull();
  vi.useRealTimers();
});
