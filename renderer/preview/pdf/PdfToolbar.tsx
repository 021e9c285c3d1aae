/*
 * Shows the buttons for a PDF's pages and zoom, with the current values between them. It holds no
 * state: values come in as props and clicks go back through callbacks, so the caller decides how
 * far a step of zoom leads. A count of 0 means that the document is still opening, which disables
 * the buttons.
 */
import { IconButton } from '../../kit/IconButton';
import { percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import { maxZoom, minZoom, zoomTolerance } from './layout';
import { PreviewToolbar } from '../PreviewToolbar';
import styles from './Pdf.module.css';

interface PdfToolbarProps {
  readonly page: number;
  /** How many pages there are; none while the document opens. */
  readonly count: number;
  /**
   * 1 stands for 100 percent. Only the text is rounded, so 1.0084 reads as 101, and the tolerance
   * at both limits absorbs tiny differences.
   */
  readonly zoom: number;
  /**
   * Shows the button as pressed, but leaves it enabled.
   */
  readonly fitsWidth: boolean;
  /**
   * Gets the neighbour of the current page; the buttons are disabled at the first and the last
   * one.
   */
  readonly goTo: (page: number) => void;
  readonly onZoomIn: () => void;
  readonly onZoomOut: () => void;
  readonly onFitWidth: () => void;
}

export function PdfToolbar({ page, count, zoom, fitsWidth, goTo, onZoomIn, onZoomOut, onFitWidth }: PdfToolbarProps) {
  const t = useTexts();
  const opening = count === 0;
  return (
    <PreviewToolbar label={t('preview.pdfToolbar')}>
      <IconButton
        icon="chevronUp"
        label={t('preview.previousPage')}
        disabled={opening || page <= 1}
        onClick={() => goTo(page - 1)}
      />
      <span className={styles.pageOf}>{opening ? t('preview.pdfOpening') : t('preview.pageOf', { page, count })}</span>
      <IconButton
        icon="chevronDown"
        label={t('preview.nextPage')}
        disabled={opening || page >= count}
        onClick={() => goTo(page + 1)}
      />
      <span className={styles.gap} />
      <IconButton
        icon="zoomOut"
        label={t('preview.zoomOut')}
        disabled={opening || zoom <= minZoom + zoomTolerance}
        onClick={onZoomOut}
      />
      <span className={styles.zoom}>{percentText(Math.round(zoom * 100))}</span>
      <IconButton
        icon="zoomIn"
        label={t('preview.zoomIn')}
        disabled={opening || zoom >= maxZoom - zoomTolerance}
        onClick={onZoomIn}
      />
      <IconButton
        icon="fitWidth"
        label={t('preview.fitWidth')}
        active={fitsWidth}
        aria-pressed={fitsWidth}
        disabled={opening}
        onClick={onFitWidth}
      />
    </PreviewToolbar>
  );
}
