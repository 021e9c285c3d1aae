/*
 * Runs one DOCX conversion in a worker and maps the way it ended to a file preview. Trouble with
 * the document or the thread becomes an `unsupported` value, while a preview that is no longer
 * wanted is thrown as 'cancelled'. `inThread` gets the signal and the time limit; the mapping here
 * adds a log line where the reason alone would hide the cause.
 */
import type { FilePreview } from '../../../bridge/preview';
import { AppError } from '../../errors';
import { inThread, threadOf, type StartThread } from '../../workers/thread';
import { unsupported } from '../problem';
import type { DocxWorkerReply } from './reply';

export const createDocxWorker = threadOf('docxWorker.cjs');

interface Options {
  readonly signal?: AbortSignal | undefined;
  readonly timeoutMs?: number;
  readonly log: (text: string) => void;
}

/** Converts a Word document in a thread of its own. */
export async function convertDocxInWorker(
  createWorker: StartThread,
  bytes: Uint8Array,
  { signal, timeoutMs = 30_000, log }: Options,
): Promise<FilePreview> {
  const end = await inThread<DocxWorkerReply>(createWorker, bytes, { signal, timeoutMs });
  switch (end.kind) {
    case 'unwanted':
      throw new AppError('cancelled', 'The preview was no longer wanted.');
    // Running out of time is told to the user as running out of memory is: the document is too
    // large.
    case 'late':
      log('A DOCX took too long to convert for a preview; its worker was ended.');
      return unsupported('too-large');
    case 'out-of-memory':
      log('The DOCX conversion worker failed (out of memory).');
      return unsupported('too-large');
    case 'failed':
      log(`The DOCX conversion worker failed (${end.detail}).`);
      return unsupported('malformed');
    case 'ended':
      log(`The DOCX conversion worker ended without an answer (${end.code}).`);
      return unsupported('malformed');
    case 'answered': {
      const { reply } = end;
      if (reply?.kind === 'preview') return reply.preview;
      // Not logged, since the reason itself reaches the caller.
      if (reply?.kind === 'refused') return unsupported(reply.reason);
      log(`A DOCX could not be converted: ${reply?.detail ?? 'no answer'}`);
      return unsupported('malformed');
    }
  }
}
