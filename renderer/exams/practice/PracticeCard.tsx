/*
 * Shows what is known about practising an exam and leads either straight into the practice or
 * through a dialog that prepares it first. What it shows comes from usePracticeInfo; the card
 * itself only remembers whether the dialog was asked for. A ready practice opens at once, while in
 * the other case the button opens the dialog and refreshes the information behind it. The card
 * disappears if there is nothing to offer.
 */
import { useEffect, useRef, useState, type ReactNode } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import type { PracticeInfo } from '../../../bridge/practice';
import { ActionButton } from '../../kit/ActionButton';
import { Icon } from '../../kit/Icon';
import { focusHeading } from '../../kit/page/focusHeading';
import { Section } from '../../kit/Section';
import { Spinner } from '../../kit/Spinner';
import { useTexts } from '../../kit/texts/texts';
import { durationText } from '../model/examTexts';
import type { AttemptDetails } from '../review/AttemptDetails';
import styles from './PracticeCard.module.css';
import { PreparationDialog } from './PreparationDialog';
import { usePracticeInfo } from './usePracticeInfo';

interface PracticeCardProps {
  readonly exam: ExamRecord;
  readonly evaluation: AttemptDetails['evaluation'];
  readonly onOpen: () => void;
}

/** Offers a finished exam to be practised, once its questions are on this computer. */
export function PracticeCard({ exam, evaluation, onOpen }: PracticeCardProps) {
  const t = useTexts();
  const practice = usePracticeInfo({ refId: exam.refId, evaluation, onOpen });
  const { info, refresh, progress, running, open, prepare, stop } = practice;
  const [asking, setAsking] = useState(false);
  // The dialog stays open through both phases, first while it asks and then while the preparation
  // runs.
  const isAsked = asking || running;
  // Where there turns out to be nothing to practise, the button is gone to which the dialog would give the focus back.
  const nothing = useRef<HTMLParagraphElement>(null);
  // Holds the value from the effect's previous run, so that closing the dialog can be told from
  // its never having been open.
  const wasAsked = useRef(false);
  useEffect(() => {
    // Focus counts as lost only if the dialog has just closed and the document's body is left with
    // it. If it went back to the button or to another element, it stays there.
    const isLost = wasAsked.current && !isAsked && document.activeElement === document.body;
    wasAsked.current = isAsked;
    if (!isLost) return;
    // The paragraph is in the page only in the state 'none'. In other cases the ref is null and
    // the page's heading takes the focus.
    if (nothing.current) nothing.current.focus();
    else focusHeading();
  }, [isAsked]);
  const state = info?.ok ? info.data : undefined;
  const hasFailed = evaluation !== undefined && evaluation !== 'loading' && !evaluation.ok;
  // Information that has arrived decides alone: the card is hidden if it failed or says
  // 'unavailable'. Before that, only a failed evaluation hides it, and otherwise the spinner
  // shows. The return has to stay below the hooks, which must run on every render.
  if (info ? !state || state.kind === 'unavailable' : hasFailed) return null;
  const ask = () => {
    setAsking(true);
    refresh();
  };
  return (
    <Section title={t('practice.section')}>
      <div className={styles.card}>
        {!state ? (
          <p className={styles.waiting} role="status" aria-busy>
            <Spinner />
            {t('practice.card.loading')}
          </p>
        ) : state.kind === 'none' ? (
          <>
            <p ref={nothing} tabIndex={-1}>
              {t('practice.card.none')}
            </p>
            <p className={styles.note}>{t('practice.card.noneDetail')}</p>
          </>
        ) : (
          <>
            <Offer state={state} />
            <p className={styles.note}>
              <Icon name="lock" />
              {t('practice.card.local')}
            </p>
            <ActionButton
              type="button"
              className="btn-primary"
              disabled={isAsked}
              onClick={state.kind === 'ready' ? open : ask}
            >
              {t('practice.repeat')}
            </ActionButton>
          </>
        )}
      </div>
      <PreparationDialog
        open={isAsked}
        running={running}
        progress={progress}
        missing={state?.kind === 'prepare' ? state.missing : undefined}
        onPrepare={() => {
          // From here on only running keeps the dialog open, so it closes by itself when the
          // preparation ends.
          setAsking(false);
          void prepare();
        }}
        onStop={stop}
        onClose={() => setAsking(false)}
      />
    </Section>
  );
}

/** What there is to practise. */
function Offer({ state }: { readonly state: PracticeInfo }): ReactNode {
  const t = useTexts();
  if (state.kind !== 'ready') return <p>{t('practice.card.prepare')}</p>;
  const { usable, originalDurationSeconds: seconds } = state.summary;
  // Whole minutes, rounded: 5400 seconds give 90, and 100 seconds give 2. Without a known duration
  // the text shows the number of questions alone.
  const duration = seconds === undefined ? undefined : durationText(Math.round(seconds / 60), t);
  return (
    <p>
      <strong>{t('practice.card.questions', { count: usable })}</strong>
      {duration !== undefined && ` · ${t('practice.card.duration', { duration })}`}
    </p>
  );
}
