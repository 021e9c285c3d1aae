import type { ExamAttempt, ExamRecord, ExamStatus } from '../../../bridge/exams';
import type { TextKey } from '../../../texts';
import { dateFormat, percentText } from '../../kit/texts/formats';
import { useTexts } from '../../kit/texts/texts';
import type { Tint } from '../../kit/look/tints';
import { timeOf } from '../../workspace/examTimes';
import { moment, pointsFigure, pointsText, scoreStyle, statusLabel } from '../model/examTexts';
import styles from './ExamOutcome.module.css';

interface ExamOutcomeProps {
  readonly exam: ExamRecord;
  readonly live: ExamStatus;
}

const withoutResult: Partial<Readonly<Record<ExamStatus, TextKey>>> = {
  upcoming: 'exams.notYetHeld',
  open: 'exams.inProgress',
};
const verdictTint: Partial<Readonly<Record<ExamStatus, Tint>>> = { failed: 'red', passed: 'green' };

/** What came out, and each attempt. */
export function ExamOutcome({ exam, live }: ExamOutcomeProps) {
  const t = useTexts();
  const { result } = exam;
  if (!result || result.attempts.length === 0) {
    return <p className={styles.none}>{result?.message ?? t(withoutResult[live] ?? 'exams.noResultShown')}</p>;
  }
  const { attempts, grade, message, percent } = result;
  const grading = grade === undefined ? '' : ` · ${t('exams.grade', { grade })}`;
  const details = [pointsText(result, t), message].filter((part) => part !== undefined).join(' · ');
  return (
    <>
      <div className={styles.verdict} role="status" aria-live="off" data-tint={verdictTint[live] ?? 'indigo'}>
        {percent !== undefined && <p className={styles.percent}>{percentText(percent)}</p>}
        <div>
          <h3>{statusLabel(exam, live, t) + grading}</h3>
          {details && <p>{details}</p>}
        </div>
        <span className={styles.score} aria-hidden>
          <span style={{ inlineSize: `${scoreStyle(percent)}%` }} />
        </span>
      </div>
      <div className={styles.attempts}>
        <table>
          <thead>
            <tr>
              <th scope="col">{t('exams.table.attempt')}</th>
              <th scope="col">{t('exams.table.date')}</th>
              <th scope="col">{t('exams.table.questions')}</th>
              <th scope="col">{t('exams.table.points')}</th>
              <th scope="col">{t('exams.table.percent')}</th>
            </tr>
          </thead>
          <tbody>
            {attempts.map((attempt) => (
              <AttemptRow key={attempt.number} attempt={attempt} counts={attempt.scored && attempts.length > 1} />
            ))}
          </tbody>
        </table>
      </div>
    </>
  );
}

/** "2 / 5", or the first figure alone. */
const pairText = (one: string | undefined, other: string | undefined): string =>
  one === undefined ? '–' : other === undefined ? one : `${one} / ${other}`;

const figure = (points: number | undefined): string | undefined =>
  points === undefined ? undefined : pointsFigure(points);

function AttemptRow({ attempt, counts }: { readonly attempt: ExamAttempt; readonly counts: boolean }) {
  const t = useTexts();
  const { number, date, dateLabel, answered, questionCount, points, maxPoints, percent } = attempt;
  const time = timeOf(date);
  return (
    <tr>
      <td>
        {number}
        {counts && ` ${t('exams.table.counts')}`}
      </td>
      <td>{time === undefined ? (dateLabel ?? '–') : dateFormat(moment).format(time)}</td>
      <td>{pairText(answered?.toString(), questionCount?.toString())}</td>
      <td>{pairText(figure(points), figure(maxPoints))}</td>
      <td>{percent === undefined ? '–' : percentText(percent)}</td>
    </tr>
  );
}
