/*
 * Draws a native details element, so the browser keeps whether it is open and the component holds
 * no state for it. Null items and an empty list each give a note with its own text. Otherwise each
 * item becomes a row that hands the whole item to onOpen, with a time worded from item.at and the
 * given now.
 */
import type { RecentItem } from '../../../bridge/workspace';
import type { Translate } from '../../../texts';
import { Badge } from '../../kit/Badge';
import { Chip } from '../../kit/Chip';
import { classWords } from '../../kit/classWords';
import { Icon } from '../../kit/Icon';
import { ListRow } from '../../kit/ListRow';
import { notificationTime } from '../../kit/texts/notificationTime';
import { RowList } from '../../kit/RowList';
import { SectionHeader } from '../../kit/SectionHeader';
import { useTexts } from '../../kit/texts/texts';
import styles from './Pane.module.css';

interface RecentPaneProps {
  /** Null until they are known. */
  readonly items: readonly RecentItem[] | null;
  readonly now: Date;
  readonly onOpen: (item: RecentItem) => void;
}

/**
 * Takes the file's name, else the folder's, else a general text; only null or undefined falls
 * through. With files at 1 and just a folder "Week 3", that name stands alone; with files at 4 it
 * goes into the counted text.
 */
function whatCame({ file, folder, files }: RecentItem, t: Translate): string {
  const name = file ?? folder ?? t('today.recent.materialFolder');
  return files > 1 ? t('today.recent.materialFiles', { count: files, folder: name }) : name;
}

/**
 * Text keys that notificationTime gets for its day words. "as const" keeps them literal, where
 * they would otherwise widen to string.
 */
const days = { today: 'today.recent.today', yesterday: 'today.recent.yesterday' } as const;

/** The folders in which files appeared last, also those that were looked at. It opens when it is wanted. */
export function RecentPane({ items, now, onOpen }: RecentPaneProps) {
  const t = useTexts();
  return (
    <details className={classWords('today-pane', styles.folding)}>
      <summary>
        <SectionHeader id="today-recent" icon="layers" title={t('daily.recent')} />
        <Icon name="chevronDown" />
      </summary>
      {!items?.length ? (
        <p className={styles.note}>{t(items ? 'daily.recentEmpty' : 'daily.loadingSources')}</p>
      ) : (
        <RowList label={t('today.recent.title')}>
          {items.map((item) => (
            <ListRow
              key={item.key}
              leading={<Badge tint="amber" icon="folder" />}
              title={
                <>
                  <span>{t('today.recent.material')}</span>
                  {item.state === 'new' && <Chip>{t('today.recent.new')}</Chip>}
                </>
              }
              description={whatCame(item, t)}
              truncates
              onClick={() => onOpen(item)}
            >
              <time
                className={styles.meta}
                dateTime={new Date(item.at).toISOString()}
                title={t('today.recent.observedHint')}
              >
                {t(`today.recent.at.${item.atKind}`, { when: notificationTime(item.at, now, t, days) })}
              </time>
            </ListRow>
          ))}
        </RowList>
      )}
    </details>
  );
}
