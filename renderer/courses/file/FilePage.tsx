/*
 * Shows a file through MaterialPreviewView and ties it to the shared preview entries: a good
 * result that is already there goes in as the start, and a loaded answer goes back through keep.
 * Back navigation and Escape share one way out, which ends in onLeave.
 */
import type { RepositoryItem } from '../../../bridge/courses';
import { useBackNavigation } from '../../kit/page/useBackNavigation';
import { MaterialPreviewView } from '../../preview/MaterialPreviewView';
import type { PreviewEntries } from '../../preview/usePreviewEntries';
import { useCourseKeys } from '../useCourseKeys';
import styles from './FilePage.module.css';

interface FilePageProps {
  readonly item: RepositoryItem;
  readonly active: boolean;
  readonly previews: PreviewEntries;
  readonly onLeave: () => void;
}

/** A file to read in the window. It lies over the listing, which stays as it was. */
export function FilePage({ item, active, previews, onLeave }: FilePageProps) {
  const leave = () => {
    onLeave();
    return true;
  };
  useBackNavigation(active, leave);
  useCourseKeys({ enabled: active, onEscape: leave });

  // An idle, loading or failed entry gives no start value.
  const entry = previews.entryOf(item);
  return (
    <div className={styles.page} data-scrolls-area>
      <MaterialPreviewView
        item={item}
        initial={entry.state === 'done' && entry.result.ok ? entry.result : undefined}
        onLoaded={(answer) => previews.keep(item, answer)}
      />
    </div>
  );
}
