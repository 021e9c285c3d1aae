/*
 * Opens a document and reads all its page sizes before handing anything out, so the caller gets
 * either nothing or a complete result. New data closes the document before it, and since the
 * result is stored with its data, an old document is not returned for new bytes.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist';
import { useEffect, useEffectEvent, useState } from 'react';
import { openPdf, pageSizes, type PageSize, type PdfProblem } from './document';

export interface ReadablePdf {
  readonly document: PDFDocumentProxy;
  readonly sizes: readonly PageSize[];
}

interface Events {
  readonly onProblem: (problem: PdfProblem) => void;
  readonly onPages?: ((count: number) => void) | undefined;
}

/** The opened document and its pages' sizes, while the component that asks is there. */
export function usePdf(data: Uint8Array, { onProblem, onPages }: Events): ReadablePdf | undefined {
  const [pdf, setPdf] = useState<ReadablePdf & { readonly data: Uint8Array }>();
  const failed = useEffectEvent(onProblem);
  const opened = useEffectEvent((count: number) => onPages?.(count));

  useEffect(() => {
    let left = false;
    let close = (): void => undefined;
    const open = async (): Promise<void> => {
      const result = await openPdf(data);
      if (typeof result === 'string') {
        if (!left) failed(result);
        return;
      }
      close = result.close;
      const sizes = left ? [] : await pageSizes(result.document);
      // Leaving during the opening found nothing to close, so the run that was left closes its
      // document itself and reports nothing.
      if (left) {
        close();
        return;
      }
      setPdf({ data, document: result.document, sizes });
      opened(sizes.length);
    };
    void open();
    return () => {
      left = true;
      close();
    };
  }, [data]);

  return pdf?.data === data ? pdf : undefined;
}
