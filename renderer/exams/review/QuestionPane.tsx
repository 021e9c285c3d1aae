import { useEffect, useRef } from 'react';
import { resultOf, type EvaluationRow, type QuestionSolution } from '../../../bridge/review';
import { ActionButton } from '../../kit/ActionButton';
import { appScrollTop, appScrollViewportTop, scrollAppTo } from '../../kit/page/appScroller';
import { FailedState } from '../../kit/FailedState';
import { goOnAtHeading } from '../../kit/page/focusHeading';
import { Icon } from '../../kit/Icon';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { SolutionBody } from './answers/SolutionBody';
import type { Loading } from './AttemptDetails';
import { pointsOf, resultLooks } from './evaluation';
import styles from './QuestionPane.module.css';

interface QuestionPaneProps {
  readonly row: EvaluationRow | undefined;
  /** How many questions there are, and how many of them the list shows. */
  readonly total: number;
  readonly shown: number;
  /** The question's place among those that are shown; -1 when it is not. */
  readonly at: number;
  readonly solution: Loading<QuestionSolution> | undefined;
  readonly previous: EvaluationRow | undefined;
  readonly next: EvaluationRow | undefined;
  readonly onSelect: (questionId: string | null) => void;
  readonly onRetry: (questionId: string) => void;
  readonly onOpenInEcampus: () => void;
}

/** The height of the head that stays above the pane. */
const headHeight = 88;

/** The chosen question with the answer that was given. */
export function QuestionPane({ row, total, shown, at, solution, previous, next, ...actions }: QuestionPaneProps) {
  const { onSelect, onRetry, onOpenInEcampus } = actions;
  const t = useTexts();
  const pane = useRef<HTMLElement>(null);
  const heading = useRef<HTMLHeadingElement>(null);
  const chosen = row?.questionId;
  useEffect(() => {
    if (chosen === undefined || !pane.current) return;
    const top = pane.current.getBoundingClientRect().top - appScrollViewportTop();
    if (top < headHeight) scrollAppTo({ top: appScrollTop() + top - headHeight });
  }, [chosen]);

  if (!row) {
    return (
      <section className={styles.pane}>
        <StateMessage icon="list" text={t('review.pickQuestion')} />
      </section>
    );
  }
  const retry = () =>
    goOnAtHeading(
      () => onRetry(row.questionId),
      () => heading.current?.focus({ preventScroll: true }),
    );
  const { label, tint, icon } = resultLooks[resultOf(row)];
  const loaded = solution !== undefined && solution !== 'loading' ? solution : undefined;
  const type = loaded?.ok ? ` · ${t(`review.type.${loaded.data.type}`)}` : '';
  return (
    <section ref={pane} className={styles.pane} aria-label={t('review.questionOf', { position: row.position, total })}>
      <div className={styles.content}>
        <ActionButton type="button" className={`ghost ${styles.back ?? ''}`} onClick={() => onSelect(null)}>
          <Icon name="back" />
          {t('review.allQuestions')}
        </ActionButton>
        <header className={styles.head}>
          <div>
            <p className={styles.place}>{t('review.questionOf', { position: row.position, total }) + type}</p>
            {/* It goes with its question: the arrow keys then lead on to the next one's row. */}
            <h2 key={row.questionId} ref={heading} tabIndex={-1}>
              {row.title}
            </h2>
          </div>
          <p className={styles.points} data-tint={tint} title={t(label)}>
            <Icon name={icon} />
            {pointsOf(row.reachedPoints, row.maxPoints, t)}
          </p>
        </header>
        {!row.hasSolution ? (
          <p className={styles.note}>{t('review.pointsOnly')}</p>
        ) : !loaded ? (
          <AnswerPlaceholder />
        ) : loaded.ok ? (
          <SolutionBody key={row.questionId} solution={loaded.data} onOpenInEcampus={onOpenInEcampus} />
        ) : (
          <FailedState failure={loaded} what={t('review.answerFailed')} onRetry={retry} />
        )}
      </div>
      <footer className={styles.foot}>
        <ActionButton type="button" disabled={!previous} onClick={() => previous && onSelect(previous.questionId)}>
          {t('review.previous')}
        </ActionButton>
        <span className={styles.steps}>
          {`${at < 0 ? '–' : at + 1} / ${shown}`}
          <kbd>↑</kbd>
          <kbd>↓</kbd>
        </span>
        <ActionButton
          type="button"
          className="btn-primary"
          disabled={!next}
          onClick={() => next && onSelect(next.questionId)}
        >
          {t('review.next')}
        </ActionButton>
      </footer>
    </section>
  );
}

function AnswerPlaceholder() {
  const t = useTexts();
  return (
    <div className={styles.loading} role="status" aria-busy aria-label={t('review.answerLoading')}>
      <span className="skeleton" style={{ inlineSize: '82%' }} />
      <span className="skeleton" style={{ inlineSize: '58%' }} />
      <div className={styles.options}>
        {Array.from({ length: 4 }, (_, at) => (
          <div key={at}>
            <span className="skeleton" />
          </div>
        ))}
      </div>
    </div>
  );
}
