import type { ReactNode } from 'react';
import { Icon } from '../../kit/Icon';
import styles from './Folded.module.css';

/** More of a pane, for whoever unfolds it. */
export const Folded = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <details className={styles.folded}>
    <summary>
      {title}
      <Icon name="chevronDown" size={14} />
    </summary>
    {children}
  </details>
);
