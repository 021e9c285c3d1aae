import { getDocument, VerbosityLevel } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { PDFPageProxy } from 'pdfjs-dist/types/src/display/api';
import { SchedulePdfError } from '../problem';
import { planIn, type DocumentPages } from '../schedule';
import type { Table } from '../tableRows';
import { drawnBorders } from './drawing';
import { fillings, type Matrix } from './lines';
import { tablesOf } from './tables';
import { linesOf, pieceOf } from './text';

const mostPages = 30;

interface Page {
  readonly text: string;
  /** Its tables for each way to take what is filled, and then what lies beyond the outermost lines. */
  readonly readings: readonly (readonly Table[])[];
}

async function readPage(page: PDFPageProxy): Promise<Page> {
  // As a person sees the page: upright, and counted from the top.
  const upright = page.getViewport({ scale: 1 }).transform as readonly number[] as Matrix;
  const { items } = await page.getTextContent();
  const pieces = items.flatMap((item) => ('str' in item ? [pieceOf(item, upright)] : []));
  const drawing = await page.getOperatorList();
  const readings = fillings.flatMap((filling) => {
    const borders = drawnBorders(drawing, upright, filling);
    return [tablesOf(borders, pieces, 'open'), tablesOf(borders, pieces, 'drawn')];
  });
  page.cleanup();
  return { text: linesOf(pieces), readings };
}

/** The texts and tables of a PDF. Nothing in it is run, drawn or fetched. */
export async function readDocument(bytes: Uint8Array): Promise<DocumentPages> {
  const loading = getDocument({
    data: bytes,
    isEvalSupported: false,
    useSystemFonts: false,
    disableFontFace: true,
    useWasm: false,
    useWorkerFetch: false,
    isOffscreenCanvasSupported: false,
    isImageDecoderSupported: false,
    maxImageSize: 4_000_000,
    verbosity: VerbosityLevel.ERRORS,
  });
  try {
    const document = await loading.promise;
    if (document.numPages > mostPages) {
      throw new SchedulePdfError(
        'schedule-unreadable',
        'Die PDF-Datei hat zu viele Seiten für eine vollständige Prüfung.',
      );
    }
    const pages: Page[] = [];
    for (let number = 1; number <= document.numPages; number++) {
      pages.push(await readPage(await document.getPage(number)));
    }
    // Without a break, the last row of a page and the first of the next would be one.
    const text = pages.map((page) => `${page.text}\n`).join('');
    return Array.from({ length: 2 * fillings.length }, (_, at) => at)
      .map((at) => ({ tables: pages.map(({ readings }) => readings[at] ?? []), text }))
      .map((reading) => ({ ...reading, found: planIn(reading) }))
      .reduce((best, reading) => (reading.found > best.found ? reading : best));
  } finally {
    await loading.destroy().catch(() => undefined);
  }
}
