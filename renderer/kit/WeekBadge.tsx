/*
 * Draws the notebook glyph inside a tinted badge. The week appears only in the data-week
 * attribute, not as text, and aria-hidden keeps the whole mark from screen readers, so the row
 * around it has to name the week.
 */
import { classWords } from './classWords';
import './Badge.css';
import { FeatureGlyph } from './FeatureGlyph';
import type { Tint } from './look/tints';

interface WeekBadgeProps {
  /** The calendar week. */
  readonly week: number | string;
  readonly tint: Tint;
  readonly className?: string | undefined;
}

/** The badge of a training report. */
export const WeekBadge = ({ week, tint, className }: WeekBadgeProps) => (
  <span className={classWords('badge report-symbol', className)} data-tint={tint} data-week={week} aria-hidden>
    <FeatureGlyph name="notebook" />
  </span>
);
