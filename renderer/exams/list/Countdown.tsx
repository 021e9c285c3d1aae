import type { ExamRecord, ExamStatus } from '../../../bridge/exams';
import { useTexts } from '../../kit/texts/texts';
import { remainingText, startOf, timeOf, untilExamText } from '../../workspace/examTimes';
import styles from './Countdown.module.css';

const hour = 60 * 60 * 1000;

interface CountdownProps {
  readonly exam: ExamRecord;
  readonly live: ExamStatus;
  readonly now: number;
}

/** How long until the exam begins, or how long it can still be taken. */
export function Countdown({ exam, live, now }: CountdownProps) {
  const t = useTexts();
  if (live === 'open') {
    const end = timeOf(exam.info?.end);
    const text = end === undefined ? t('exams.running') : remainingText(end, now, t);
    return (
      <span
        className={styles.countdown}
        role="timer"
        aria-label={text}
        data-mark={end !== undefined && end - now < hour ? 'soon' : 'now'}
      >
        {text}
      </span>
    );
  }
  const start = startOf(exam);
  if (live !== 'upcoming' || start === undefined) return null;
  return (
    <span className={styles.countdown} data-mark={start - now < 24 * hour ? 'soon' : undefined}>
      {untilExamText(exam, now, true, t)}
    </span>
  );
}
