import type { RepositoryItem } from '../../../bridge/courses';
import { isContainer } from './objects';

export const sortOrders = ['name-asc', 'name-desc', 'date-desc', 'date-asc', 'size-desc', 'size-asc'] as const;
export type SortOrder = (typeof sortOrders)[number];

const titles = new Intl.Collator(undefined, { sensitivity: 'base' });

/** "12.03.2023 10:15" as a text that sorts by time; what has no date comes first. */
function sortableDate(date: string | undefined): string {
  const [, day = '', month = '', year, time = ''] =
    /^(\d{1,2})\.(\d{1,2})\.(\d{4})(?:\s+(\d{1,2}:\d{2}))?/.exec(date ?? '') ?? [];
  return year === undefined ? '' : `${year}${month.padStart(2, '0')}${day.padStart(2, '0')}${time.padStart(5, '0')}`;
}

function compareText(one: string, other: string): number {
  if (one === other) return 0;
  return one < other ? -1 : 1;
}

/** Folders come first in every order. */
export function compareItems(one: RepositoryItem, other: RepositoryItem, order: SortOrder): number {
  const folders = Number(isContainer(other)) - Number(isContainer(one));
  if (folders !== 0) return folders;
  const byTitle = titles.compare(one.title, other.title);
  switch (order) {
    case 'name-asc':
      return byTitle;
    case 'name-desc':
      return -byTitle;
    case 'date-asc':
      return compareText(sortableDate(one.updatedAt), sortableDate(other.updatedAt)) || byTitle;
    case 'date-desc':
      return compareText(sortableDate(other.updatedAt), sortableDate(one.updatedAt)) || byTitle;
    case 'size-asc':
      return (one.fileSizeBytes ?? -1) - (other.fileSizeBytes ?? -1) || byTitle;
    case 'size-desc':
      return (other.fileSizeBytes ?? -1) - (one.fileSizeBytes ?? -1) || byTitle;
  }
}

export const sortItems = (items: readonly RepositoryItem[], order: SortOrder): readonly RepositoryItem[] =>
  items.toSorted((one, other) => compareItems(one, other, order));

export function filterItems(items: readonly RepositoryItem[], query: string): readonly RepositoryItem[] {
  const wanted = query.trim().toLowerCase();
  return wanted === '' ? items : items.filter(({ title }) => title.toLowerCase().includes(wanted));
}

export const filterAndSort = (
  items: readonly RepositoryItem[],
  query: string,
  order: SortOrder,
): readonly RepositoryItem[] => sortItems(filterItems(items, query), order);
