import path from 'node:path';
import { Worker, type ResourceLimits } from 'node:worker_threads';

/** What a piece of work needs of a worker thread. */
export interface Thread {
  once(event: 'message', listener: (reply: unknown) => void): unknown;
  once(event: 'error', listener: (failure: unknown) => void): unknown;
  once(event: 'exit', listener: (code: number) => void): unknown;
  postMessage(bytes: Uint8Array, transfer: readonly ArrayBuffer[]): void;
  terminate(): Promise<unknown>;
}
export type StartThread = (limits: ResourceLimits) => Thread;

export const threadLimits: ResourceLimits = {
  maxOldGenerationSizeMb: 512,
  maxYoungGenerationSizeMb: 48,
  stackSizeMb: 4,
};

/** Starts one of the worker scripts that are built beside the main script. */
export const threadOf =
  (script: string): StartThread =>
  (resourceLimits) =>
    new Worker(path.join(import.meta.dirname, script), { resourceLimits });

/** How the work of a thread ended. */
export type ThreadEnd<Reply> =
  | { readonly kind: 'answered'; readonly reply: Reply | undefined }
  | { readonly kind: 'late' }
  | { readonly kind: 'out-of-memory' }
  | { readonly kind: 'failed'; readonly detail: string }
  | { readonly kind: 'ended'; readonly code: number }
  | { readonly kind: 'unwanted' };

interface Options {
  /** Ends the work when nobody wants it any more. */
  readonly signal?: AbortSignal | undefined;
  readonly timeoutMs: number;
  /** By how much the whole process may grow meanwhile; a gigabyte unless given. */
  readonly mostBytes?: number;
}

const watchEveryMs = 100;

/** Has bytes worked on in a thread of its own, which ends with its answer, in time or not. */
export function inThread<Reply>(
  startThread: StartThread,
  bytes: Uint8Array,
  { signal, timeoutMs, mostBytes = 1024 ** 3 }: Options,
): Promise<ThreadEnd<Reply>> {
  return new Promise((resolve) => {
    if (signal?.aborted) {
      resolve({ kind: 'unwanted' });
      return;
    }
    const thread = startThread(threadLimits);
    let settled = false;
    const settle = (end: ThreadEnd<Reply>): void => {
      if (settled) return;
      settled = true;
      clearTimeout(timer);
      clearInterval(watch);
      signal?.removeEventListener('abort', abort);
      thread.terminate().catch(() => undefined);
      resolve(end);
    };
    const abort = (): void => settle({ kind: 'unwanted' });
    const timer = setTimeout(() => settle({ kind: 'late' }), timeoutMs);
    // The thread's own limits leave out what lies beside its heap, as unpacked streams do.
    const before = process.memoryUsage.rss();
    const watch = setInterval(() => {
      if (process.memoryUsage.rss() - before > mostBytes) settle({ kind: 'out-of-memory' });
    }, watchEveryMs);
    signal?.addEventListener('abort', abort);

    thread.once('message', (reply) => settle({ kind: 'answered', reply: reply as Reply | undefined }));
    thread.once('error', (failure) => {
      const outOfMemory = failure instanceof Error && 'code' in failure && failure.code === 'ERR_WORKER_OUT_OF_MEMORY';
      const detail = failure instanceof Error ? failure.message : String(failure);
      settle(outOfMemory ? { kind: 'out-of-memory' } : { kind: 'failed', detail });
    });
    thread.once('exit', (code) => settle({ kind: 'ended', code }));

    const copy = new Uint8Array(bytes);
    thread.postMessage(copy, [copy.buffer]);
  });
}
