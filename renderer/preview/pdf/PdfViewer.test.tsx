/*
 * Checks the PDF viewer and the thumbnail with generated documents, in an environment that must
 * really lay out and paint. The helper show renders a viewer in a scroller of fixed size and
 * returns functions that look up the pages afresh at each call. Pages open and are drawn
 * asynchronously, so the tests wait for them before they measure.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { pdfOf } from '../../../dev/files/pdf';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { PdfThumbnail } from './PdfThumbnail';
import { PdfViewer } from './PdfViewer';

/**
 * Shared between the tests, so the one that counts its calls clears it first.
 */
const onProblem = vi.fn();

function show(data: Uint8Array) {
  const onPages = vi.fn();
  renderInWindow(
    <div data-testid="scroller" style={{ height: 600, width: 700, overflowY: 'auto' }}>
      <PdfViewer data={data} onProblem={onProblem} onPages={onPages} />
    </div>,
    { language: 'en' },
  );
  const scroller = screen.getByTestId('scroller');
  // Falls back to the scroller while the page is missing; a result other than the scroller
  // therefore means that the pages are laid out.
  const page = (number: number) => scroller.querySelector(`[data-page="${number}"]`) ?? scroller;
  // A canvas has a width of 0 until its drawing begins.
  const drawn = () => [...scroller.querySelectorAll('canvas')].filter(({ width }) => width > 0).length;
  // Tells which part of a page lies above the reading line, at 0.34 of the window's height as in
  // useReadingPlace: 0 is the page's top, 0.5 its middle.
  const readingAt = (number: number) => {
    const { top, height } = page(number).getBoundingClientRect();
    return (window.innerHeight * 0.34 - top) / height;
  };
  return { scroller, page, drawn, readingAt, onPages };
}

test('a long document keeps only the pages near the reader, with text to select', async () => {
  const { scroller, page, drawn, onPages } = show(pdfOf({ pages: 200 }));
  await waitFor(() => expect(page(1).textContent).toContain('Ein Netz verbindet Rechner'));
  expect(onPages).toHaveBeenCalledExactlyOnceWith(200);
  expect(screen.getByText('Page 1 of 200')).toBeTruthy();

  page(120).scrollIntoView();
  await waitFor(() => expect(page(120).textContent).toContain('120.40 Ein Netz'));
  // A page that is no longer near loses its canvas but keeps its box, which is why all 200 boxes
  // are still counted below.
  await waitFor(() => expect(page(1).querySelector('canvas')).toBeNull());
  expect(drawn()).toBeLessThan(10);
  expect(screen.getByText('Page 120 of 200')).toBeTruthy();
  expect(scroller.querySelectorAll('[data-page]')).toHaveLength(200);
});

test('zooming keeps the place one reads at, and the buttons lead from page to page', async () => {
  const { scroller, page, readingAt } = show(pdfOf({ pages: 9 }));
  await waitFor(() => expect(page(7)).not.toBe(scroller));
  // Puts the middle of page 7 on the reading line, so the part to be kept through each zoom is
  // 0.5.
  scroller.scrollBy({
    top: page(7).getBoundingClientRect().top + page(7).clientHeight / 2 - window.innerHeight * 0.34,
  });
  await screen.findByText('Page 7 of 9');
  const before = page(7).clientHeight;

  fireEvent.click(screen.getByRole('button', { name: 'Zoom out' }));
  expect(page(7).clientHeight).toBeLessThan(before);
  expect(readingAt(7)).toBeCloseTo(0.5, 2);
  fireEvent.click(screen.getByRole('button', { name: 'Fit to width' }));
  expect(page(7).clientHeight).toBe(before);
  expect(readingAt(7)).toBeCloseTo(0.5, 2);

  fireEvent.click(screen.getByRole('button', { name: 'Previous page' }));
  expect(screen.getByText('Page 6 of 9')).toBeTruthy();
  // The button brings the page's top to 48 pixels above the reading line, or less in a very low
  // window, so a small part of the page is already past the line.
  expect(readingAt(6)).toBeGreaterThan(0);
  expect(readingAt(6)).toBeLessThan(0.2);
});

test('pages wider than the window can be moved sideways from wherever one reads', async () => {
  const { scroller, page } = show(pdfOf({ pages: 9 }));
  await waitFor(() => expect(page(9)).not.toBe(scroller));
  const bar = () => scroller.querySelector('[aria-hidden] > [style*="width"]')?.parentElement;
  expect(bar()).toBeUndefined();
  for (let press = 0; press < 3; press += 1) fireEvent.click(screen.getByRole('button', { name: 'Zoom in' }));

  // Zooming keeps the middle of the pages in the middle of the area, so the bar does not start at
  // the left end.
  await waitFor(() => expect(bar()?.scrollLeft).toBeGreaterThan(0));
  const { left } = page(1).getBoundingClientRect();
  expect(bar()?.getBoundingClientRect().bottom).toBeCloseTo(scroller.getBoundingClientRect().bottom, 0);
  bar()?.scrollTo({ left: 0 });
  await waitFor(() => expect(page(1).getBoundingClientRect().left).toBeGreaterThan(left));
});

test.each([
  ['protected', pdfOf({ pages: 1, locked: true })],
  ['malformed', new TextEncoder().encode('%PDF-1.4 and nothing else')],
])('a %s document is reported, and shows no pages', async (problem, data) => {
  onProblem.mockClear();
  const { scroller } = show(data);
  await waitFor(() => expect(onProblem).toHaveBeenCalledExactlyOnceWith(problem));
  expect(scroller.querySelector('[data-page]')).toBeNull();
});

test('a document whose font is missing is shown all the same', async () => {
  const { page } = show(pdfOf({ pages: 1, font: 'Unbekannt-Kursiv' }));
  await waitFor(() => expect(page(1).textContent).toContain('Ein Netz'));
  const canvas = page(1).querySelector('canvas');
  // There are four values for each pixel, red first, hence the step of 4 below. The text waited
  // for above is laid out only after the painting is complete.
  const pixels = canvas?.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height).data ?? [];
  expect(pixels.some((value, at) => at % 4 === 0 && value < 100)).toBe(true);
});

test('the thumbnail is the first page, as wide as its place', async () => {
  const { container } = renderInWindow(
    <div style={{ width: 200 }}>
      <PdfThumbnail data={pdfOf({ pages: 3 })} />
    </div>,
  );
  await waitFor(() => expect(container.textContent).toContain('Page 1'));
  // The sharpness ends at 2: a ratio of 2 or 3 gives 400 pixels, a ratio of 1 gives 200.
  expect(container.querySelector('canvas')?.width).toBe(200 * Math.min(2, window.devicePixelRatio));
});
