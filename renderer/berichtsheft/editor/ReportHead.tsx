/*
 * Builds the page header of the open week: its name, period, status, due date and PDF button, with
 * the save state in the actions slot. The facts come from the list entry and can show before the
 * week itself is read; the save line waits for the read week.
 */
import type { Ref } from 'react';
import type { BerichtsheftEntry } from '../../../bridge/berichtsheft';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { PageHeader } from '../../kit/PageHeader';
import { useTexts } from '../../kit/texts/texts';
import { StatusBadge } from '../list/StatusBadge';
import { dueText, periodText, weekLabel } from '../reportTexts';
import { edited, hasSaveFailed, openEntry } from '../state/bookState';
import { useBook, useReportBook } from '../state/useBook';
import styles from './ReportHead.module.css';
import { useSaveText } from './useSaveText';

/** Which week is open, and whether everything in it is saved. */
export function ReportHead({ headingRef }: { readonly headingRef: Ref<HTMLHeadingElement> }) {
  const t = useTexts();
  // May be undefined. Then weekLabel alone makes the title, and badge, due date and PDF button are
  // left out; the period is added only if the entry has a calendar week.
  const entry = useBook(openEntry);
  const isRead = useBook(({ week }) => edited(week) !== null);
  return (
    <PageHeader
      className={styles.head}
      title={t('nav.berichtsheft')}
      headingRef={headingRef}
      actions={isRead && <SaveLine />}
    >
      <div className={styles.facts}>
        <strong>
          {[weekLabel(entry, t), ...(entry?.calendarWeek === undefined ? [] : [periodText(entry)])].join(' · ')}
        </strong>
        {entry && <StatusBadge entry={entry} />}
        {entry?.dueDate !== undefined && (
          <span className={styles.due}>{t('berichtsheft.dueBy', { date: dueText(entry.dueDate) })}</span>
        )}
        {entry?.actions.print && <PdfButton entry={entry} />}
      </div>
    </PageHeader>
  );
}

function SaveLine() {
  const t = useTexts();
  // Called even when the failure text replaces it, because hooks have to run in the same order on
  // each render.
  const text = useSaveText();
  const failed = useBook(hasSaveFailed);
  const entry = useBook(openEntry);
  // Passing undefined instead of false leaves the data-failed attribute off altogether, so a style
  // that only tests for its presence doesn't match a week without a failure.
  return (
    <p className={styles.state} data-failed={failed || undefined}>
      {failed ? t('berichtsheft.saveFailed', { week: weekLabel(entry, t) }) : text}
    </p>
  );
}

function PdfButton({ entry }: { readonly entry: BerichtsheftEntry }) {
  const t = useTexts();
  const book = useReportBook();
  // One value for the whole book. Any running download disables this button, but the spinner shows
  // only if the value is this week's requestId: during a download of another week the button is
  // disabled and keeps its download icon.
  const downloading = useBook((state) => state.downloading);
  return (
    <ActionButton
      type="button"
      className="ghost btn-sm"
      disabled={downloading !== null}
      onClick={() => void book.downloadPdf(entry)}
    >
      <BusyIcon busy={downloading === entry.requestId} icon="download" />
      {t('berichtsheft.downloadPdf')}
    </ActionButton>
  );
}
