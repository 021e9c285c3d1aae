/*
 * Draws page one straight with the PDF library, as a canvas followed by its text layer, in a
 * worker started for this call.
 */
import { loadPdfRenderer } from '../pdf/document';

/** The first page of a PDF as the renderer alone draws it, to measure the viewer against. */
export async function showBarePdf(data: Uint8Array, place: HTMLElement): Promise<void> {
  const { getDocument, PDFWorker, TextLayer } = await loadPdfRenderer();
  const port = new Worker(new URL('../../workers/pdf.ts', import.meta.url), { type: 'module' });
  const pdf = await getDocument({ data, worker: PDFWorker.create({ port }) }).promise;
  const page = await pdf.getPage(1);
  // The scale fits the page to the place: 900 pixels for a page 600 wide give 1.5. A place without
  // a width counts as 800.
  const viewport = page.getViewport({ scale: (place.clientWidth || 800) / page.getViewport({ scale: 1 }).width });
  const canvas = document.createElement('canvas');
  canvas.width = viewport.width;
  canvas.height = viewport.height;
  const text = document.createElement('div');
  // The text layer's styles size the text by this property.
  text.style.setProperty('--total-scale-factor', String(viewport.scale));
  place.replaceChildren(canvas, text);
  await page.render({ canvas, viewport }).promise;
  await new TextLayer({ textContentSource: page.streamTextContent(), container: text, viewport }).render();
}
