/*
 * Joins the parts of the PDF reader. usePdf opens the file and gives the page sizes, from which
 * the zoom and the boxes of all pages are worked out before anything is drawn. useNearPages then
 * says which boxes get content, and useReadingPlace which page is being read, which in turn orders
 * the drawing queue. Changes of width and zoom go through keepThrough, so that the reader's place
 * survives the new layout.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { classWords } from '../../kit/classWords';
import '../../kit/SkeletonRow.css';
import { useTexts } from '../../kit/texts/texts';
import type { PdfProblem } from './document';
import { fitWidthZoom, pageGap, pageTops, pixelsPerPoint, zoomIn, zoomOut } from './layout';
import { DrawingQueue } from './DrawingQueue';
import styles from './Pdf.module.css';
import { PdfPage } from './PdfPage';
import { PdfToolbar } from './PdfToolbar';
import { SidewaysBar } from './SidewaysBar';
import { useNearPages } from './useNearPages';
import { usePdf } from './usePdf';
import { useReadingPlace } from './useReadingPlace';
import { useSteadySelection } from './useSteadySelection';

interface PdfViewerProps {
  readonly data: Uint8Array;
  readonly onProblem: (problem: PdfProblem) => void;
  readonly onPages?: ((count: number) => void) | undefined;
}

/** A PDF to read: its pages below each other, drawn as one comes near them. */
export function PdfViewer({ data, onProblem, onPages }: PdfViewerProps) {
  const t = useTexts();
  const area = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  const pdf = usePdf(data, {
    onProblem,
    onPages: (count) => {
      // No page is shown while the width is 0, so it is measured as soon as the document is open;
      // React renders it together with the new document.
      setWidth(area.current?.clientWidth ?? 0);
      onPages?.(count);
    },
  });
  const [fitsWidth, setFitsWidth] = useState(true);
  const [chosenZoom, setChosenZoom] = useState(1);

  const sizes = pdf?.sizes;
  const count = sizes?.length ?? 0;
  const widest = useMemo(() => (sizes ?? []).reduce((most, size) => Math.max(most, size.width), 0), [sizes]);
  // An area of 800 pixels and a widest page of 595 points give 800 / (595 * 96 / 72), about 1.008.
  // Fitting stays between 0.5 and 3.
  const zoom = fitsWidth ? fitWidthZoom(width, widest) : chosenZoom;
  const scale = zoom * pixelsPerPoint;
  const layout = useMemo(() => {
    const boxes = (sizes ?? []).map((size) => ({
      width: Math.floor(size.width * scale),
      height: Math.floor(size.height * scale),
    }));
    const heights = boxes.map((box) => box.height);
    return { boxes, heights, tops: pageTops(heights, pageGap) };
  }, [sizes, scale]);
  const widestBox = Math.floor(widest * scale);
  const shown = width > 0 ? pdf : undefined;
  const near = useNearPages(area, shown ? count : 0);
  const { page, goTo, keepThrough } = useReadingPlace(area, layout);
  useSteadySelection(area);

  // One queue for the component's whole life: the pages' effects depend on it, and a new one would
  // start their drawings again.
  const [queue] = useState(() => new DrawingQueue());
  // A layout effect runs before the pages' own effects add their drawings, so the queue already
  // measures distances from the current page.
  useLayoutEffect(() => queue.readAt(page), [queue, page]);

  const resized = useEffectEvent(() => {
    const next = area.current?.clientWidth ?? 0;
    // The observer also reports changes of height alone, which need no new layout, and a width of
    // 0 would hide the pages.
    if (next > 0 && next !== width) keepThrough(() => setWidth(next));
  });
  useEffect(() => {
    if (!area.current) return;
    let frame = 0;
    // In the next frame, since the pages that change with the width are part of what is observed.
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => resized());
    });
    observer.observe(area.current);
    return () => {
      cancelAnimationFrame(frame);
      observer.disconnect();
    };
  }, []);

  // Choosing a zoom ends the fit to the width. Both states change inside one keepThrough, so the
  // place is restored once, against the final layout.
  const zoomTo = (next: number) =>
    keepThrough(() => {
      setFitsWidth(false);
      setChosenZoom(next);
    });

  return (
    <div className={styles.viewer}>
      <PdfToolbar
        page={page}
        count={count}
        zoom={zoom}
        fitsWidth={fitsWidth}
        goTo={goTo}
        onZoomIn={() => zoomTo(zoomIn(zoom))}
        onZoomOut={() => zoomTo(zoomOut(zoom))}
        onFitWidth={() => keepThrough(() => setFitsWidth(true))}
      />
      <div
        ref={area}
        className={styles.pages}
        role="document"
        aria-label={t('preview.pdfDocument')}
        aria-busy={count === 0}
        tabIndex={0}
      >
        {shown ? (
          layout.boxes.map((box, index) => (
            <PdfPage
              key={index}
              document={shown.document}
              queue={queue}
              number={index + 1}
              count={count}
              width={box.width}
              height={box.height}
              scale={scale}
              near={near.has(index + 1)}
            />
          ))
        ) : (
          <div className={classWords('skeleton', styles.skeleton)} />
        )}
      </div>
      {widestBox > width && <SidewaysBar area={area} width={widestBox} />}
    </div>
  );
}
