/*
 * Draws a section that takes its accessible name from its heading: the same id goes to
 * aria-labelledby and to SectionHeader, so two panes on one page need different ids. The aside
 * shares the header; the children follow below it.
 */
import type { ReactNode } from 'react';
import { classWords } from '../../kit/classWords';
import type { IconName } from '../../kit/icons';
import { SectionHeader } from '../../kit/SectionHeader';
import styles from './Pane.module.css';

interface PaneProps {
  /** The heading's. */
  readonly id: string;
  readonly icon: IconName;
  readonly title: string;
  readonly count?: number | string | undefined;
  /** Stands at the heading's right. */
  readonly aside?: ReactNode;
  readonly children: ReactNode;
}

/** A part of Today under its heading. */
export const Pane = ({ id, icon, title, count, aside, children }: PaneProps) => (
  <section className={classWords('today-pane', styles.pane)} aria-labelledby={id}>
    <header className={styles.head}>
      <SectionHeader id={id} icon={icon} title={title} count={count} focusable />
      {aside}
    </header>
    {children}
  </section>
);
