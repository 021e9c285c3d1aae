/*
 * Lists the upcoming agenda items and, below them, says how much the exams can be relied on. The
 * agenda and the exams' standing arrive separately, so items can show while the exams are
 * unreadable or still being read. An empty list has three readings: a skeleton while pending, a
 * red note when unreadable, otherwise a note that nothing is due or that the sources are
 * unavailable.
 */
import type { Translate } from '../../../texts';
import { Badge } from '../../kit/Badge';
import { ListRow } from '../../kit/ListRow';
import { RowList } from '../../kit/RowList';
import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';
import type { AgendaItem } from '../../workspace/agenda';
import type { ExamsStanding } from '../model/examsStanding';
import { AgendaRow } from './AgendaRow';
import { Pane } from './Pane';
import { StaleLabel } from './StaleLabel';

interface AgendaPaneProps {
  readonly items: readonly AgendaItem[];
  readonly exams: ExamsStanding;
  readonly now: Date;
  readonly today: string;
  /** The next step stands above by itself. */
  readonly hasFeatured: boolean;
  readonly onOpen: (item: AgendaItem) => void;
}

/** Without the exams nobody can say that nothing is due. */
const notKnown = (t: Translate) => ({
  leading: <Badge tint="slate" icon="exam" />,
  title: t('daily.sourcesUnavailable'),
});

/**
 * The wording depends on whether a featured step already stands above, since "nothing due" would
 * contradict it.
 */
const nothing = (t: Translate, hasFeatured: boolean) => ({
  leading: <Badge tint="green" icon="checkCircle" />,
  title: t(hasFeatured ? 'daily.nothingElseDue' : 'today.nothingDue'),
});

/** What comes next, or that nothing does. */
export function AgendaPane({ items, exams, hasFeatured, ...situation }: AgendaPaneProps) {
  const t = useTexts();
  const { pending, unreadable, unknown, staleAt } = exams;
  // `situation` holds the remaining props, `now`, `today` and `onOpen`, which each row receives
  // unchanged.
  const row = { ...situation, examsStaleAt: staleAt };
  // The stale label concerns only exams, so it is left out when no listed item is one.
  const showsExam = items.some(({ kind }) => kind === 'exam');
  const isEmpty = items.length === 0;
  return (
    <Pane
      id="today-agenda"
      icon="calendar"
      title={t(hasFeatured ? 'daily.moreUpcoming' : 'today.upNext')}
      count={isEmpty ? undefined : items.length}
      aside={staleAt !== null && showsExam && <StaleLabel at={staleAt} now={situation.now} />}
    >
      <RowList busy={pending}>
        {items.map((item) => (
          <AgendaRow key={item.key} item={item} {...row} />
        ))}
        {isEmpty && pending && <SkeletonRow hidden />}
        {unreadable && (
          <ListRow kind="note" leading={<Badge tint="red" icon="alert" />} title={t('today.examsUnreadable')} />
        )}
        {isEmpty && !pending && !unreadable && (
          <ListRow kind="note" {...(unknown && !hasFeatured ? notKnown(t) : nothing(t, hasFeatured))} />
        )}
      </RowList>
    </Pane>
  );
}
