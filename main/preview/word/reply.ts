/*
 * Runs a conversion and packs its outcome, failures included, into a plain object that can be
 * posted between threads. Posting would strip a PreviewProblem of its class, so its reason is
 * taken out here and sent as data.
 */
import type { PreviewOf, PreviewReason } from '../../../bridge/preview';
import { PreviewProblem } from '../problem';
import { convertDocx } from './convert';

/** What the conversion worker answers for a document. */
export type DocxWorkerReply =
  | { readonly kind: 'preview'; readonly preview: PreviewOf<'docx'> }
  | { readonly kind: 'refused'; readonly reason: PreviewReason }
  | { readonly kind: 'failed'; readonly detail: string };

export async function docxWorkerReply(bytes: Uint8Array): Promise<DocxWorkerReply> {
  try {
    return { kind: 'preview', preview: await convertDocx(bytes) };
  } catch (failure) {
    return failure instanceof PreviewProblem
      ? { kind: 'refused', reason: failure.reason }
      : { kind: 'failed', detail: failure instanceof Error ? failure.message : String(failure) };
  }
}
