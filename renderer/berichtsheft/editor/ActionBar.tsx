import { useId, useRef, useState } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Icon } from '../../kit/Icon';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { dayNames } from '../reportTexts';
import { hoursGaps, lacksZeroHours, withZeroHours } from '../rules/hours';
import { factsOf, hasSaveFailed, isLocked, ownChangesIn, saveStatusModel } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import styles from './ActionBar.module.css';
import { ReportNotice } from './ReportNotice';
import { SaidAtFirst } from './SaidAtFirst';
import { SubmitDialog } from './SubmitDialog';
import { useSaveText } from './useSaveText';

/** Saves the week or hands it in; what stands in the way of that stands above. */
export function ActionBar() {
  const t = useTexts();
  const book = useReportBook();
  const [asking, setAsking] = useState(false);
  const state = useBook(saveStatusModel);
  const text = useSaveText();
  const hasChanges = useWeek((content) => factsOf(content).unsaved > 0, false);
  const phase = useBook(({ week }) => week?.submission.phase ?? 'idle');
  const offersSubmit = useWeek(({ report }) => report.canSubmit, false);
  const canSubmit = offersSubmit && phase !== 'submitted' && phase !== 'unconfirmed';
  const save = useRef<HTMLButtonElement>(null);
  const isBusy = state === 'saving' || state === 'submitting';
  const locked = useBook(isLocked);
  return (
    <div
      data-lifts-toasts
      className={`action-bar ${styles.bar ?? ''}`}
      role="region"
      aria-label={t('berichtsheft.actions')}
    >
      <ReportNotice />
      <HoursNote onFilled={() => save.current?.focus()} />
      <div className={styles.row}>
        {/* What a save or a submission comes to, the toasts tell. */}
        <p className={styles.state} role="status" aria-live={state === 'unsaved' ? undefined : 'off'}>
          {isBusy ? (
            <Spinner />
          ) : state === 'unsaved' ? (
            <span className={styles.dot} />
          ) : (
            <Icon name={state === 'auto-pending' ? 'sparkles' : 'check'} />
          )}
          {text}
        </p>
        {state === 'unsaved' && (
          <ActionButton type="button" className="ghost" onClick={book.discard}>
            {t('common.discard')}
          </ActionButton>
        )}
        <ActionButton
          type="button"
          className={hasChanges ? 'btn-primary' : ''}
          ref={save}
          disabled={isBusy || locked || !hasChanges}
          onClick={() => void book.save()}
        >
          <BusyIcon busy={state === 'saving'} icon="save" />
          {t('berichtsheft.saveDraft')}
        </ActionButton>
        <ActionButton
          type="button"
          className={hasChanges || !canSubmit ? '' : 'btn-primary'}
          disabled={isBusy || !canSubmit}
          title={canSubmit ? undefined : t('berichtsheft.cannotSubmit')}
          onClick={() => setAsking(true)}
        >
          <BusyIcon busy={state === 'submitting'} icon="send" />
          {t('berichtsheft.submit')}
        </ActionButton>
      </div>
      <SubmitDialog open={asking} onClose={() => setAsking(false)} />
    </div>
  );
}

/** The platform wants a number for every day. */
function HoursNote({ onFilled }: { readonly onFilled: () => void }) {
  const t = useTexts();
  const book = useReportBook();
  const id = useId();
  const locked = useBook(isLocked);
  // Also what Tovilo filled in may have failed for want of an hour.
  const hasFailed = useBook(hasSaveFailed);
  const isWanted = useBook((state) => state.busy === null && ownChangesIn(state) > 0) || hasFailed;
  const days = useWeek(({ draft }) => draft.days, []);
  const { empty, invalid } = hoursGaps(days);
  const gaps = [
    ...(empty.length > 0 ? [t('berichtsheft.hoursMissing', { days: dayNames(empty) })] : []),
    ...(invalid.length > 0 ? [t('berichtsheft.hoursInvalid', { days: dayNames(invalid) })] : []),
  ];
  const sentence = gaps.length > 0 ? [...gaps, t('berichtsheft.hoursRule')].join(' ') : null;
  return (
    <>
      <SaidAtFirst sentence={hasFailed ? sentence : null} />
      {isWanted && !locked && sentence !== null && (
        <p className={styles.note} title={t('berichtsheft.hoursRuleHint')}>
          <Icon name="alert" />
          <span id={id}>{sentence}</span>
          {days.some(lacksZeroHours) && (
            <ActionButton
              type="button"
              className="btn-sm"
              aria-describedby={id}
              onClick={() => {
                book.write({ days: withZeroHours(days) });
                // This button goes with its press.
                requestAnimationFrame(onFilled);
              }}
            >
              {t('berichtsheft.hoursZero')}
            </ActionButton>
          )}
        </p>
      )}
    </>
  );
}
