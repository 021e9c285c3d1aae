/*
 * Tells the user how the last save or submission went. The plain notice comes from the week's
 * state and takes its icon from its tone. A submission in the phase "unconfirmed" adds a block
 * with two ways on: ask for the status again, or hand in again through SubmitDialog.
 */
import { useId, useState } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Icon } from '../../kit/Icon';
import type { IconName } from '../../kit/icons';
import { useTexts } from '../../kit/texts/texts';
import type { Notice } from '../state/bookState';
import { useBook, useReportBook } from '../state/useBook';
import styles from './ReportNotice.module.css';
import { SubmitDialog } from './SubmitDialog';

/**
 * Typed as a full record over the tones, so a new tone without an icon fails to compile.
 */
const icons: Readonly<Record<Notice['tone'], IconName>> = {
  progress: 'save',
  success: 'checkCircle',
  error: 'alert',
  warn: 'alert',
};

/** What became of the last save or submission. */
export function ReportNotice() {
  const notice = useBook(({ week }) => week?.notice ?? null);
  // While this holds, a notice with the tone "warn" is held back, so that the same doubt isn't
  // told twice. Notices in other tones, such as the progress of a save, still show above the
  // block.
  const isUnconfirmed = useBook(({ week }) => week?.submission.phase === 'unconfirmed');
  return (
    <>
      {/* An unconfirmed submission has more to say, below. */}
      {notice && !(isUnconfirmed && notice.tone === 'warn') && (
        <p className={styles.notice} data-tone={notice.tone}>
          <BusyIcon busy={notice.tone === 'progress'} icon={icons[notice.tone]} />
          <span>
            <strong>{notice.text}</strong> {notice.detail}
          </span>
        </p>
      )}
      {isUnconfirmed && <Unconfirmed />}
    </>
  );
}

/** The submission may have arrived: looking comes before handing in again. */
function Unconfirmed() {
  const t = useTexts();
  const book = useReportBook();
  const heading = useId();
  // Opens the dialog only; nothing is handed in until the user confirms there.
  const [asking, setAsking] = useState(false);
  const submission = useBook(({ week }) => week?.submission);
  // The two flags exist only in the "unconfirmed" phase, so the phase is tested again to satisfy
  // the types. In any other phase both count as false.
  const { checking, checked } = submission?.phase === 'unconfirmed' ? submission : { checking: false, checked: false };
  // A running check disables both buttons, so handing in again can't be started from here during
  // it. The status paragraph stays mounted while empty, since screen readers announce changes in a
  // live region more reliably than a region that has just appeared.
  return (
    <section className={styles.notice} data-tone="warn" aria-labelledby={heading}>
      <Icon name="alert" />
      <div className={styles.unconfirmed}>
        <p>
          <strong id={heading}>{t('berichtsheft.progress.unconfirmed')}</strong> {t('berichtsheft.submitUnconfirmed')}
        </p>
        <div className={styles.actions}>
          <ActionButton
            type="button"
            className="btn-primary btn-sm"
            disabled={checking}
            onClick={() => void book.verifySubmission()}
          >
            <BusyIcon busy={checking} icon="refresh" />
            {t('berichtsheft.progress.verifyStatus')}
          </ActionButton>
          <ActionButton type="button" className="btn-sm" disabled={checking} onClick={() => setAsking(true)}>
            {t('berichtsheft.progress.resubmit')}
          </ActionButton>
        </div>
        <p role="status">{checked && !checking && t('errors.reason.unconfirmed')}</p>
      </div>
      <SubmitDialog open={asking} again onClose={() => setAsking(false)} />
    </section>
  );
}
