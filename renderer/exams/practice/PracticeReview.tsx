/*
 * Shows one question of a finished run at a time, together with the given answer, the right one
 * and the result in the original exam. The position comes in as a prop and is looked up in the
 * run's order; the question found there then selects its verdict and the review component for its
 * kind. Nothing is scored here: verdicts and totals are read from the score that the owner passes
 * in.
 */
import type { PracticeRecord } from '../../../bridge/practice';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { QuestionPrompt } from '../questionPage/QuestionPrompt';
import { MatchingReview, MultipleChoiceReview, SingleChoiceReview } from './AnswerReviews';
import styles from './Practice.module.css';
import { verdictLooks } from './PracticeNavigator';
import { PracticePage, type PracticePageProps } from './PracticePage';
import { chosenOf, matchesOf, questionOf, tickedOf, type PracticeRun } from './practiceRun';
import type { RunScore } from './practiceScore';

interface PracticeReviewProps extends PracticePageProps {
  readonly practice: PracticeRecord;
  readonly result: RunScore;
  /** Leads back to the results. */
  readonly onBack: () => void;
}

/**
 * Maps the result in the original exam to a text key. The literal types from "as const" let t()
 * check the keys.
 */
const originals = {
  full: 'practice.review.originalFull',
  partial: 'practice.review.originalPartial',
  none: 'practice.review.originalNone',
} as const;

/** The answers of a run that is over, with what is right. */
export function PracticeReview(props: PracticeReviewProps) {
  const { practice, run, result, index, onBack } = props;
  const t = useTexts();
  // The index counts within run.order, not within the record, so a shuffled or shortened run shows
  // its own sequence.
  const question = questionOf(practice, run.order[index]);
  // A question the score has no verdict for is shown as unanswered. The note further down looks at
  // run.answers instead, so its sentence depends on a stored answer and not on this verdict.
  const verdict = result.verdicts[question.id] ?? 'unanswered';
  const { label, icon } = verdictLooks[verdict];
  return (
    <PracticePage
      {...props}
      question={question}
      verdicts={result.verdicts}
      status={
        <span className={styles.verdict} data-verdict={verdict}>
          <Icon name={icon} />
          {t(label)}
        </span>
      }
      actions={
        <>
          <p className={styles.score}>
            {t('practice.results.score', { correct: result.correct, total: result.total })}
          </p>
          <ActionButton type="button" onClick={onBack}>
            {t('practice.review.toResults')}
          </ActionButton>
        </>
      }
    >
      <QuestionPrompt content={question.view.prompt} />
      <Answer run={run} question={question} />
      <div className={styles.note}>
        {run.answers[question.id] === undefined && <p>{t('practice.review.notAnswered')}</p>}
        <p>{t('practice.review.original', { result: t(originals[question.original.result]) })}</p>
      </div>
    </PracticePage>
  );
}

interface AnswerProps {
  readonly run: PracticeRun;
  readonly question: ReturnType<typeof questionOf>;
}

function Answer({ run, question }: AnswerProps) {
  // Each case narrows the question to one kind, which lets the matching review take it without a
  // cast. The reader function must fit the kind too: one key, several keys or assignments.
  switch (question.kind) {
    case 'single-choice':
      return <SingleChoiceReview question={question} chosenKey={chosenOf(run, question.id)} />;
    case 'multiple-choice':
      return <MultipleChoiceReview question={question} tickedKeys={tickedOf(run, question.id)} />;
    case 'matching':
      return <MatchingReview question={question} assignments={matchesOf(run, question.id)} />;
  }
}
