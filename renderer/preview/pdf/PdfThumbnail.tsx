import { useEffect, useRef, useState } from 'react';
import { drawPage, openPdf, pageSizes } from './document';
import styles from './Pdf.module.css';

const usualWidth = 340;
const sharpest = 2;

/** The first page as a small picture; nothing when it cannot be drawn. */
export function PdfThumbnail({ data }: { readonly data: Uint8Array }) {
  const frameRef = useRef<HTMLDivElement>(null);
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const textRef = useRef<HTMLDivElement>(null);
  const [failedData, setFailedData] = useState<Uint8Array>();

  useEffect(() => {
    let left = false;
    let leave = (): void => undefined;
    const draw = async (): Promise<void> => {
      const pdf = await openPdf(data);
      if (typeof pdf === 'string') throw new Error(`The PDF is ${pdf}.`);
      leave = pdf.close;
      const [frame, canvas, textLayer] = [frameRef.current, canvasRef.current, textRef.current];
      const [first] = left ? [] : await pageSizes(pdf.document, 1);
      if (left || !first || !frame || !canvas || !textLayer) {
        pdf.close();
        return;
      }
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
    draw().catch(() => {
      if (!left) setFailedData(data);
    });
    return () => {
      left = true;
      leave();
    };
  }, [data]);

  return (
    <div ref={frameRef} className={styles.thumbnail} data-resolved-theme="light">
      <canvas ref={canvasRef} width={0} height={0} hidden={failedData === data} />
      <div ref={textRef} className={styles.text} aria-hidden />
    </div>
  );
}
