import type { ReactNode } from 'react';
import { classWords } from './classWords';
import './CountBadge.css';

interface CountBadgeProps {
  /** Where it stands: after a section's heading, or inside a button. */
  readonly variant?: 'section' | 'button' | undefined;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

export const CountBadge = ({ variant = 'section', className, children }: CountBadgeProps) => (
  <span className={classWords('count-badge', className)} data-variant={variant}>
    {children}
  </span>
);
