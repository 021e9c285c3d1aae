/*
 * Renders one week as a list row in one of two forms. An editable week is a button that opens the
 * report; any other is static and may offer its PDF instead. The title carries the attributes by
 * which the list finds the current week to scroll to and the row to focus.
 */
import { memo } from 'react';
import type { BerichtsheftEntry } from '../../../bridge/berichtsheft';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { Chip } from '../../kit/Chip';
import { ListRow } from '../../kit/ListRow';
import { RowAction } from '../../kit/RowAction';
import { useTexts } from '../../kit/texts/texts';
import { WeekBadge } from '../../kit/WeekBadge';
import { dueText, isEditable, isOverdue, isThisWeek, periodText, statusTint, weekLabel } from '../reportTexts';
import { useBook, useReportBook } from '../state/useBook';
import styles from './ReportRow.module.css';
import { StatusBadge } from './StatusBadge';

interface ReportRowProps {
  readonly entry: BerichtsheftEntry;
  /**
   * Passed in rather than read here, so it is among the props memo compares: with the same entry
   * object and the same day, a render of the list skips the row.
   */
  readonly today: string;
}

/** One week of the list. */
export const ReportRow = memo(function ReportRow({ entry, today }: ReportRowProps) {
  const t = useTexts();
  const book = useReportBook();
  const { calendarWeek, dueDate, remarks, requestId, actions } = entry;
  // Decides the whole form of the row: its kind, the badge's tint, whether the title can take
  // focus, and the action at the end.
  const editable = isEditable(entry);
  const overdue = isOverdue(entry, today);
  const isCurrent = isThisWeek(entry, today);
  // Only a static row with a requestId gets data-week-id and a tabIndex of -1. That lets the list
  // focus it from code while the Tab key passes it by. The flags turn into undefined instead of
  // false, because the list's [data-this-week] selector tests for presence alone and would match
  // "false" as well.
  return (
    <ListRow
      kind={editable ? 'button' : 'static'}
      className={styles.row}
      onClick={() => book.openReport(entry)}
      leading={<WeekBadge week={calendarWeek ?? ''} tint={editable ? statusTint(entry) : 'slate'} />}
      title={
        <>
          {/* A program leads to a week that can't be opened. */}
          <span
            className={styles.title}
            data-week-id={editable ? undefined : requestId}
            data-this-week={isCurrent || undefined}
            tabIndex={editable || !requestId ? undefined : -1}
          >
            {[weekLabel(entry, t), ...(calendarWeek === undefined ? [] : [periodText(entry)])].join(' · ')}
          </span>
          {isCurrent && <Chip>{t('berichtsheft.thisWeek')}</Chip>}
        </>
      }
      description={remarks}
      truncates
    >
      <span className={styles.state}>
        {dueDate !== undefined && (
          <span className={styles.due} data-overdue={overdue || undefined}>
            {t(overdue ? 'berichtsheft.overdueSince' : 'berichtsheft.due', { date: dueText(dueDate) })}
          </span>
        )}
        <StatusBadge entry={entry} />
      </span>
      <span className={styles.action}>
        {editable ? (
          <RowAction label={t('berichtsheft.edit')} />
        ) : (
          actions.print && requestId && <PdfButton entry={entry} />
        )}
      </span>
    </ListRow>
  );
});

/** Saves the week as the platform prints it. */
function PdfButton({ entry }: { readonly entry: BerichtsheftEntry }) {
  const t = useTexts();
  const book = useReportBook();
  // Compares with this week's id only, so a download of another week or of the archive leaves the
  // button enabled. The row renders the button only when there is a requestId.
  const isRunning = useBook(({ downloading }) => downloading === entry.requestId);
  // The visible label is the same in each row; naming the week in title and aria-label tells the
  // buttons apart for screen readers.
  const name = t('berichtsheft.downloadPdfOf', { week: weekLabel(entry, t) });
  return (
    <ActionButton
      type="button"
      className="btn-sm"
      title={name}
      aria-label={name}
      disabled={isRunning}
      onClick={() => void book.downloadPdf(entry)}
    >
      <BusyIcon busy={isRunning} icon="download" />
      {t('berichtsheft.downloadPdf')}
    </ActionButton>
  );
}
