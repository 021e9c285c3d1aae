/*
 * Opens a PDF by itself, measures its first page, fits it to the frame's width and draws it onto a
 * canvas with its text above. New data starts over with a document of its own, and the cleanup
 * closes the one before. The outcome is stored with the data it belongs to, so a result for
 * earlier bytes counts as not done.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { drawPage, openPdf, pageSizes, type PdfProblem } from './document';
import styles from './Pdf.module.css';

const usualWidth = 340;
const sharpest = 2;

interface PdfThumbnailProps {
  readonly data: Uint8Array;
  /** Says why the file cannot be opened. */
  readonly onProblem?: ((problem: PdfProblem) => void) | undefined;
}

/** The first page as a small picture; an empty sheet until it is drawn, and when it cannot be. */
export function PdfThumbnail({ data, onProblem }: PdfThumbnailProps) {
  const frameRef = useRef<HTMLDivElement>(null);
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const textRef = useRef<HTMLDivElement>(null);
  const [outcome, setOutcome] = useState<{ readonly data: Uint8Array; readonly drawn: boolean }>();
  const done = outcome?.data === data ? outcome : undefined;
  const failed = useEffectEvent((problem: PdfProblem) => onProblem?.(problem));

  useEffect(() => {
    let left = false;
    let leave = (): void => undefined;
    const draw = async (): Promise<void> => {
      const pdf = await openPdf(data);
      if (typeof pdf === 'string') {
        if (!left) failed(pdf);
        return;
      }
      // From here on leaving closes the document; once a drawing exists, a function that stops it
      // first takes this one's place.
      leave = pdf.close;
      const [frame, canvas, textLayer] = [frameRef.current, canvasRef.current, textRef.current];
      const [first] = left ? [] : await pageSizes(pdf.document, 1);
      // If the component was left while the file was opening, the cleanup had nothing to close
      // yet, so it happens here.
      if (left || !first || !frame || !canvas || !textLayer) {
        pdf.close();
        return;
      }
      frame.style.aspectRatio = `${first.width} / ${first.height}`;
      // A frame without a width counts as 340 pixels wide; a page of 612 points then gets a scale
      // of about 0.56.
      const scale = (frame.clientWidth || usualWidth) / first.width;
      frame.style.setProperty('--total-scale-factor', String(scale));
      const drawing = drawPage({
        document: pdf.document,
        page: 1,
        canvas,
        textLayer,
        scale,
        outputScale: Math.min(sharpest, window.devicePixelRatio || 1),
      });
      leave = () => {
        drawing.stop();
        pdf.close();
      };
      await drawing.done;
    };
    const settle = (drawn: boolean): void => {
      if (!left) setOutcome({ data, drawn });
    };
    draw().then(
      () => settle(true),
      () => settle(false),
    );
    return () => {
      left = true;
      leave();
    };
  }, [data]);

  return (
    <div ref={frameRef} className={styles.thumbnail} data-resolved-theme="light" aria-busy={!done}>
      <canvas ref={canvasRef} width={0} height={0} hidden={done?.drawn === false} />
      <div ref={textRef} className={styles.text} aria-hidden />
    </div>
  );
}
