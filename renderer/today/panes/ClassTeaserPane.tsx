/*
 * Shows one of three views of the class's page: placeholder rows while it loads, a message with a
 * retry button when that failed, or two rows that lead to it. State and data belong to the parent,
 * and presses go back to it through onOpen and onRetry. The age label depends on staleAt and not
 * on the state, so it can stand beside any of the three views.
 */
import type { ReactNode } from 'react';
import { ActionButton } from '../../kit/ActionButton';
import { Badge } from '../../kit/Badge';
import { Chip } from '../../kit/Chip';
import { Icon } from '../../kit/Icon';
import { ListRow } from '../../kit/ListRow';
import { RowList } from '../../kit/RowList';
import { SkeletonRow } from '../../kit/SkeletonRow';
import { useTexts } from '../../kit/texts/texts';
import type { ClassSection } from '../../workspace/openRequests';
import { Pane } from './Pane';
import styles from './Pane.module.css';
import { StaleLabel } from './StaleLabel';

interface ClassTeaserPaneProps {
  /** The class's group. */
  readonly className: string | undefined;
  readonly members: number | undefined;
  /** The first line of the announcements. */
  readonly excerpt: string | undefined;
  readonly noticesChanged: boolean;
  readonly state: 'loading' | 'failed' | 'ready';
  /** When the page was read, where that was not today. */
  readonly staleAt: number | null;
  readonly now: Date;
  /**
   * Without a section the press is for the page as a whole; the row of announcements passes
   * 'notices'.
   */
  readonly onOpen: (section?: ClassSection) => void;
  readonly onRetry: () => void;
}

/** A glance at the class's page, and the way there. */
export function ClassTeaserPane(props: ClassTeaserPaneProps) {
  const { className, members, excerpt, noticesChanged, state, staleAt, now, onOpen, onRetry } = props;
  const t = useTexts();
  // These are functions so that only the view for the current state is built. The Record over the
  // type of state makes a new state fail to compile until it has a view.
  const contents: Readonly<Record<typeof state, () => ReactNode>> = {
    loading: () => (
      <RowList busy label={t('today.classLoading')}>
        <SkeletonRow hidden />
        <SkeletonRow hidden />
      </RowList>
    ),
    failed: () => (
      <p className={styles.failed} role="status">
        <Icon name="alert" />
        {t('today.classUnavailable')}
        <ActionButton type="button" className="btn-sm" onClick={onRetry}>
          {t('common.retry')}
        </ActionButton>
      </p>
    ),
    // Missing data does not stop this view: no excerpt gives the text for no notices, and an
    // unknown member count gives a title without a number. A count of 0 is known and is passed on
    // as such.
    ready: () => (
      <RowList>
        <ListRow
          leading={<Badge tint="amber" icon="bell" />}
          title={
            <>
              <span>{t('notices.announcements')}</span>
              {noticesChanged && <Chip>{t('today.changed')}</Chip>}
            </>
          }
          description={excerpt ?? t('today.noNotices')}
          truncates
          onClick={() => onOpen('notices')}
        />
        <ListRow
          leading={<Badge tint="violet" icon="users" />}
          title={members === undefined ? t('today.classPageNoCount') : t('today.classPage', { count: members })}
          onClick={() => onOpen()}
        >
          <Icon name="chevron" />
        </ListRow>
      </RowList>
    ),
  };
  return (
    <Pane
      id="today-class"
      icon="users"
      title={t('today.class')}
      count={className}
      aside={staleAt !== null && <StaleLabel at={staleAt} now={now} />}
    >
      {contents[state]()}
    </Pane>
  );
}
