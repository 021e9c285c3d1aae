import type { ContainerContents, RepositoryItem } from '../../../bridge/courses';
import type { Path } from '../model/screenState';

export interface RecentlyOpenedFile {
  readonly item: RepositoryItem;
  /** The level on which it lies. */
  readonly path: Path;
}

const most = 5;

/** The list after a file was opened: the newest first, each file once. */
export function withRecent(
  recent: readonly RecentlyOpenedFile[],
  item: RepositoryItem,
  openPath: Path,
): readonly RecentlyOpenedFile[] {
  if (item.type !== 'file') return recent;
  // The list is there on every level: a file opened from it may lie elsewhere.
  const path = recent.find((one) => one.item.id === item.id)?.path ?? openPath;
  return [{ item, path }, ...recent.filter((one) => one.item.id !== item.id)].slice(0, most);
}

/** The list with each file as its level has it by now: a trainer may have replaced it since it was opened. */
export const asListedNow = (
  recent: readonly RecentlyOpenedFile[],
  contentsOf: (refId: string) => ContainerContents | undefined,
): readonly RecentlyOpenedFile[] =>
  recent.map(({ item, path }) => {
    const level = contentsOf(path.at(-1)?.refId ?? '');
    return { item: level?.items.find(({ id }) => id === item.id) ?? item, path };
  });
