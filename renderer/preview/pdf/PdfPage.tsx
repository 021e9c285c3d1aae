import { memo, useEffect, useRef, useState, type CSSProperties } from 'react';
import type { PDFDocumentProxy } from 'pdfjs-dist';
import { useTexts } from '../../kit/texts';
import { drawPage } from './document';
import { outputScale } from './layout';
import styles from './Pdf.module.css';

interface PdfPageProps {
  readonly document: PDFDocumentProxy;
  readonly number: number;
  readonly count: number;
  /** The page's box, in pixels. */
  readonly width: number;
  readonly height: number;
  /** Pixels for each point. */
  readonly scale: number;
  /** Whether it is on screen or may soon be; only then it is drawn. */
  readonly near: boolean;
}

export const PdfPage = memo(function PdfPage({ document, number, count, width, height, scale, near }: PdfPageProps) {
  const t = useTexts();
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const textRef = useRef<HTMLDivElement>(null);
  const [failed, setFailed] = useState(false);

  useEffect(() => {
    const [canvas, textLayer] = [canvasRef.current, textRef.current];
    if (!near || !canvas || !textLayer) return;
    const drawing = drawPage({
      document,
      page: number,
      canvas,
      textLayer,
      scale,
      outputScale: outputScale(width, height, window.devicePixelRatio),
    });
    drawing.done.then(
      () => setFailed(false),
      () => setFailed(true),
    );
    return drawing.stop;
  }, [near, document, number, width, height, scale]);

  // A page that is far away keeps no pixels.
  useEffect(() => {
    const [canvas, textLayer] = [canvasRef.current, textRef.current];
    if (!near || !canvas) return;
    return () => {
      canvas.width = 0;
      canvas.height = 0;
      textLayer?.replaceChildren();
    };
  }, [near]);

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
      <canvas ref={canvasRef} width={0} height={0} aria-hidden />
      <div ref={textRef} className={styles.text} />
      {failed && <p className={styles.failed}>{t('preview.pageFailed')}</p>}
    </div>
  );
});
