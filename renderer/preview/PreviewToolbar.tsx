import type { ReactNode } from 'react';
import styles from './PreviewToolbar.module.css';

interface PreviewToolbarProps {
  readonly label: string;
  readonly children: ReactNode;
}

/** Stays in sight above a preview. The mouse leaves the keyboard's focus where it is. */
export const PreviewToolbar = ({ label, children }: PreviewToolbarProps) => (
  <div className={styles.toolbar} role="group" aria-label={label} onMouseDown={(event) => event.preventDefault()}>
    {children}
  </div>
);
