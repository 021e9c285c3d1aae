import type { PDFDocumentProxy, RenderTask, TextLayer } from 'pdfjs-dist';
import scanReader from 'pdfjs-dist/wasm/openjpeg_nowasm_fallback.js?url';

export interface PageSize {
  readonly width: number;
  readonly height: number;
}

export type PdfProblem = 'protected' | 'malformed';

export interface OpenedPdf {
  readonly document: PDFDocumentProxy;
  readonly close: () => void;
}

/** Loads the renderer; a page that will need it soon calls this ahead. */
export const loadPdfRenderer = () => import('pdfjs-dist');

/** Fails when the thread does; the renderer itself would wait for its answer for ever. */
const failureOf = (thread: Worker): Promise<never> =>
  new Promise((_, reject) => {
    thread.addEventListener('error', () => reject(new Error('The thread that reads PDFs has failed.')));
  });

/** Opens a document in a thread of its own. Nothing in it runs, and it loads nothing. */
export async function openPdf(bytes: Uint8Array): Promise<OpenedPdf | PdfProblem> {
  const thread = new Worker(new URL('../../workers/pdf.ts', import.meta.url), { type: 'module' });
  let close = (): void => thread.terminate();
  try {
    const { getDocument, PDFWorker } = await loadPdfRenderer();
    const worker = PDFWorker.create({ port: thread, verbosity: 0 });
    const loading = getDocument({
      // The renderer hands the bytes over to its thread, so it gets a copy.
      data: new Uint8Array(bytes),
      worker,
      isEvalSupported: false,
      enableXfa: false,
      useWasm: false,
      // Reads JPEG 2000, as some scanners write it; it loads with the first such picture. What the renderer adds to the
      // address, the name of this very file, falls into the part that nobody asks for.
      wasmUrl: `${scanReader}#/`,
      useWorkerFetch: false,
      useSystemFonts: true,
      stopAtErrors: false,
      maxImageSize: 36_000_000,
      verbosity: 0,
    });
    close = () => {
      void loading.destroy().finally(() => {
        worker.destroy();
        thread.terminate();
      });
    };
    return { document: await Promise.race([loading.promise, failureOf(thread)]), close };
  } catch (failure) {
    close();
    return failure instanceof Error && failure.name === 'PasswordException' ? 'protected' : 'malformed';
  }
}

const letter: PageSize = { width: 612, height: 792 };

/** The pages' sizes in points. One that cannot be read stands in as large as the page before it. */
export async function pageSizes(document: PDFDocumentProxy, count = document.numPages): Promise<readonly PageSize[]> {
  const sizes = await Promise.all(
    Array.from({ length: count }, async (_, index) => {
      try {
        const { width, height } = (await document.getPage(index + 1)).getViewport({ scale: 1 });
        return { width, height };
      } catch {
        return undefined;
      }
    }),
  );
  let last = letter;
  return sizes.map((size) => (last = size ?? last));
}

export interface Drawing {
  /** Settles when the page and its text are there or it was stopped; fails when the page cannot be drawn. */
  readonly done: Promise<void>;
  readonly stop: () => void;
}

interface PageDrawing {
  readonly document: PDFDocumentProxy;
  readonly page: number;
  readonly canvas: HTMLCanvasElement;
  readonly textLayer: HTMLElement;
  readonly scale: number;
  readonly outputScale: number;
}

/** Draws a page and lays its text over it, invisible and ready to be selected. */
export function drawPage({ document: pdf, page: number, canvas, textLayer, scale, outputScale }: PageDrawing): Drawing {
  let stopped = false;
  const isStopped = (): boolean => stopped;
  let painting: RenderTask | undefined;
  let text: TextLayer | undefined;

  const draw = async (): Promise<void> => {
    const [page, { TextLayer }] = await Promise.all([pdf.getPage(number), loadPdfRenderer()]);
    if (isStopped()) return;
    const viewport = page.getViewport({ scale });
    // What is on screen stays there until its sharper or blurrier successor is complete.
    const target = canvas.width === 0 ? canvas : document.createElement('canvas');
    target.width = Math.floor(viewport.width * outputScale);
    target.height = Math.floor(viewport.height * outputScale);
    painting = page.render({
      canvas: target,
      viewport,
      ...(outputScale === 1 ? {} : { transform: [outputScale, 0, 0, outputScale, 0, 0] }),
    });
    await painting.promise;
    if (isStopped()) return;
    if (target !== canvas) {
      canvas.width = target.width;
      canvas.height = target.height;
      canvas.getContext('2d')?.drawImage(target, 0, 0);
    }
    textLayer.replaceChildren();
    text = new TextLayer({ textContentSource: page.streamTextContent(), container: textLayer, viewport });
    await text.render();
  };

  let stop = (): void => undefined;
  const stopping = new Promise<void>((resolve) => {
    stop = () => {
      stopped = true;
      painting?.cancel();
      text?.cancel();
      resolve();
    };
  });
  return { done: Promise.race([stopping, draw()]), stop };
}
