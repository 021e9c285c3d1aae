import type { ContainerContents, RepositoryItem } from '../../../bridge/courses';
import type { Translate } from '../../../texts';
import { isContainer } from './objects';

interface Split {
  readonly folders: readonly RepositoryItem[];
  readonly files: readonly RepositoryItem[];
  readonly others: readonly RepositoryItem[];
}

export const splitItems = (items: readonly RepositoryItem[]): Split => ({
  folders: items.filter(isContainer),
  files: items.filter(({ type }) => type === 'file'),
  others: items.filter((item) => item.type !== 'file' && !isContainer(item)),
});

interface Folder {
  readonly description: string | undefined;
  readonly typeLabel: string;
  /** What it holds, where it was opened before. */
  readonly contents: ContainerContents | undefined;
  readonly newFiles: number;
}

/** The second line of a folder's tile. */
export function folderMeta({ description, typeLabel, contents, newFiles }: Folder, t: Translate): string {
  const parts = [
    contents ? t('courses.km.elements', { count: contents.items.length }) : description || typeLabel,
    newFiles > 0 && t('courses.km.newBelow', { count: newFiles }),
  ];
  return parts.filter(Boolean).join(' · ');
}
