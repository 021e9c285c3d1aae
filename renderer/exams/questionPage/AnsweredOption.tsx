import type { ReactNode } from 'react';
import type { RichContent } from '../../../bridge/player';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { RichText } from '../../richText/RichText';
import { VerdictIcon, type Verdict } from '../../richText/VerdictIcon';
import styles from './AnsweredOption.module.css';

/** Holds the parts of an answer that is over, as items of a list. */
export const AnswerBox = ({ children }: { readonly children: ReactNode }) => <ul className={styles.box}>{children}</ul>;

interface AnsweredOptionProps {
  /** Only one of the options could be chosen. */
  readonly isSingle: boolean;
  readonly selected: boolean;
  readonly content: RichContent;
  /** How it was judged. */
  readonly children: ReactNode;
}

/** An option as it was left, in an AnswerBox. */
export function AnsweredOption({ isSingle, selected, content, children }: AnsweredOptionProps) {
  const t = useTexts();
  return (
    <li className={styles.option}>
      <span
        className={styles.mark}
        data-round={isSingle || undefined}
        data-selected={selected || undefined}
        role="img"
        aria-label={t(selected ? 'review.selected' : 'review.notSelected')}
      >
        {selected && !isSingle && <Icon name="check" size={12} />}
      </span>
      <RichText html={content.html} images={content.images} />
      {children}
    </li>
  );
}

/** A verdict with its words beside it. */
export const Judged = ({ verdict, children }: { readonly verdict: Verdict; readonly children: string }) => (
  <span className={styles.verdict} data-verdict={verdict}>
    <span aria-hidden>
      <VerdictIcon verdict={verdict} label={children} />
    </span>
    {children}
  </span>
);
