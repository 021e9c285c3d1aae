import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import styles from './Pane.module.css';

interface PaneLineProps {
  readonly icon: IconName;
  readonly text: string;
  /** Where a press leads. */
  readonly action?: { readonly label: string; readonly onClick: () => void };
}

/** One line in a pane that says how things are, and may lead on. */
export function PaneLine({ icon, text, action }: PaneLineProps) {
  const content = (
    <>
      <Icon name={icon} />
      <span>{text}</span>
    </>
  );
  if (!action) return <p className={styles.line}>{content}</p>;
  return (
    <button type="button" className={styles.line} onClick={action.onClick}>
      {content}
      <span className={styles.action}>
        {action.label}
        <Icon name="chevron" size={14} />
      </span>
    </button>
  );
}
