import type { ReactNode } from 'react';
import './Progress.css';

interface ProgressProps {
  /** What goes on. */
  readonly label: string;
  /** Without it nobody can say how far it is. */
  readonly percent?: number | undefined;
  /** How far it is, in words, which are said as they change. */
  readonly children: ReactNode;
}

/** A bar that fills while something runs, with its words below. */
export const Progress = ({ label, percent, children }: ProgressProps) => (
  <div className="progress">
    <progress aria-label={label} max={100} value={percent} />
    <p aria-live="polite">{children}</p>
  </div>
);
