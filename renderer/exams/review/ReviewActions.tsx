import type { EvaluationRow } from '../../../bridge/review';
import { ActionButton } from '../../kit/ActionButton';
import { CountBadge } from '../../kit/CountBadge';
import { Icon } from '../../kit/Icon';
import { IconButton } from '../../kit/IconButton';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { isHeld, type AttemptDetails } from './AttemptDetails';
import styles from './ExamReview.module.css';

interface ReviewActionsProps {
  readonly rows: readonly EvaluationRow[];
  readonly details: AttemptDetails;
  readonly onLoadAll: (questionIds: readonly string[]) => void;
  readonly onStopLoadAll: () => void;
  readonly onRefresh: () => void;
}

/** Gets the answers that are missing, or all of it anew. */
export function ReviewActions({ rows, details, onLoadAll, onStopLoadAll, onRefresh }: ReviewActionsProps) {
  const t = useTexts();
  const { loadingAll, solutions } = details;
  const answered = rows.filter(({ hasSolution }) => hasSolution);
  const missing = answered.filter(({ questionId }) => !isHeld(solutions[questionId]));
  return (
    <>
      {loadingAll ? (
        <ActionButton
          type="button"
          title={t('review.stopLoading')}
          // The second press of a double click was meant for the button that began it.
          onClick={({ detail }) => detail < 2 && onStopLoadAll()}
        >
          <Spinner />
          {t('review.loadingAnswers', loadingAll)}
          <CountBadge variant="button">{t('review.stop')}</CountBadge>
        </ActionButton>
      ) : answered.length > 0 && missing.length === 0 ? (
        <span className={styles.saved}>
          <Icon name="check" />
          {t('review.allAnswersSaved')}
        </span>
      ) : (
        missing.length > 0 && (
          <ActionButton
            type="button"
            title={t('review.loadAllHint', { count: missing.length })}
            onClick={() => onLoadAll(missing.map(({ questionId }) => questionId))}
          >
            <Icon name="download" />
            {t('review.loadAll')}
            <CountBadge variant="button">{missing.length}</CountBadge>
          </ActionButton>
        )
      )}
      <IconButton
        icon="refresh"
        label={t('review.reload')}
        title={t('review.reloadHint')}
        disabled={loadingAll !== undefined}
        onClick={onRefresh}
      />
    </>
  );
}
