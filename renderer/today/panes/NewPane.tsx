/*
 * Draws a digest of new results, changed notices and new files as one list. partsOf turns a row
 * into badge, title and description by its kind, and NewPane adds the time and the press. The
 * digest already separates the rows to show from the number held back, so nothing is sorted or cut
 * here. Presses go out through onOpen, onShowRest and onAllSeen, and the list changes when a new
 * digest comes in.
 */
import type { ReactNode } from 'react';
import type { Translate } from '../../../texts';
import { ActionButton } from '../../kit/ActionButton';
import { Badge } from '../../kit/Badge';
import { Icon } from '../../kit/Icon';
import { ListRow } from '../../kit/ListRow';
import { notificationTime } from '../../kit/texts/notificationTime';
import { RowList } from '../../kit/RowList';
import { useTexts } from '../../kit/texts/texts';
import type { Digest, DigestRow, DigestSection } from '../model/digest';
import { Pane } from './Pane';
import styles from './Pane.module.css';

interface NewPaneProps {
  readonly digest: Digest;
  readonly now: Date;
  /** The class's group. */
  readonly className: string | undefined;
  readonly onOpen: (row: DigestRow) => void;
  readonly onShowRest: (section: DigestSection) => void;
  readonly onAllSeen: () => void;
}

interface RowParts {
  readonly leading: ReactNode;
  readonly title: string;
  readonly description?: string | undefined;
}

/**
 * A result or folder without a name gets wording of its own instead of a gap in the sentence.
 * There is no default, so with strict null checks a new kind must be given its parts here to
 * compile.
 */
function partsOf(row: DigestRow, className: string | undefined, t: Translate): RowParts {
  switch (row.kind) {
    case 'result':
      return {
        leading: <Badge tint="indigo" icon="exam" />,
        title: row.name === undefined ? t('today.newResultUnnamed') : t('today.newResult', { name: row.name }),
        description: t('today.newResultDetail'),
      };
    case 'notices':
      return {
        leading: <Badge tint="amber" icon="bell" />,
        title: t('today.noticesChanged'),
        description: className,
      };
    // The parents are joined in the order given, so two of them read A › B. Without parents the
    // description is an empty string, not undefined.
    case 'folder':
      return {
        leading: <Badge tint="amber" icon="folder" />,
        title:
          row.title === undefined
            ? t('today.newFilesNoFolder', { count: row.files })
            : t('today.newFiles', { count: row.files, folder: row.title }),
        description: row.parents.join(' › '),
      };
  }
}

/** What was found since the trainee last looked. */
export function NewPane({ digest, now, className, onOpen, onShowRest, onAllSeen }: NewPaneProps) {
  const t = useTexts();
  // The pane's count covers shown and hidden rows: 5 rows and 3 hidden give 8. The button for the
  // rest depends on hiddenSection and not on the number, as onShowRest needs a section to lead to.
  const { rows, hidden, hiddenSection } = digest;
  return (
    <Pane
      id="today-new"
      icon="sparkles"
      title={t('today.new')}
      count={rows.length + hidden}
      aside={
        <ActionButton type="button" className="btn-ghost btn-sm" title={t('today.allSeenHint')} onClick={onAllSeen}>
          <Icon name="check" />
          {t('today.allSeen')}
        </ActionButton>
      }
    >
      <RowList>
        {rows.map((row) => (
          <ListRow key={row.key} {...partsOf(row, className, t)} truncates onClick={() => onOpen(row)}>
            <time className={styles.meta} dateTime={new Date(row.firstSeen).toISOString()}>
              {notificationTime(row.firstSeen, now, t)}
            </time>
          </ListRow>
        ))}
        {hiddenSection && (
          <button type="button" className={styles.more} onClick={() => onShowRest(hiddenSection)}>
            {t('today.moreNew', { count: hidden })}
            <Icon name="chevron" size={14} />
          </button>
        )}
      </RowList>
    </Pane>
  );
}
