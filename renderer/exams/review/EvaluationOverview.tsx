/*
 * Sums up one evaluation as counts per result, a map of numbered tiles and buttons that lead into
 * the questions. What is drawn follows the state of `details.evaluation`: placeholders, a failure
 * with a retry, or the rows. It loads nothing itself; opening and retrying go to the caller, and
 * the stored solutions only decide the closing note.
 */
import type { ReactNode } from 'react';
import { resultOf, type ExamEvaluation } from '../../../bridge/review';
import type { Translate } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { CountBadge } from '../../kit/CountBadge';
import { FailedState } from '../../kit/FailedState';
import { Icon } from '../../kit/Icon';
import { Section } from '../../kit/Section';
import { useTexts } from '../../kit/texts/texts';
import { isHeld, type AttemptDetails } from './AttemptDetails';
import { isMistake, pointsOf, resultLooks, totalsOf, type ReviewFilter } from './evaluation';
import styles from './EvaluationOverview.module.css';

interface EvaluationOverviewProps {
  readonly details: AttemptDetails;
  /**
   * Called with the question to begin at and the filter to begin with. Tiles open under 'all', as
   * the question may not be a mistake.
   */
  readonly onOpen: (questionId: string | null, filter: ReviewFilter) => void;
  readonly onRetry: () => void;
}

/** How the attempt that counts went, at a glance, and the ways into its questions. */
export function EvaluationOverview({ details, onOpen, onRetry }: EvaluationOverviewProps) {
  const t = useTexts();
  const { evaluation } = details;
  // Frames all three states alike, so the heading stays in place while the content changes.
  // Without a count the heading shows none, whereas a loaded evaluation with no rows passes 0.
  const section = (content: ReactNode, count?: number) => (
    <Section title={t('review.title')} count={count === undefined ? undefined : t('review.questionCount', { count })}>
      <div className={styles.card}>{content}</div>
    </Section>
  );
  // An evaluation that nobody has asked for yet looks the same as one on its way.
  if (evaluation === undefined || evaluation === 'loading') {
    return section(
      <div className={styles.map} role="status" aria-busy aria-label={t('review.loading')}>
        {Array.from({ length: 20 }, (_, at) => (
          <span key={at} className={`skeleton ${styles.tile ?? ''}`} />
        ))}
      </div>,
    );
  }
  if (!evaluation.ok) {
    return section(<FailedState failure={evaluation} what={t('review.loadFailed')} onRetry={onRetry} />);
  }

  const { rows } = evaluation.data;
  const { counts } = totalsOf(rows);
  const mistakes = rows.filter(isMistake);
  // Undefined when there are no mistakes, which also hides the button that leads to them.
  const [firstMistake] = mistakes;
  return section(
    <>
      <ul className={styles.counts}>
        {(['full', 'partial', 'none'] as const).map((result) => (
          <li key={result} data-tint={resultLooks[result].tint}>
            <Icon name={resultLooks[result].icon} />
            <strong>{counts[result]}</strong> {t(resultLooks[result].label)}
          </li>
        ))}
      </ul>
      {rows.length > 0 && (
        <ul className={styles.map}>
          {rows.map((row) => {
            const { position, title, questionId } = row;
            const { label, tint } = resultLooks[resultOf(row)];
            const points = pointsOf(row.reachedPoints, row.maxPoints, t);
            return (
              <li key={questionId}>
                <button
                  type="button"
                  className={styles.tile}
                  data-tint={tint}
                  title={`${position}. ${title} · ${points}`}
                  aria-label={t('review.questionLabel', { position, title, points, result: t(label) })}
                  onClick={() => onOpen(questionId, 'all')}
                >
                  {position}
                </button>
              </li>
            );
          })}
        </ul>
      )}
      <div className={styles.foot}>
        <ActionButton
          type="button"
          disabled={rows.length === 0}
          onClick={() => onOpen(rows[0]?.questionId ?? null, 'all')}
        >
          {t('review.showAnswers')}
        </ActionButton>
        {firstMistake && (
          <ActionButton type="button" onClick={() => onOpen(firstMistake.questionId, 'mistakes')}>
            {t('review.showMistakes')}
            <CountBadge variant="button">{mistakes.length}</CountBadge>
          </ActionButton>
        )}
        <p className={styles.note}>{noteOn(evaluation.data, details, t)}</p>
      </div>
    </>,
    rows.length,
  );
}

/** What there is to see of the answers. */
function noteOn({ rows }: ExamEvaluation, { solutions }: AttemptDetails, t: Translate): string {
  // Only questions that have a solution count here. With 10 rows, 8 of them with a solution and 3
  // of those held, the note says 3 of 8.
  const answered = rows.filter(({ hasSolution }) => hasSolution);
  // A solution that is still loading or has failed is not held and does not count as kept.
  const kept = answered.filter(({ questionId }) => isHeld(solutions[questionId])).length;
  if (rows.length === 0) return t('review.noQuestions');
  // Has to come before the comparison below: with no solutions at all, 0 kept equals 0 answered
  // and the note would claim that all are saved.
  if (answered.length === 0) return t('review.pointsOnly');
  if (kept === answered.length) return t('review.allSaved');
  return kept > 0 ? t('review.someSaved', { kept, count: answered.length }) : t('review.savedOnOpen');
}
