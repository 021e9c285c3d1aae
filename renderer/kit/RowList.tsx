import type { ReactNode } from 'react';
import './RowList.css';

interface RowListProps {
  readonly busy?: boolean | undefined;
  /** The list's name; while placeholders stand in it, what loads. */
  readonly label?: string | undefined;
  readonly children?: ReactNode | undefined;
}

/** The box that holds rows. */
export const RowList = ({ busy, label, children }: RowListProps) => (
  <div className="row-list" role={label ? 'group' : undefined} aria-label={label} aria-busy={busy}>
    {children}
  </div>
);
