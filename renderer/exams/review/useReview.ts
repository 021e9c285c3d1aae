/*
 * Shows the evaluation of an exam's attempt and steers the review that opens from it. The attempt
 * comes from the open review or else from the exam on screen; a store holds its details, and their
 * state is turned into keys that start the loading. An effect runs when its key changes: a missing
 * evaluation is loaded, a held one is checked again, and a selected question without a solution is
 * fetched after a pause. Opening a review keeps the exam and attempt of that moment, so a later
 * listing replaces neither while it is open.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import { detailsAttemptOf } from '../../../bridge/review';
import { appScrollTop, scrollAppTo } from '../../kit/page/appScroller';
import { useTexts } from '../../kit/texts/texts';
import { useArrowKeys } from '../../kit/page/useArrowKeys';
import { useRetryAfterSignIn } from '../../kit/session/useRetryAfterSignIn';
import { useToast } from '../../kit/useToast';
import { useWatched } from '../../kit/watched';
import { AttemptDetailsStore, isHeld, keyOf, type ShownAttempt } from './AttemptDetails';
import { visibleRows, type ReviewFilter } from './evaluation';

/** The review on screen, with the exam as it was when it was opened. */
interface OpenReview {
  readonly exam: ExamRecord;
  readonly attempt: ShownAttempt;
  readonly questionId: string | null;
  readonly filter: ReviewFilter;
}

/** Whoever leafs through the questions does not want each of them loaded. */
const settleMs = 300;

/**
 * Without an attempt the result is undefined too, and the hook then reports no evaluation as
 * available. The points come from the exam's result, not from the attempt.
 */
function shownAttemptOf(exam: ExamRecord): ShownAttempt | undefined {
  const attempt = detailsAttemptOf(exam);
  return attempt && { ...attempt, running: exam.info?.player === 'resume', points: exam.result?.points };
}

/** The evaluation of the exam whose details are shown, and the review that it opens. `listedAt` tells the exams' lists apart. */
export function useReview(active: boolean, shown: ExamRecord | undefined, listedAt: number | null) {
  const t = useTexts();
  const toast = useToast();
  // The initializer function runs once, so the store and what it holds outlive each render.
  const [store] = useState(() => new AttemptDetailsStore());
  const [review, setReview] = useState<OpenReview | null>(null);
  useWatched(store.watched);

  // An open review goes first, so loads and retries keep to the attempt that was opened even when
  // `shown` changes.
  const attempt = review?.attempt ?? (shown && shownAttemptOf(shown));
  const details = store.of(attempt);
  const evaluation = details.evaluation;
  // While the evaluation is absent, loading or failed there are no rows, and so no selected
  // question and no solution to fetch.
  const rows = evaluation !== undefined && evaluation !== 'loading' && evaluation.ok ? evaluation.data.rows : [];
  const selected = rows.find(({ questionId }) => questionId === review?.questionId);
  const solution = selected && details.solutions[selected.questionId];

  const load = useEffectEvent(() => {
    if (attempt) void store.loadEvaluation(attempt);
  });
  // The effect depends on this key because `shownAttemptOf` builds a new object at each render. An
  // evaluation in whatever state, 'loading' included, makes it null, so a failure is not loaded
  // again from here.
  const missing = active && attempt && evaluation === undefined ? keyOf(attempt) : null;
  useEffect(() => {
    if (missing !== null) load();
  }, [missing]);

  // What is kept is on screen at once; whether it still holds is looked up behind that, and again after each listing.
  const correct = useEffectEvent(() => {
    if (attempt) void store.takeCorrections(attempt);
  });
  const held = active && attempt && isHeld(evaluation) ? keyOf(attempt) : null;
  useEffect(() => {
    if (held !== null) correct();
  }, [held, listedAt]);

  const retryEvaluation = () => {
    if (attempt) void store.loadEvaluation(attempt, 'retry');
  };
  const loadSolution = (questionId: string) => {
    if (attempt) void store.loadSolution(attempt, questionId);
  };
  const loadLater = useEffectEvent(loadSolution);
  const wanted = active && selected?.hasSolution === true && solution === undefined ? selected.questionId : null;
  useEffect(() => {
    if (wanted === null) return;
    // A change of question clears the timer. Going from question 3 to 4 and 200 ms later to 5
    // drops the wait for 4, and only 5 is loaded, 300 ms after it was reached.
    const timer = setTimeout(() => loadLater(wanted), settleMs);
    return () => clearTimeout(timer);
  }, [wanted]);
  useRetryAfterSignIn(true, () => store.forgetExpired());

  // With no review open the state stays null, so a late selection cannot open one again.
  const change = (next: Partial<Pick<OpenReview, 'questionId' | 'filter'>>) =>
    setReview((open) => open && { ...open, ...next });
  // The step is held within the visible rows: with three of them, index 2 and step 1 give
  // min(max(3, 0), 2) = 2. A selection that the filter hides starts at the first row, and with no
  // rows the answer is false.
  useArrowKeys(active && review !== null, (step) => {
    const visible = visibleRows(rows, review?.filter ?? 'all');
    const at = visible.findIndex(({ questionId }) => questionId === review?.questionId);
    const next = visible[at < 0 ? 0 : Math.min(Math.max(at + step, 0), visible.length - 1)];
    if (next) change({ questionId: next.questionId });
    return next !== undefined;
  });

  // After the review, the exam's details stand where they were left.
  const detailsTop = useRef<number | null>(null);
  const isOpen = review !== null;
  // Runs before the browser paints, so the old scroll position is not seen for a moment. At the
  // first render `detailsTop` is still null and nothing scrolls.
  useLayoutEffect(() => {
    if (isOpen) scrollAppTo({ top: 0 });
    else if (detailsTop.current !== null) scrollAppTo({ top: detailsTop.current });
  }, [isOpen]);
  const open = (questionId: string | null, filter: ReviewFilter) => {
    if (!shown || !attempt) return;
    // Has to be read before the review takes the place of the details, as opening it scrolls to
    // the top.
    detailsTop.current = appScrollTop();
    setReview({ exam: shown, attempt, questionId, filter });
  };
  const close = () => setReview(null);
  /** Closes it for another place than the details. */
  const leave = () => {
    // With no position remembered, the effect leaves the scrolling to the place that comes next.
    detailsTop.current = null;
    setReview(null);
  };

  const filterBy = (filter: ReviewFilter) => {
    const visible = visibleRows(rows, filter);
    // `includes` compares references, so this relies on `visibleRows` handing back the row objects
    // themselves. A question that the filter hides gives way to the first visible one, or to null.
    const stays = selected !== undefined && visible.includes(selected);
    change({ filter, questionId: stays ? selected.questionId : (visible[0]?.questionId ?? null) });
  };
  const loadAll = async (questionIds: readonly string[]) => {
    // Undefined means that there was no attempt or no failure; any other value is shown as the
    // detail of the error.
    const failure = attempt && (await store.loadAll(attempt, questionIds));
    if (failure !== undefined) toast.error(t('review.loadAllFailed'), { detail: failure });
  };

  return {
    /** Whether the exam on screen has an evaluation. */
    available: attempt !== undefined,
    details,
    open,
    close,
    leave,
    retry: retryEvaluation,
    /** What the review shows while it is open. */
    screen: review && {
      exam: review.exam,
      details,
      questionId: review.questionId,
      filter: review.filter,
      onSelect: (questionId: string | null) => change({ questionId }),
      onFilter: filterBy,
      onRetryEvaluation: retryEvaluation,
      onRetrySolution: loadSolution,
      onLoadAll: (questionIds: readonly string[]) => void loadAll(questionIds),
      onStopLoadAll: () => store.stopLoadAll(review.attempt),
      onRefresh: () => void store.loadEvaluation(review.attempt, 'refresh'),
    },
  };
}
