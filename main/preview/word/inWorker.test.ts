/*
 * Checks that each way a conversion thread can end gives one answer, at most one log line and one
 * call of `terminate`. The table drives an event emitter posing as a worker under fake timers. A
 * real thread in an endless loop then shows that busy code is stopped too, and the last test
 * cancels both during a run and before it.
 */
import { EventEmitter, once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { convertDocxInWorker } from './inWorker';

class FakeWorker extends EventEmitter {
  readonly postMessage = vi.fn<(bytes: Uint8Array) => void>();
  /**
   * Rejects on purpose: ending a thread that is already gone must neither change the answer nor
   * surface as an unhandled rejection.
   */
  readonly terminate = vi.fn(() => Promise.reject(new Error('It had ended.')));
}

const html = { kind: 'docx', byteLength: 1, html: '<p>a</p>', images: [], omittedImages: 0 } as const;
const lost = (reason: string) => ({ kind: 'unsupported', reason });

function start(signal?: AbortSignal) {
  const worker = new FakeWorker();
  const log = vi.fn<(text: string) => void>();
  const preview = convertDocxInWorker(() => worker, Uint8Array.of(1, 2), { signal, log });
  return { worker, log, preview };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each<readonly [string, (worker: FakeWorker) => void, object, string | undefined]>([
  ['answers', (worker) => worker.emit('message', { kind: 'preview', preview: html }), html, undefined],
  ['refuses', (worker) => worker.emit('message', { kind: 'refused', reason: 'type' }), lost('type'), undefined],
  [
    'fails',
    (worker) => worker.emit('message', { kind: 'failed', detail: 'Oh.' }),
    lost('malformed'),
    'A DOCX could not be converted: Oh.',
  ],
  [
    'runs out of memory',
    (worker) => worker.emit('error', Object.assign(new Error('heap'), { code: 'ERR_WORKER_OUT_OF_MEMORY' })),
    lost('too-large'),
    'The DOCX conversion worker failed (out of memory).',
  ],
  [
    'breaks',
    (worker) => worker.emit('error', new Error('Oh.')),
    lost('malformed'),
    'The DOCX conversion worker failed (Oh.).',
  ],
  [
    'ends',
    (worker) => worker.emit('exit', 1),
    lost('malformed'),
    'The DOCX conversion worker ended without an answer (1).',
  ],
  [
    'hangs',
    () => vi.advanceTimersByTime(30_000),
    lost('too-large'),
    'A DOCX took too long to convert for a preview; its worker was ended.',
  ],
])('a worker that %s is ended, and that decides', async (_, act, expected, logged) => {
  const { worker, log, preview } = start();
  // Follows `start` without an await, so the listeners and the timer have to be in place by the
  // time the call returns its promise.
  act(worker);
  // A late exit follows each outcome and must not count. In the 'ends' case exit 1 came first, so
  // the log says 1 and not 0.
  worker.emit('exit', 0);
  expect(await preview).toEqual(expected);
  expect(worker.terminate).toHaveBeenCalledOnce();
  expect(log.mock.calls.flat()).toEqual(logged ? [logged] : []);
});

test('a thread that is stuck in a document is ended all the same', async () => {
  // The loop blocks a real thread, so the 100 ms limit has to pass on a real clock.
  vi.useRealTimers();
  const stuck = new Worker("require('node:worker_threads').parentPort.once('message', () => { for (;;); })", {
    eval: true,
  });
  // Listens before the conversion starts, so the exit cannot be missed; awaiting it below proves
  // that the thread is gone.
  const ended = once(stuck, 'exit');
  const preview = convertDocxInWorker(() => stuck, Uint8Array.of(1), { timeoutMs: 100, log: () => undefined });
  expect(await preview).toEqual(lost('too-large'));
  await ended;
});

test('a preview that is no longer wanted ends its worker, or never starts one', async () => {
  const controller = new AbortController();
  const { worker, preview } = start(controller.signal);
  controller.abort();
  await expect(preview).rejects.toMatchObject({ code: 'cancelled' });
  expect(worker.terminate).toHaveBeenCalledOnce();

  // The signal is already aborted here, so no bytes may reach the worker.
  const late = start(controller.signal);
  await expect(late.preview).rejects.toMatchObject({ code: 'cancelled' });
  expect(late.worker.postMessage).not.toHaveBeenCalled();
});
