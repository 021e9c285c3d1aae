/*
 * Renders the report book page and ties one ReportBook instance to React. The view creates the
 * book, hands it the session generation, schedule and callback after each render, and shares it
 * through BookContext. The components below read slices of its state with useBook and call its
 * methods, so data comes down from the book and control goes back to it. CurrentDay and
 * UnsavedReport draw nothing and only connect window events, the clock and the unsaved-work hook
 * to the book.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { BerichtsheftReport } from '../../bridge/berichtsheft';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useMinuteClock } from '../kit/page/useMinuteClock';
import { useBackNavigation } from '../kit/page/useBackNavigation';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useSessionGeneration } from '../kit/session/useSessionGeneration';
import { useToast } from '../kit/useToast';
import { useWindowKeys } from '../kit/page/useWindowKeys';
import { useWindowTitle } from '../kit/page/useWindowTitle';
import { useUnsavedWork } from '../unsaved/useUnsavedWork';
import type { OpenRequests } from '../workspace/openRequests';
import { useProfile } from '../workspace/useProfile';
import styles from './BerichtsheftView.module.css';
import { LeaveDialog } from './editor/LeaveDialog';
import { ReportEditor } from './editor/ReportEditor';
import { ReportList } from './list/ReportList';
import { ReportTopBar } from './ReportTopBar';
import { weekLabel } from './reportTexts';
import { openEntry, unsavedStatus, weekFailure } from './state/bookState';
import { ReportBook } from './state/ReportBook';
import { BookContext, useBook, useReportBook } from './state/useBook';

interface BerichtsheftViewProps {
  readonly active: boolean;
  readonly openRequest: OpenRequests['berichtsheft'];
  /** Sees the days of every week that was read or saved. */
  readonly onReadDays: (days: BerichtsheftReport['days']) => void;
}

/** The trainee's report book: its weeks, or the one that is open. */
export function BerichtsheftView({ active, openRequest, onReadDays }: BerichtsheftViewProps) {
  const toasts = useToast();
  const generation = useSessionGeneration();
  const { schedule } = useProfile();
  // The initializer runs once per mount, so the book and its state survive re-renders.
  const [book] = useState(() => new ReportBook(toasts));
  // Has no dependency list, so it runs after every render. As a layout effect it precedes the
  // passive effects, so on mount the book has these values before loadList or followDay is called.
  useLayoutEffect(() => book.follow({ generation, schedule, onReadDays }));
  useEffect(() => void book.loadList(), [book]);
  useEffect(() => book.setActive(active), [book, active]);
  useEffect(() => book.openFromElsewhere(openRequest), [book, openRequest]);
  return (
    <BookContext value={book}>
      <ReportPage active={active} />
      <CurrentDay />
      <UnsavedReport />
    </BookContext>
  );
}

function ReportPage({ active }: { readonly active: boolean }) {
  const t = useTexts();
  const book = useReportBook();
  const isOpen = useBook(({ week }) => week !== null);
  const isBusy = useBook(({ busy }) => busy !== null);
  const entry = useBook(openEntry);
  const focus = useBook((state) => state.focus);
  const listAwaits = useBook(({ listing }) => awaitsSignIn(listing));
  const weekAwaits = useBook(({ week }) => awaitsSignIn(weekFailure(week)));
  const heading = useRef<HTMLHeadingElement>(null);

  useRetryAfterSignIn(listAwaits, () => void book.loadList());
  useRetryAfterSignIn(weekAwaits, book.reloadWeek);
  useWindowTitle(active, [...(isOpen ? [weekLabel(entry, t)] : []), t('nav.berichtsheft')]);
  // Yields false when the list is showing or the book is busy, so no closing starts during a
  // running operation. Otherwise closeReport is handed to leave instead of being called directly.
  useBackNavigation(active, () => {
    if (!isOpen || isBusy) return false;
    book.leave(book.closeReport);
    return true;
  });
  // A focus request made while the view is inactive stays pending, and runs once active turns
  // true. Calling focused afterwards reports the request as done.
  useEffect(() => {
    if (!active || focus !== 'heading') return;
    heading.current?.focus({ preventScroll: true });
    book.focused();
  }, [book, active, focus]);

  // React would write a false data attribute as the text "false", so undefined is used to omit it.
  return (
    <main className={`report-page ${styles.page ?? ''}`} data-open={isOpen || undefined}>
      <ReportTopBar />
      {isOpen ? (
        <ReportEditor active={active} headingRef={heading} />
      ) : (
        <ReportList active={active} headingRef={heading} />
      )}
      <LeaveDialog />
    </main>
  );
}

/** Tells the report book of a new day, also when the window was covered or the computer asleep as it began. */
function CurrentDay() {
  const book = useReportBook();
  const now = useMinuteClock();
  // The clock value is a dependency only to repeat the call, so followDay must tolerate many calls
  // on the same day.
  useEffect(() => book.followDay(), [book, now]);
  useRetryAfterSignIn(true, book.followDay);
  useEffect(() => {
    // The method is passed bare, so it must work without a receiver and keep one identity, or the
    // cleanup would not remove it.
    document.addEventListener('visibilitychange', book.followDay);
    window.addEventListener('focus', book.followDay);
    return () => {
      document.removeEventListener('visibilitychange', book.followDay);
      window.removeEventListener('focus', book.followDay);
    };
  }, [book]);
  return null;
}

/** Keeps the open week from being lost, and saves it on Ctrl+S, also while another area is on screen. */
function UnsavedReport() {
  const book = useReportBook();
  const isOpen = useBook(({ week }) => week !== null);
  // The status is read from the book when asked for, not captured at render.
  const changed = useUnsavedWork('berichtsheft', () => unsavedStatus(book.state.get(), book.state.label()), book.save);
  useEffect(() => book.state.subscribe(changed), [book, changed]);
  useWindowKeys(isOpen, (event) => {
    // Lowercasing the key keeps the shortcut working with Caps Lock on, when the key arrives as
    // "S".
    if (!(event.ctrlKey || event.metaKey) || event.altKey || event.shiftKey || event.key.toLowerCase() !== 's') return;
    // Comes before the checks below, so the browser's own save dialog stays shut even when no save
    // starts.
    event.preventDefault();
    // Handing in saves as well, and would not begin beside another save.
    if (!event.repeat && !book.state.get().asking) void book.save();
  });
  return null;
}
