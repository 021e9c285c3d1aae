/*
 * Draws the mark as an inline SVG in two shapes, whose colours a style sheet can set through
 * custom properties and which fall back to fixed ones.
 */
import { classWords } from './classWords';

/**
 * Both paths use the coordinates of the view box, so they have to be changed together with it.
 */
const symbol =
  'M0 60A60 60 0 0 1 60 0L503.8 0A30 30 0 0 1 530.1 15.6L691.6 310L691.6 940A60 60 0 0 1 631.6 1000L431.6 1000A60 60 0 0 1 371.6 940L371.6 340A30 30 0 0 0 341.6 310L60 310A60 60 0 0 1 0 250Z';
const face =
  'M637.9 44.4A30 30 0 0 1 664.2 0L1003.2 0A60 60 0 0 1 1063.2 60L1063.2 250A60 60 0 0 1 1003.2 310L801.3 310A30 30 0 0 1 775 294.4Z';

interface BrandMarkProps {
  /**
   * Sets width and height alike. The drawing is a little wider than high and keeps its
   * proportions: at 28 it is about 26.3 high, centred in the square.
   */
  readonly size?: number | undefined;
  readonly className?: string | undefined;
}

/** The product's mark; decoration. */
export const BrandMark = ({ size = 28, className }: BrandMarkProps) => (
  <svg
    className={classWords('brand-mark', className)}
    width={size}
    height={size}
    viewBox="0 0 1063.16 1000"
    aria-hidden
    focusable="false"
  >
    <path fill="var(--brand-symbol, #ef5a06)" fillRule="evenodd" d={symbol} />
    <path fill="var(--brand-symbol-face, #fb8a0d)" d={face} />
  </svg>
);
