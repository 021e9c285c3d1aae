import type { ReactNode } from 'react';
import './Badge.css';
import { classWords } from './classWords';
import { FeatureGlyph } from './FeatureGlyph';
import type { IconName } from './icons';
import type { Tint } from './look/tints';

interface BadgeProps {
  readonly tint: Tint;
  readonly icon?: IconName | undefined;
  readonly className?: string | undefined;
  /** Shown when there is no icon: a short code or a number. */
  readonly children?: ReactNode | undefined;
}

/** A tinted tile that leads a row, a notice or a dialog. */
export const Badge = ({ tint, icon, className, children }: BadgeProps) => (
  <span className={classWords('badge', className)} data-tint={tint} aria-hidden>
    {icon ? <FeatureGlyph name={icon} /> : children}
  </span>
);
