/*
 * Keeps a box of fixed size for one page of a PDF, and fills it with a canvas and a text layer
 * only while the page is near. The box stays when its content goes, so scrolling does not depend
 * on what is drawn. The content puts its drawing into the shared queue and takes it back when it
 * leaves or its measures change.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist';
import { memo, useEffect, useRef, useState, type CSSProperties } from 'react';
import { useTexts } from '../../kit/texts/texts';
import { drawPage, type Drawing } from './document';
import type { DrawingQueue } from './DrawingQueue';
import { outputScale } from './layout';
import styles from './Pdf.module.css';

interface PageContentProps {
  readonly document: PDFDocumentProxy;
  readonly queue: DrawingQueue;
  readonly number: number;
  /** The page's box, in pixels. */
  readonly width: number;
  readonly height: number;
  /** Pixels for each point. */
  readonly scale: number;
}

function PageContent({ document, queue, number, width, height, scale }: PageContentProps) {
  const t = useTexts();
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const textRef = useRef<HTMLDivElement>(null);
  const [failed, setFailed] = useState(false);

  useEffect(() => {
    const [canvas, textLayer] = [canvasRef.current, textRef.current];
    if (!canvas || !textLayer) return;
    let drawing: Drawing | undefined;
    const leaveQueue = queue.add(number, async () => {
      const sharpness = outputScale(width, height, window.devicePixelRatio);
      drawing = drawPage({ document, page: number, canvas, textLayer, scale, outputScale: sharpness });
      // Both outcomes are handled here: the queue awaits this promise, and a rejection would leave
      // it marked as drawing, so that no later page would start.
      await drawing.done.then(
        () => setFailed(false),
        () => setFailed(true),
      );
    });
    // Takes back a drawing that still waits and stops one that has begun; stopping settles its
    // promise, which lets the queue go on.
    return () => {
      leaveQueue();
      drawing?.stop();
    };
  }, [document, queue, number, width, height, scale]);

  // Kept apart from the drawing effect, so that a new scale does not empty the canvas: drawPage
  // leaves the old picture in sight until the next one is complete.
  useEffect(() => {
    const canvas = canvasRef.current;
    return () => {
      // Gives the pixels back at once; the element alone may live on for a while.
      if (canvas) canvas.width = canvas.height = 0;
    };
  }, []);

  return (
    <>
      <canvas ref={canvasRef} width={0} height={0} aria-hidden />
      <div ref={textRef} className={styles.text} />
      {failed && <p className={styles.failed}>{t('preview.pageFailed')}</p>}
    </>
  );
}

interface PdfPageProps extends PageContentProps {
  readonly count: number;
  /** Whether it is on screen or may soon be; only then it is drawn. */
  readonly near: boolean;
}

export const PdfPage = memo(function PdfPage({ count, near, ...content }: PdfPageProps) {
  const t = useTexts();
  const { number, width, height, scale } = content;
  const style: CSSProperties & Readonly<Record<`--${string}`, number>> = {
    width,
    height,
    '--total-scale-factor': scale,
  };
  return (
    <div
      className={styles.page}
      style={style}
      role="group"
      aria-label={t('preview.pageLabel', { page: number, count })}
      data-page={number}
      data-resolved-theme="light"
    >
      {near && <PageContent {...content} />}
    </div>
  );
});
