import type { ReactNode } from 'react';
import './Chip.css';
import { classWords } from './classWords';

interface ChipProps {
  readonly tone?: 'warning' | undefined;
  /** Said in a tooltip. */
  readonly title?: string | undefined;
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** A small mark after a row's title. */
export const Chip = ({ tone, title, className, children }: ChipProps) => (
  <span className={classWords('chip', tone === 'warning' && 'is-warning', className)} title={title}>
    {children}
  </span>
);
