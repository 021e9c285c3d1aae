/*
 * Shows the questions of one attempt as a filtered list beside the selected question. The
 * selection and the filter belong to the caller: a click reports an id through `onSelect`, and the
 * new props decide which row is marked and what the pane shows. Until the evaluation is loaded,
 * only the heading with placeholders or a failure is drawn. The pane's way back and forth follows
 * the filtered list, not all rows.
 */
import { useEffect, useRef } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import type { EvaluationRow } from '../../../bridge/review';
import { classWords } from '../../kit/classWords';
import { FailedState } from '../../kit/FailedState';
import { Icon } from '../../kit/Icon';
import { Segmented } from '../../kit/Segmented';
import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';
import type { AttemptDetails } from './AttemptDetails';
import { isMistake, visibleRows, type ReviewFilter } from './evaluation';
import styles from './ExamReview.module.css';
import { QuestionPane } from './QuestionPane';
import { ReviewActions } from './ReviewActions';
import { ReviewHeading } from './ReviewHeading';
import { ReviewRow } from './ReviewRow';

export interface ExamReviewProps {
  readonly exam: ExamRecord;
  readonly details: AttemptDetails;
  /**
   * Null, or an id that no row has, leaves nothing selected.
   */
  readonly questionId: string | null;
  readonly filter: ReviewFilter;
  readonly onSelect: (questionId: string | null) => void;
  readonly onFilter: (filter: ReviewFilter) => void;
  readonly onRetryEvaluation: () => void;
  readonly onRetrySolution: (questionId: string) => void;
  readonly onLoadAll: (questionIds: readonly string[]) => void;
  readonly onStopLoadAll: () => void;
  readonly onRefresh: () => void;
  readonly onOpenInEcampus: () => void;
}

/** An attempt, question by question: the list at the left, the chosen one beside it. */
export function ExamReview(props: ExamReviewProps) {
  const { exam, details, questionId, filter, onSelect, onFilter, onRetrySolution, onOpenInEcampus } = props;
  const t = useTexts();
  const { evaluation } = details;

  // Past this check the evaluation is known to be loaded, so its rows can be read without further
  // tests.
  if (evaluation === undefined || evaluation === 'loading' || !evaluation.ok) {
    return (
      <div className={styles.review}>
        <ReviewHeading exam={exam} />
        {evaluation === undefined || evaluation === 'loading' ? (
          <div className={styles.columns} role="status" aria-busy aria-label={t('review.loading')}>
            <div className={styles.side}>
              <div className={styles.list}>
                {Array.from({ length: 8 }, (_, at) => (
                  <SkeletonRow key={at} className={styles.placeholder} lines={1} hidden />
                ))}
              </div>
            </div>
          </div>
        ) : (
          <FailedState failure={evaluation} what={t('review.loadFailed')} onRetry={props.onRetryEvaluation} />
        )}
      </div>
    );
  }

  const { rows } = evaluation.data;
  const visible = visibleRows(rows, filter);
  // Looked up among all rows, so a question that the filter leaves out of the list can still stay
  // open in the pane.
  const selected = rows.find((row) => row.questionId === questionId);
  // The place within the filtered list, or -1 if the selected question is not in it; then there is
  // neither a previous nor a next one. With 3 visible rows and the last selected, this is 2: the
  // previous is row 1, and `visible[3]` is undefined, which ends the way forward. The search
  // compares objects, so `visibleRows` must hand on the same row objects and not copies.
  const at = selected ? visible.indexOf(selected) : -1;
  return (
    <div className={styles.review}>
      <ReviewHeading exam={exam} evaluation={evaluation.data}>
        <ReviewActions {...props} rows={rows} />
      </ReviewHeading>
      <div className={classWords(styles.columns, selected && styles.isOpen)}>
        <nav className={styles.side} aria-label={t('review.questionsOfExam')}>
          <div className={styles.list}>
            <Segmented
              label={t('review.filter')}
              value={filter}
              options={[
                { value: 'all', label: `${t('review.allQuestions')} ${rows.length}` },
                { value: 'mistakes', label: `${t('review.mistakes')} ${rows.filter(isMistake).length}` },
              ]}
              onChange={onFilter}
            />
            <Questions key={filter} rows={visible} current={selected} onSelect={onSelect} />
          </div>
        </nav>
        <QuestionPane
          row={selected}
          total={rows.length}
          at={at}
          shown={visible.length}
          solution={selected && details.solutions[selected.questionId]}
          previous={at > 0 ? visible[at - 1] : undefined}
          next={at >= 0 ? visible[at + 1] : undefined}
          onSelect={onSelect}
          onRetry={onRetrySolution}
          onOpenInEcampus={onOpenInEcampus}
        />
      </div>
    </div>
  );
}

interface QuestionsProps {
  readonly rows: readonly EvaluationRow[];
  /**
   * May be a row that is not among `rows`; then no row is marked as current.
   */
  readonly current: EvaluationRow | undefined;
  readonly onSelect: (questionId: string) => void;
}

/**
 * The parent keys this by the filter, so switching the filter mounts it anew and the effect below
 * runs even though the selection is the same.
 */
function Questions({ rows, current, onSelect }: QuestionsProps) {
  const t = useTexts();
  const list = useRef<HTMLUListElement>(null);
  const chosen = current?.questionId;
  // Runs after the rows are drawn, so the query finds the newly marked row. Without a marked row,
  // or with an empty list, nothing happens.
  useEffect(() => {
    const row = list.current?.querySelector<HTMLElement>('[aria-current]');
    row?.scrollIntoView({ block: 'nearest' });
    // Whoever stands in the list, or came here from a button that is gone, goes on with the chosen row.
    const focused = document.activeElement;
    // Focus that rests elsewhere, as on a button in the pane, is left alone. The row has already
    // been scrolled into view, so focusing it must not scroll a second time.
    if (focused === document.body || list.current?.contains(focused)) row?.focus({ preventScroll: true });
  }, [chosen]);

  // Stands after the hooks, which have to run in the same order on each render.
  if (rows.length === 0) {
    return (
      <p className={styles.noMistakes}>
        <Icon name="checkCircle" />
        {t('review.noMistakes')}
      </p>
    );
  }
  return (
    <ul ref={list}>
      {rows.map((row) => (
        <li key={row.questionId}>
          <ReviewRow row={row} current={row === current} onSelect={() => onSelect(row.questionId)} />
        </li>
      ))}
    </ul>
  );
}
