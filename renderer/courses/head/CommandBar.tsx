import type { ReactNode, Ref } from 'react';
import { useTexts } from '../../kit/texts/texts';
import type { ScreenState } from '../model/screenState';
import styles from './CommandBar.module.css';

/** What the bars of both kinds of page are given. */
export interface BarProps {
  readonly state: ScreenState;
  readonly onChange: (change: Partial<ScreenState>) => void;
  /** New files here and below. */
  readonly newTotal: number;
  readonly searchRef: Ref<HTMLInputElement>;
}

interface CountProps {
  readonly count: number;
  readonly word: string;
  readonly hint?: string | undefined;
}

export const Count = ({ count, word, hint }: CountProps) => (
  <span title={hint}>
    <b>{count}</b> {word}
  </span>
);

/** How many there are of each kind; gives way where there is little room. */
export const Kinds = ({ children }: { readonly children: string }) => <span className={styles.kinds}>{children}</span>;

export function NewTotal({ count }: { readonly count: number }) {
  const t = useTexts();
  if (count === 0) return null;
  return <Count count={count} word={t('courses.km.newTotalWord', { count })} hint={t('courses.km.newTotalHint')} />;
}

interface CommandBarProps {
  /** How a level is shown; missing among the trainee's courses, which have one look. */
  readonly looks?: ReactNode;
  readonly counts: ReactNode;
  readonly search: ReactNode;
}

/** Everything that changes how the list below it looks. */
export const CommandBar = ({ looks, counts, search }: CommandBarProps) => {
  const t = useTexts();
  return (
    <div className={styles.bar} role="group" aria-label={t('courses.viewControls')}>
      {looks}
      <p className={styles.counts}>{counts}</p>
      {search}
    </div>
  );
};
