import { useTexts } from '../../kit/texts/texts';
import { formatRemaining } from './formatRemaining';
import styles from './QuestionPage.module.css';
import type { TimeTone } from './timeTone';
import { useClock } from './useClock';

interface TimeLeftProps {
  readonly runs: boolean;
  readonly tone: TimeTone;
  /** The milliseconds left at a reading of the monotonic clock. */
  readonly remainingAt: (now: number) => number;
}

/** The time that is left. It draws itself anew with each second, and nothing else. */
export function TimeLeft({ runs, tone, remainingAt }: TimeLeftProps) {
  const t = useTexts();
  const text = useClock(runs, (now) => formatRemaining(remainingAt(now)));
  return (
    <p className={styles.time} role="timer" data-tone={tone}>
      {t('examPlayer.timeLeft')}
      <strong>{text}</strong>
    </p>
  );
}
