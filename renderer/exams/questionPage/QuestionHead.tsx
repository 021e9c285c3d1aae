import type { ReactNode, Ref } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import styles from './QuestionHead.module.css';

interface QuestionHeadProps {
  /** Which question this is: "Frage 3 von 12". */
  readonly heading: string;
  /** The same on the button that opens the list: "Fragen 3/12". */
  readonly listLabel: string;
  readonly title?: string | null | undefined;
  /** How its answer stands, beside the heading. */
  readonly status: ReactNode;
  /** Stands at the head's end. */
  readonly aside?: ReactNode;
  /** The list cannot be opened now. */
  readonly locked?: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onOpenDrawer: () => void;
}

/** Which question this is, and how its answer stands. */
export function QuestionHead(props: QuestionHeadProps) {
  const { heading, listLabel, title, status, aside, locked, headingRef, onOpenDrawer } = props;
  return (
    <header className={styles.head}>
      <ActionButton
        type="button"
        className={styles.toggle}
        aria-haspopup="dialog"
        disabled={locked}
        onClick={onOpenDrawer}
      >
        <Icon name="list" />
        {listLabel}
      </ActionButton>
      <h2 ref={headingRef} tabIndex={-1}>
        {heading}
      </h2>
      <span className={styles.status}>{status}</span>
      {aside}
      {title && <p className={styles.title}>{title}</p>}
    </header>
  );
}
