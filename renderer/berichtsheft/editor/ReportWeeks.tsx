/*
 * Lists the weeks in a navigation column next to the form and lets the user switch between them. A
 * click goes through the book's leave step before the other report opens, and the new open id then
 * comes back from the state to mark the button and scroll it into view.
 */
import { useEffect, useRef } from 'react';
import type { BerichtsheftEntry } from '../../../bridge/berichtsheft';
import { useTexts } from '../../kit/texts/texts';
import { StatusBadge } from '../list/StatusBadge';
import { dueText, isEditable, isOverdue, periodText, weekLabel } from '../reportTexts';
import { entriesIn } from '../state/bookState';
import { useBook, useReportBook } from '../state/useBook';
import styles from './ReportWeeks.module.css';

/** All weeks beside the open one, the latest first. */
export function ReportWeeks() {
  const t = useTexts();
  const book = useReportBook();
  const entries = useBook(entriesIn);
  const openId = useBook(({ week }) => week?.requestId);
  const isBusy = useBook(({ busy }) => busy !== null);
  const column = useRef<HTMLElement>(null);

  // Scrolls only if the open week sticks out of the column. With a column from 100 to 700, a
  // button from 680 to 730 is centred because 730 > 700, while one from 300 to 350 stays put.
  useEffect(() => {
    const open = column.current?.querySelector<HTMLElement>('[aria-current]');
    if (!open || !column.current) return;
    const [around, own] = [column.current.getBoundingClientRect(), open.getBoundingClientRect()];
    if (own.top < around.top || own.bottom > around.bottom) open.scrollIntoView({ block: 'center' });
  }, [openId]);

  // Opening is handed to leave as a callback rather than called directly, so the book decides when
  // it runs. A click on the week that is already open does nothing.
  const choose = (entry: BerichtsheftEntry) => {
    if (entry.requestId !== openId) book.leave(() => book.openReport(entry));
  };
  // toReversed copies, so the array from the state keeps its order. aria-current must be undefined
  // rather than false for the other weeks: React would write it out as "false", and the effect's
  // [aria-current] selector would match the first button. Weeks that can't be edited are plain
  // blocks, keyed with their position as well because their requestId may be missing.
  return (
    <nav ref={column} className={styles.weeks} aria-label={t('berichtsheft.weeksNav')}>
      {entries.toReversed().map((entry, at) =>
        isEditable(entry) ? (
          <button
            key={entry.requestId}
            type="button"
            className={styles.week}
            aria-current={entry.requestId === openId || undefined}
            disabled={isBusy}
            onClick={() => choose(entry)}
          >
            <Week entry={entry} />
          </button>
        ) : (
          <div key={`${entry.requestId ?? ''}${at}`} className={styles.week}>
            <Week entry={entry} />
          </div>
        ),
      )}
    </nav>
  );
}

function Week({ entry }: { readonly entry: BerichtsheftEntry }) {
  const t = useTexts();
  const today = useBook((state) => state.today);
  const { calendarWeek, dueDate } = entry;
  // The test for undefined also tells the compiler that dueText gets a real date. An overdue week
  // shows that date in place of its period.
  const overdue = dueDate !== undefined && isOverdue(entry, today);
  return (
    <>
      <span className={styles.name}>{weekLabel(entry, t)}</span>
      <StatusBadge entry={entry} />
      {overdue ? (
        <span className={styles.overdue}>{t('berichtsheft.overdueSince', { date: dueText(dueDate) })}</span>
      ) : (
        calendarWeek !== undefined && <span className={styles.period}>{periodText(entry)}</span>
      )}
    </>
  );
}
