import type { ReactNode } from 'react';
import { RowList } from '../kit/RowList';
import styles from './Rows.module.css';

interface RowsProps {
  /** What the category is about. */
  readonly lead?: string;
  readonly children: ReactNode;
}

/** A category's settings. */
export const Rows = ({ lead, children }: RowsProps) => (
  <>
    {lead !== undefined && <p className={styles.lead}>{lead}</p>}
    <RowList>{children}</RowList>
  </>
);
