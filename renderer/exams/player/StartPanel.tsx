/*
 * Asks for confirmation before an exam attempt begins and shows the limits it will run under. The
 * facts come from the optional exam info, and a fact without a value gets no list item, except the
 * working time, which then has a text of its own. The panel keeps no state: both buttons report to
 * the caller, and the caller's busy flag locks them while a start is under way.
 */
import { useId, type Ref } from 'react';
import type { ExamRecord } from '../../../bridge/exams';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Icon } from '../../kit/Icon';
import { useTexts } from '../../kit/texts/texts';
import { durationText, nameOf, windowText } from '../model/examTexts';
import { StatePanel } from '../questionPage/StatePanel';
import styles from '../questionPage/StatePanel.module.css';

interface StartPanelProps {
  readonly exam: ExamRecord;
  readonly busy: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly onStart: () => void;
  readonly onCancel: () => void;
}

/** What a start means, before the working time runs. */
export function StartPanel({ exam, busy, headingRef, onStart, onCancel }: StartPanelProps) {
  const t = useTexts();
  // These ids tie the hidden name, the closing time and the attempt limit to the panel's
  // description. An id whose list item is not rendered points at nothing, and browsers skip it, so
  // the list of ids need not be built conditionally.
  const [name, closing, attempts] = [useId(), useId(), useId()];
  // An exam without info leaves all three undefined, and the panel then shows just the text for a
  // missing working time.
  const { durationMinutes, maxAttempts, end } = exam.info ?? {};
  const duration = durationText(durationMinutes, t);
  // Without a working time, the end of the window is all that limits it.
  const window = duration === undefined && end !== undefined ? windowText(exam, t) : undefined;
  return (
    <StatePanel
      tint="indigo"
      icon="exam"
      title={t('examPlayer.start.title')}
      describedBy={`${name} ${closing} ${attempts}`}
      headingRef={headingRef}
      actions={
        <>
          <ActionButton type="button" className="btn-primary" aria-describedby={name} disabled={busy} onClick={onStart}>
            <BusyIcon busy={busy} icon="flag" />
            {t('examPlayer.start.confirm')}
          </ActionButton>
          <ActionButton type="button" disabled={busy} onClick={onCancel}>
            {t('common.cancel')}
          </ActionButton>
        </>
      }
    >
      {/* The page's title is not heard with the question. */}
      <span id={name} hidden>
        {nameOf(exam)}
      </span>
      <ul className={styles.facts}>
        <li>
          <Icon name="clock" />
          {duration === undefined ? t('examPlayer.start.noDuration') : t('examPlayer.start.duration', { duration })}
        </li>
        {window !== undefined && (
          <li id={closing}>
            <Icon name="calendar" />
            {t('exams.windowNamed', { window })}
          </li>
        )}
        {maxAttempts !== undefined && (
          <li id={attempts}>
            <Icon name="history" />
            {t('examPlayer.start.attempts', { count: maxAttempts })}
          </li>
        )}
      </ul>
      <p>{t('examPlayer.start.clock')}</p>
      <p>{t('examPlayer.start.saving')}</p>
    </StatePanel>
  );
}
