import { staleText } from '../../kit/texts/freshness';
import { useTexts } from '../../kit/texts/texts';
import styles from './Pane.module.css';

interface StaleLabelProps {
  /** When it was read, in milliseconds. */
  readonly at: number;
  readonly now: Date;
}

/** Says how old a reading is. */
export function StaleLabel({ at, now }: StaleLabelProps) {
  const t = useTexts();
  return (
    <time className={styles.stale} dateTime={new Date(at).toISOString()}>
      {staleText(at, now, t)}
    </time>
  );
}
