import type { RepositoryItem } from '../../../bridge/courses';
import type { CourseChoice } from '../../../bridge/plan';
import { repositoryLink } from '../courses/repositoryLink';
import { namesCourseInformation, namesPlan } from './planWords';

/** A course, group or folder into which the search for a plan may look. */
export interface SearchFolder {
  readonly id: string;
  readonly link: string;
  /** The titles from the course down to it. */
  readonly path: readonly string[];
  /** The course is at depth 0. */
  readonly depth: number;
  readonly priority: number;
  /** The topmost folder on the way whose title speaks of a plan. */
  readonly branch?: string;
  /** The platform lists it, but does not open it. */
  readonly locked?: true;
}

const pathTitle = (title: string): string => title.slice(0, 200);

export const courseFolder = ({ id, title }: CourseChoice, link: string): SearchFolder => ({
  id,
  link,
  path: [pathTitle(title)],
  depth: 0,
  priority: 100,
});

function priorityOf(title: string, above: SearchFolder): number {
  if (namesPlan(title)) return 60;
  if (namesCourseInformation(title)) return 30;
  return above.depth === 0 ? 0 : Math.max(0, above.priority - 5);
}

/** What the listing shows as a folder; nothing where the item is none, or its link leads elsewhere. */
export function folderIn(item: RepositoryItem, above: SearchFolder, origin: string): SearchFolder | undefined {
  const { id, locked, title, type, url: link } = item;
  if (!['fold', 'grp', 'crs'].includes(type) || id === above.id) return undefined;
  if (!locked && !repositoryLink(link, origin, id)) return undefined;
  const branch = above.branch ?? (namesPlan(title) ? id : undefined);
  return {
    id,
    link,
    path: [...above.path, pathTitle(title)],
    depth: above.depth + 1,
    priority: priorityOf(title, above),
    ...(branch === undefined ? {} : { branch }),
    ...(locked ? { locked } : {}),
  };
}

/** The likeliest folder, and of equal ones the highest, then the one that was listed first. */
export const nextFolder = (waiting: readonly SearchFolder[]): SearchFolder | undefined =>
  waiting.reduce<SearchFolder | undefined>(
    (best, folder) =>
      !best || folder.priority > best.priority || (folder.priority === best.priority && folder.depth < best.depth)
        ? folder
        : best,
    undefined,
  );
