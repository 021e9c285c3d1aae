import { ActionButton } from '../kit/ActionButton';
import { IconButton } from '../kit/IconButton';
import { useShortTopBar } from '../kit/page/useNarrow';
import type { PathEntry } from '../kit/path';
import { RefreshButton } from '../kit/RefreshButton';
import { useTexts } from '../kit/texts/texts';
import { TopBarContent } from '../kit/TopBarContent';
import { isEditable, weekLabel } from './reportTexts';
import { entriesIn, openEntry } from './state/bookState';
import { useBook, useReportBook } from './state/useBook';

/** Where the report book is, and the ways to the weeks beside the open one. */
export function ReportTopBar() {
  const t = useTexts();
  const book = useReportBook();
  const isOpen = useBook(({ week }) => week !== null);
  const entry = useBook(openEntry);
  const isBusy = useBook(({ busy }) => busy !== null);
  const path: readonly PathEntry[] = [
    {
      key: 'berichtsheft',
      label: t('nav.berichtsheft'),
      icon: 'notebook',
      onSelect: () => book.leave(book.closeReport),
    },
    ...(isOpen ? [{ key: 'week', label: weekLabel(entry, t), icon: 'calendar' } as const] : []),
  ];
  return <TopBarContent path={path} locked={isBusy} actions={isOpen ? <WeekActions /> : <ListActions />} />;
}

function ListActions() {
  const book = useReportBook();
  const isLoading = useBook(({ listing }) => listing === null);
  const refreshing = useBook((state) => state.refreshing);
  return <RefreshButton busy={refreshing} disabled={isLoading || refreshing} onClick={() => void book.loadList()} />;
}

function WeekActions() {
  const t = useTexts();
  const book = useReportBook();
  const isBusy = useBook(({ busy }) => busy !== null);
  const isLoading = useBook(({ week }) => week?.content === null);
  const refreshing = useBook((state) => state.refreshing);
  const isUnconfirmed = useBook(({ week }) => week?.submission.phase === 'unconfirmed');
  const isChecking = useBook(({ week }) => week?.submission.phase === 'unconfirmed' && week.submission.checking);
  const entries = useBook(entriesIn);
  const entry = useBook(openEntry);
  /** Once it is handed in, the platform shows its form no more. */
  const isClosed = entry !== undefined && !isEditable(entry);
  const at = entry ? entries.indexOf(entry) : -1;
  const neighbour = (step: -1 | 1) => {
    const other = at < 0 ? undefined : entries[at + step];
    return {
      disabled: isBusy || !other || !isEditable(other),
      onClick: () => other && book.leave(() => book.openReport(other)),
    };
  };
  return (
    <>
      <WeekStep icon="chevronLeft" text={t('berichtsheft.previousWeek')} {...neighbour(-1)} />
      <WeekStep icon="chevron" text={t('berichtsheft.nextWeek')} {...neighbour(1)} />
      <RefreshButton
        busy={refreshing || isChecking}
        disabled={isLoading || isBusy || isChecking || (isClosed && !isUnconfirmed)}
        // A week that may have been handed in has no form any more that could be read.
        onClick={() => (isUnconfirmed ? void book.verifySubmission() : book.leave(book.reloadWeek))}
      />
    </>
  );
}

interface WeekStepProps {
  readonly icon: 'chevronLeft' | 'chevron';
  readonly text: string;
  readonly disabled: boolean;
  readonly onClick: () => void;
}

function WeekStep({ icon, text, ...rest }: WeekStepProps) {
  const short = useShortTopBar();
  if (short) return <IconButton icon={icon} label={text} {...rest} />;
  return (
    <ActionButton type="button" className="ghost btn-sm" title={text} {...rest}>
      {icon === 'chevron' ? `${text} →` : `← ${text}`}
    </ActionButton>
  );
}
