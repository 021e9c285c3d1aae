/*
 * Turns the items of the open level into sections: folders as tiles, then files and the rest as
 * tables. The items are searched and sorted, filtered for new ones if asked, split by kind, and
 * made into rows or tiles. Each memo depends on the step before it, so a change of the item being
 * opened rebuilds the rows without a new search. Choosing and opening are handed up to the parent,
 * which also owns the state.
 */
import { useDeferredValue, useMemo, type RefObject } from 'react';
import type { RepositoryItem } from '../../../bridge/courses';
import type { TextKey } from '../../../texts';
import { useTexts } from '../../kit/texts/texts';
import { filterAndSort } from '../model/itemOrder';
import { rowOf } from '../model/itemRow';
import { isClosed, lookOfType } from '../model/objects';
import { selectedId, type ScreenState } from '../model/screenState';
import { folderMeta, splitItems } from '../model/summaries';
import type { CourseReadings } from '../useCourseReadings';
import type { ItemActions } from '../useItemActions';
import { Caption } from './Caption';
import { Hits } from './Hits';
import { KmItemTable } from './KmItemTable';
import { TileGrid, type FolderTile } from './TileGrid';
import { useFocusLeft } from './useFocusLeft';

interface LevelListingProps extends Pick<CourseReadings, 'contentsOf'>, Pick<ItemActions, 'opening' | 'recent'> {
  readonly refId: string;
  readonly title: string;
  readonly items: readonly RepositoryItem[];
  readonly state: ScreenState;
  /** The files marked as new during this visit. */
  readonly newHere: ReadonlySet<string>;
  readonly newFilesBelow: ReadonlyMap<string, number>;
  /** How far down the page is scrolled when the listing appears, in pixels. */
  readonly scrolledTo: number;
  readonly onSelect: (item: RepositoryItem, byPointer: boolean) => void;
  readonly onActivate: (item: RepositoryItem) => void;
  readonly onResetSearch: () => void;
  readonly searchRef: RefObject<HTMLInputElement | null>;
}

/** What a course, group or folder holds: folders, files, and the rest. */
export function LevelListing(props: LevelListingProps) {
  const { refId, title, items, state, newHere, newFilesBelow, opening, recent, contentsOf } = props;
  const { scrolledTo, onSelect, onActivate, onResetSearch } = props;
  const { order, onlyNew, view } = state;
  useFocusLeft(props.searchRef);
  const t = useTexts();
  // Typing goes first, the list follows.
  const query = useDeferredValue(state.query);

  // The filter asks for the item's own id in newHere. A folder that merely has new files below it,
  // as counted in newFilesBelow, does not pass by that count.
  const shown = useMemo(() => {
    const found = filterAndSort(items, query, order);
    return onlyNew ? found.filter(({ id }) => newHere.has(id)) : found;
  }, [items, query, order, onlyNew, newHere]);
  const { folders, files, others } = useMemo(() => splitItems(shown), [shown]);
  // New files come first, and both halves keep the chosen order: a, b, c, d with b and d new
  // becomes b, d, a, c.
  const fileRows = useMemo(() => {
    const rows = files.map((item) => rowOf(item, { isNew: newHere.has(item.id), busy: item.id === opening }, t));
    return [...rows.filter(({ isNew }) => isNew), ...rows.filter(({ isNew }) => !isNew)];
  }, [files, newHere, opening, t]);
  const otherRows = useMemo(
    () => others.map((item) => rowOf(item, { busy: item.id === opening }, t)),
    [others, opening, t],
  );
  // These rows come straight from recent and not from what the search has left, so neither query
  // nor filter narrows them. The table is left out while either is in use.
  const recentRows = useMemo(
    () => recent.map(({ item }) => rowOf(item, { busy: item.id === opening }, t)),
    [recent, opening, t],
  );

  const tileOf = (item: RepositoryItem): FolderTile => {
    const { icon, label } = lookOfType(item.type);
    const newFiles = newFilesBelow.get(item.id) ?? 0;
    // A plain folder passes no icon and so keeps the folder glyph, while other types bring the
    // symbol of their look.
    return {
      folderId: item.id,
      title: item.title,
      description: item.description,
      meta: folderMeta(
        { description: item.description, typeLabel: t(label), contents: contentsOf(item.id), newFiles },
        t,
      ),
      isNew: newFiles > 0,
      icon: item.type === 'fold' ? undefined : icon,
      disabled: isClosed(item),
      locked: item.locked,
      // Tiles open through the same callback as the rows of the tables.
      onOpen: () => onActivate(item),
    };
  };

  // Spaces alone do not count as a search. As the tables take this flag as their key, they are
  // mounted anew when it flips, but not when one search follows another.
  const filtering = query.trim() !== '' || onlyNew;
  // An empty list gives false, which React draws as nothing, so no caption stands alone. The count
  // is that of the rows shown, not of the whole level.
  const table = (name: TextKey, rows: typeof fileRows) =>
    rows.length > 0 && (
      <section>
        <Caption title={t(name)} count={rows.length} />
        <KmItemTable
          // After a search the whole list comes anew, and so its beginning first.
          key={String(filtering)}
          label={t(name)}
          rows={rows}
          selectedId={selectedId(state)}
          grid={view === 'grid'}
          scrolledTo={scrolledTo}
          onSelect={onSelect}
          onActivate={onActivate}
        />
      </section>
    );
  return (
    <>
      {filtering && <Hits count={shown.length} scope={title} query={query} onReset={onResetSearch} />}
      {!filtering && table('courses.recentlyOpened', recentRows)}
      {folders.length > 0 && (
        <section>
          <Caption title={t('courses.sectionFolders')} count={folders.length} />
          <TileGrid label={t('courses.sectionFolders')} folderKey={refId} tiles={folders.map(tileOf)} />
        </section>
      )}
      {table('courses.sectionFiles', fileRows)}
      {table('courses.sectionOther', otherRows)}
    </>
  );
}
