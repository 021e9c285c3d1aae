/*
 * Draws the head of a question: the button that opens the list, the heading with the position,
 * whether the platform counts it as answered, and how the current pick stands. The last two are
 * independent: a first pick not yet sent shows as unanswered and dirty at once. The save status is
 * rendered twice, once for the eye and once for screen readers.
 */
import type { Ref } from 'react';
import type { QuestionState } from '../../../bridge/player';
import type { TextKey } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { Said } from '../../kit/Said';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import styles from './PlayerLayout.module.css';
import type { AnswerStatus } from './playerRules';

/**
 * `clean` has no text by design. The Record type makes a status added to AnswerStatus a compile
 * error until it gets one here.
 */
const statusTexts: Readonly<Record<Exclude<AnswerStatus, 'clean'>, TextKey>> = {
  dirty: 'examPlayer.answer.dirty',
  saving: 'examPlayer.answer.saving',
  saved: 'examPlayer.answer.saved',
  error: 'examPlayer.answer.failed',
};

interface QuestionHeadProps {
  readonly state: QuestionState;
  readonly answerStatus: AnswerStatus;
  readonly locked: boolean;
  /**
   * The heading has `tabIndex={-1}`, so code can focus it through this ref while the Tab key
   * passes it by.
   */
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onOpenDrawer: () => void;
}

/** Which question this is, and how its answer stands. */
export function QuestionHead({ state, answerStatus, locked, headingRef, onOpenDrawer }: QuestionHeadProps) {
  const t = useTexts();
  const { position, total, question } = state;
  const status = answerStatus === 'clean' ? undefined : t(statusTexts[answerStatus]);
  // The visible status is `aria-hidden` because Said carries the same words; otherwise they would
  // be read twice. Said stays mounted when there is no status, as a live region announces changes
  // reliably only if it was there before them.
  return (
    <header className={styles.head}>
      <ActionButton
        type="button"
        className={styles.toggle}
        aria-haspopup="dialog"
        disabled={locked}
        onClick={onOpenDrawer}
      >
        <Icon name="list" />
        {t('examPlayer.questionsShort', { position, total })}
      </ActionButton>
      <h2 ref={headingRef} tabIndex={-1}>
        {t('examPlayer.position', { current: position, total })}
      </h2>
      <span className={styles.answered}>{t(question.answered ? 'examPlayer.answered' : 'examPlayer.unanswered')}</span>
      <span className={styles.status} data-status={answerStatus} aria-hidden>
        {answerStatus === 'saving' && <Spinner />}
        {answerStatus === 'saved' && <Icon name="check" />}
        {answerStatus === 'error' && <Icon name="alert" />}
        {status}
      </span>
      <Said role="status">{status}</Said>
      {question.title && <p className={styles.title}>{question.title}</p>}
    </header>
  );
}
