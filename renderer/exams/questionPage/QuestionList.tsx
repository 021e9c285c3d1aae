import type { ReactNode } from 'react';
import { QuestionGrid, QuestionMark, type QuestionTile } from './QuestionGrid';
import styles from './QuestionList.module.css';

interface QuestionListProps {
  readonly progress: string;
  readonly tiles: readonly QuestionTile[];
  /** What the tiles' marks mean. */
  readonly legend?: readonly (Pick<QuestionTile, 'mark'> & { readonly label: string })[];
  /** Leads whoever works by ear or keyboard past the tiles. */
  readonly skip?: { readonly label: string; readonly onClick: () => void } | undefined;
  readonly onSelect: (position: number) => void;
}

/** How far one is, and all questions. */
export const QuestionList = ({ progress, tiles, legend, skip, onSelect }: QuestionListProps) => (
  <div className={styles.list}>
    <p className={styles.progress}>{progress}</p>
    {skip && (
      <button type="button" className={styles.skip} onClick={skip.onClick}>
        {skip.label}
      </button>
    )}
    <QuestionGrid tiles={tiles} onSelect={onSelect} />
    {legend && (
      <ul className={styles.legend} aria-hidden>
        {legend.map(({ mark, label }) => (
          <li key={label}>
            <QuestionMark mark={mark} />
            {label}
          </li>
        ))}
      </ul>
    )}
  </div>
);

/** The list with its heading, as it stands beside the question. */
export const QuestionAside = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <nav className={styles.aside} aria-label={title}>
    <h2>{title}</h2>
    {children}
  </nav>
);
