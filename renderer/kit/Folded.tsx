import type { ReactNode } from 'react';
import './Folded.css';
import { Icon } from './Icon';

interface FoldedProps {
  readonly title: string;
  /** It is unfolded at first. */
  readonly open?: boolean;
  readonly children: ReactNode;
}

/** More of something, for whoever unfolds it. */
export const Folded = ({ title, open = false, children }: FoldedProps) => (
  <details className="folded" open={open}>
    <summary>
      {title}
      <Icon name="chevronDown" size={14} />
    </summary>
    {children}
  </details>
);
