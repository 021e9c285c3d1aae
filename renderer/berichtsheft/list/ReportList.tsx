/*
 * Shows the report book as a page: a header with summary and archive download, then the weeks in
 * two sections. ReportList picks the view from the listing: skeleton rows before it arrives, a
 * failure with retry, a message when empty, or Weeks. Weeks sorts the entries into sections and
 * steers scrolling and focus, finding its rows by the data attributes that ReportRow sets. Those
 * attributes are therefore a contract between the two components.
 */
import { useEffect, useRef, type Ref } from 'react';
import type { BerichtsheftEntry } from '../../../bridge/berichtsheft';
import { ActionButton } from '../../kit/ActionButton';
import { BusyIcon } from '../../kit/BusyIcon';
import { FailedState } from '../../kit/FailedState';
import type { IconName } from '../../kit/icons';
import { PageHeader } from '../../kit/PageHeader';
import { RowList } from '../../kit/RowList';
import { Section } from '../../kit/Section';
import { SkeletonRow } from '../../kit/SkeletonRow';
import { StateMessage } from '../../kit/StateMessage';
import { useTexts } from '../../kit/texts/texts';
import { isThisWeek, listSummary } from '../reportTexts';
import { entriesIn } from '../state/bookState';
import { useBook, useReportBook } from '../state/useBook';
import styles from './ReportList.module.css';
import { ReportRow } from './ReportRow';

interface ReportListProps {
  readonly active: boolean;
  readonly headingRef: Ref<HTMLHeadingElement>;
}

/** All weeks of the report book: those to work on, then those that are handed in. */
export function ReportList({ active, headingRef }: ReportListProps) {
  const t = useTexts();
  const book = useReportBook();
  const listing = useBook((state) => state.listing);
  const entries = useBook(entriesIn);
  const downloading = useBook((state) => state.downloading);
  // Falsy while loading, after a failure and without an archive, so the button is absent in all
  // three cases.
  const offersArchive = listing?.ok && listing.data.archive;
  return (
    <>
      <PageHeader
        title={t('nav.berichtsheft')}
        headingRef={headingRef}
        summary={entries.length > 0 && listSummary(entries, t)}
        actions={
          offersArchive && (
            <ActionButton
              type="button"
              title={t('berichtsheft.archiveHint')}
              disabled={downloading !== null}
              onClick={() => void book.downloadArchive()}
            >
              <BusyIcon busy={downloading === 'archive'} icon="download" />
              {t('berichtsheft.downloadArchive')}
            </ActionButton>
          )
        }
      />
      {!listing ? (
        <RowList busy label={t('berichtsheft.loading')}>
          {Array.from({ length: 6 }, (_, at) => (
            <SkeletonRow key={at} />
          ))}
        </RowList>
      ) : !listing.ok ? (
        <FailedState failure={listing} what={t('berichtsheft.loadFailed')} onRetry={() => void book.loadList()} />
      ) : entries.length === 0 ? (
        <StateMessage icon="notebook" text={t('berichtsheft.empty')} />
      ) : (
        <Weeks active={active} entries={entries} />
      )}
    </>
  );
}

interface WeeksProps {
  readonly active: boolean;
  readonly entries: readonly BerichtsheftEntry[];
}

function Weeks({ active, entries }: WeeksProps) {
  const t = useTexts();
  const book = useReportBook();
  const today = useBook((state) => state.today);
  const focus = useBook((state) => state.focus);
  const page = useRef<HTMLDivElement>(null);
  const current = entries.find((entry) => isThisWeek(entry, today));
  // A week may lack a requestId, and then its period label identifies it.
  const currentId = current?.requestId ?? current?.periodLabel;

  // Whoever opens the list begins at this week.
  useEffect(() => {
    // isFirstSight is asked last, so an inactive list, or one without the current week, never puts
    // the question.
    if (!active || currentId === undefined || !book.isFirstSight(currentId)) return;
    page.current?.querySelector('[data-this-week]')?.scrollIntoView({ block: 'center' });
  }, [book, active, currentId]);
  // Stands after the effect above, so if both run in one pass, the requested row decides the final
  // scroll position. A request for "heading" isn't handled here.
  useEffect(() => {
    if (!active || !focus || focus === 'heading') return;
    // CSS.escape keeps quotes or backslashes in an id from breaking the selector.
    const row = page.current?.querySelector<HTMLElement>(`[data-week-id="${CSS.escape(focus.row)}"]`);
    // Focusing without scrolling leaves the position to the next line, which centres the row.
    row?.focus({ preventScroll: true });
    row?.scrollIntoView({ block: 'center' });
    // Called even if no row matched, so a request for a week that isn't listed is reported as
    // dealt with too.
    book.focused();
  }, [book, active, focus]);

  const open = entries.filter(({ actions }) => actions.edit);
  // filter returns a new array, so reversing in place leaves the state's entries alone. If w1 and
  // w3 of [w1, w2, w3] can't be edited, this gives [w3, w1], while the open section keeps the
  // given order.
  const submitted = entries.filter(({ actions }) => !actions.edit).reverse();
  // Yields false for an empty group, so its heading disappears with it.
  const section = (title: string, icon: IconName, weeks: readonly BerichtsheftEntry[]) =>
    weeks.length > 0 && (
      <Section title={title} icon={icon} count={weeks.length}>
        <RowList>
          {weeks.map((entry, at) => (
            <ReportRow key={`${entry.requestId ?? ''}${at}`} entry={entry} today={today} />
          ))}
        </RowList>
      </Section>
    );
  return (
    <div ref={page} className={styles.weeks}>
      {section(t('berichtsheft.open'), 'compose', open)}
      {section(t('berichtsheft.submitted'), 'checkCircle', submitted)}
    </div>
  );
}
