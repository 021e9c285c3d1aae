/*
 * Lays out the open week: heading, a column of other weeks when there are several and the window
 * isn't narrow, and the form with its action bar. The components take hardly any props; each reads
 * the shared book state through useBook or useWeek, so a change reaches them without passing
 * through here. The form area shows a failure first, then the read week, and a skeleton until one
 * of the two is there. Handing in moves the keyboard focus to the page heading.
 */
import { useEffect, useRef, type Ref } from 'react';
import { FailedState } from '../../kit/FailedState';
import { Icon } from '../../kit/Icon';
import { SaidOnce } from '../../kit/SaidOnce';
import { useTexts } from '../../kit/texts/texts';
import { useNarrow } from '../../kit/page/useNarrow';
import { weekLabel } from '../reportTexts';
import { edited, entriesIn, isInDoubt, openEntry, shownDay, weekFailure } from '../state/bookState';
import { useBook, useReportBook, useWeek } from '../state/useBook';
import { ActionBar } from './ActionBar';
import { DayBar } from './DayBar';
import { DayCard } from './DayCard';
import { EditorSkeleton } from './EditorSkeleton';
import { GeneralFields } from './GeneralFields';
import { ProposalsNote } from './Proposals';
import { Remarks } from './Remarks';
import styles from './ReportEditor.module.css';
import { ReportFill } from './ReportFill';
import { ReportHead } from './ReportHead';
import { ReportWeeks } from './ReportWeeks';
import { StatusTrio } from './StatusTrio';

interface ReportEditorProps {
  readonly active: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
}

/** One week of the report book as a form. */
export function ReportEditor({ active, headingRef }: ReportEditorProps) {
  const t = useTexts();
  const book = useReportBook();
  const narrow = useNarrow();
  const hasOthers = useBook((state) => entriesIn(state).length > 1);
  // Used as the key of the form area: another week's id makes React build the form anew, so local
  // state of one week's fields can't carry over to the next.
  const requestId = useBook(({ week }) => week?.requestId);
  // Gates the form, the action bar and the spoken "opened" sentence. While it is false, the
  // sentence is null and the skeleton stands in, unless there is a failure.
  const isRead = useBook(({ week }) => edited(week) !== null);
  const failure = useBook(({ week }) => weekFailure(week));
  const entry = useBook(openEntry);
  const columns = useRef<HTMLDivElement>(null);
  const isHandedIn = useBook(({ week }) => week?.submission.phase === 'submitted');
  // Runs on mount and whenever isHandedIn changes. Browsers fall back to body when the focused
  // element goes away, so any other active element means the user has focus somewhere and it is
  // left alone.
  useEffect(() => {
    // The button that handed it in cannot keep the focus.
    if (!isHandedIn || document.activeElement !== document.body) return;
    // Searches upwards for main because the heading lies outside the columns element.
    // preventScroll keeps the page where the user was reading.
    columns.current?.closest('main')?.querySelector('h1')?.focus({ preventScroll: true });
  }, [isHandedIn]);
  return (
    <>
      <ReportHead headingRef={headingRef} />
      {/* Who chooses another week stays where they chose it. */}
      <SaidOnce sentence={isRead ? t('berichtsheft.opened', { week: weekLabel(entry, t) }) : null} />
      <div ref={columns} className={styles.columns}>
        {hasOthers && !narrow && <ReportWeeks />}
        <div className={styles.week}>
          <div key={requestId} className={styles.form} data-scrolls-area>
            {failure ? (
              <FailedState failure={failure} what={t('berichtsheft.reportFailed')} onRetry={book.reloadWeek} />
            ) : isRead ? (
              <>
                <DayBar active={active} />
                <ReportFill />
                <Days />
                <StatusTrio />
                <GeneralFields />
                <Remarks />
              </>
            ) : (
              <EditorSkeleton />
            )}
          </div>
          {isRead && <ActionBar />}
        </div>
      </div>
    </>
  );
}

function Days() {
  const t = useTexts();
  // Undefined means that no single day is picked, and then each date gets a card. The index is
  // taken before cards are left out, so the third date keeps at = 2 even when it is the only card.
  const shown = useBook(shownDay);
  const inDoubt = useBook(isInDoubt);
  const dates = useWeek(({ saved }) => saved.days, []).map(({ date }) => date);
  return (
    <div className={styles.days} role="group" aria-label={t('berichtsheft.activities')}>
      {inDoubt && (
        <p className={styles.inDoubt}>
          <Icon name="lock" />
          {t('berichtsheft.progress.inDoubt')}
        </p>
      )}
      {dates.map((date, at) => (shown === undefined || shown === date) && <DayCard key={date} date={date} at={at} />)}
      <ProposalsNote />
    </div>
  );
}
