import path from 'node:path';
import { Worker, type ResourceLimits } from 'node:worker_threads';
import type { FilePreview } from '../../../bridge/preview';
import { AppError } from '../../errors';
import { unsupported } from '../problem';
import type { DocxWorkerReply } from './reply';

/** What the conversion needs of a worker thread. */
export interface DocxWorker {
  once(event: 'message', listener: (reply: DocxWorkerReply | undefined) => void): unknown;
  once(event: 'error', listener: (failure: unknown) => void): unknown;
  once(event: 'exit', listener: (code: number) => void): unknown;
  postMessage(bytes: Uint8Array, transfer: readonly ArrayBuffer[]): void;
  terminate(): Promise<unknown>;
}
export type DocxWorkerFactory = (limits: ResourceLimits) => DocxWorker;

const limits: ResourceLimits = { maxOldGenerationSizeMb: 512, maxYoungGenerationSizeMb: 48, stackSizeMb: 4 };

/** Starts the worker script that is built beside the main script. */
export const createDocxWorker: DocxWorkerFactory = (resourceLimits) =>
  new Worker(path.join(import.meta.dirname, 'docxWorker.cjs'), { resourceLimits });

interface Options {
  readonly signal?: AbortSignal | undefined;
  readonly timeoutMs?: number;
  readonly log: (text: string) => void;
}

const unwanted = (): AppError => new AppError('cancelled', 'The preview was no longer wanted.');

/** Converts a Word document in a thread of its own, which ends with its answer, in time or not. */
export function convertDocxInWorker(
  createWorker: DocxWorkerFactory,
  bytes: Uint8Array,
  { signal, timeoutMs = 30_000, log }: Options,
): Promise<FilePreview> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) {
      reject(unwanted());
      return;
    }
    const worker = createWorker(limits);
    let settled = false;
    const settle = (deliver: () => void): void => {
      if (settled) return;
      settled = true;
      clearTimeout(timer);
      signal?.removeEventListener('abort', abort);
      worker.terminate().catch(() => undefined);
      deliver();
    };
    const finish = (preview: FilePreview, problem?: string): void => {
      settle(() => {
        if (problem) log(problem);
        resolve(preview);
      });
    };
    const abort = (): void => {
      settle(() => {
        reject(unwanted());
      });
    };
    const timer = setTimeout(() => {
      finish(unsupported('too-large'), 'A DOCX took too long to convert for a preview; its worker was ended.');
    }, timeoutMs);
    signal?.addEventListener('abort', abort);

    worker.once('message', (reply) => {
      if (reply?.kind === 'preview') finish(reply.preview);
      else if (reply?.kind === 'refused') finish(unsupported(reply.reason));
      else finish(unsupported('malformed'), `A DOCX could not be converted: ${reply?.detail ?? 'no answer'}`);
    });
    worker.once('error', (failure) => {
      const outOfMemory = failure instanceof Error && 'code' in failure && failure.code === 'ERR_WORKER_OUT_OF_MEMORY';
      const what = outOfMemory ? 'out of memory' : failure instanceof Error ? failure.message : String(failure);
      finish(unsupported(outOfMemory ? 'too-large' : 'malformed'), `The DOCX conversion worker failed (${what}).`);
    });
    worker.once('exit', (code) => {
      finish(unsupported('malformed'), `The DOCX conversion worker ended without an answer (${code}).`);
    });

    const copy = new Uint8Array(bytes);
    worker.postMessage(copy, [copy.buffer]);
  });
}
