import { Worker } from 'node:worker_threads';
import { expect, test } from 'vitest';
import { inThread } from './thread';

test('work that fills the memory beside its heap is ended in time', async () => {
  const fill = `
    const kept = [];
    const clock = new Int32Array(new SharedArrayBuffer(4));
    for (;;) {
      if (kept.length < 80) kept.push(Buffer.alloc(4 << 20, 1));
      Atomics.wait(clock, 0, 0, 20);
    }`;
  const startThread = (): Worker => new Worker(fill, { eval: true });
  const end = inThread(startThread, new Uint8Array(1), { timeoutMs: 60_000, mostBytes: 100 << 20 });
  expect(await end).toEqual({ kind: 'out-of-memory' });
});
