import { formatRemaining } from './formatRemaining';
import styles from './QuestionPage.module.css';
import type { TimeTone } from './timeTone';
import { useClock } from './useClock';

interface TimeLeftProps {
  readonly label: string;
  /** What is heard in place of label and time. */
  readonly spoken?: (time: string) => string;
  readonly runs: boolean;
  readonly tone: TimeTone;
  /** The milliseconds left at a reading of the monotonic clock. */
  readonly remainingAt: (now: number) => number;
}

/** The time that is left. It draws itself anew with each second, and nothing else. */
export function TimeLeft({ label, spoken, runs, tone, remainingAt }: TimeLeftProps) {
  const text = useClock(runs, (now) => formatRemaining(remainingAt(now)));
  return (
    <p className={styles.time} role="timer" aria-label={spoken?.(text)} data-tone={tone}>
      {label}
      <strong>{text}</strong>
    </p>
  );
}
