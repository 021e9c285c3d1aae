/*
 * Shows how the pick on screen stands with the platform, as text with an icon or spinner, and
 * hands the same words to SaidOnce for announcing.
 */
import type { TextKey } from '../../../texts';
import { Icon } from '../../kit/Icon';
import { SaidOnce } from '../../kit/SaidOnce';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import styles from './PlayerLayout.module.css';
import type { AnswerStatus } from './playerRules';

/**
 * Leaves out `clean`, for which nothing is shown or said.
 */
const texts: Readonly<Record<Exclude<AnswerStatus, 'clean'>, TextKey>> = {
  dirty: 'examPlayer.answer.dirty',
  saving: 'examPlayer.answer.saving',
  saved: 'examPlayer.answer.saved',
  error: 'examPlayer.answer.failed',
};

/** Whether the platform has the answer on screen. */
export function SavedState({ status }: { readonly status: AnswerStatus }) {
  const t = useTexts();
  // Testing for `clean` first also narrows the type, so the lookup cannot miss.
  const text = status === 'clean' ? undefined : t(texts[status]);
  return (
    <>
      <span className={styles.status} data-status={status}>
        {status === 'saving' && <Spinner />}
        {status === 'saved' && <Icon name="check" />}
        {status === 'error' && <Icon name="alert" />}
        {text}
      </span>
      <SaidOnce sentence={text ?? null} />
    </>
  );
}
