import type { RepositoryItem } from '../../../bridge/courses';
import { parseTarget } from '../../../bridge/navigation';
import type { AttentionEntry } from '../../../bridge/workspace';
import { isClosed } from './objects';

/** The new files of a workspace, by where they lie. */
export interface NewFiles {
  /** The ids of the new files in each folder itself. */
  readonly inFolder: ReadonlyMap<string, ReadonlySet<string>>;
  /** How many there are in a level and everything below it. */
  readonly below: ReadonlyMap<string, number>;
  readonly ways: Ways;
}

interface Way {
  /** The level that lists it; undefined for the trainee's own courses. */
  readonly level: string | undefined;
  /** When the last new file there was noticed, in milliseconds. */
  readonly noticedAt: number;
}

/** The new files themselves and the levels that lead to them, by their ids. */
type Ways = ReadonlyMap<string, Way>;

const idPrefix = 'material:';

export function newFilesOf(attention: readonly AttentionEntry[]): NewFiles {
  const inFolder = new Map<string, Set<string>>();
  const below = new Map<string, number>();
  const ways = new Map<string, Way>();
  for (const entry of attention) {
    const target = parseTarget(entry.target);
    if (entry.kind !== 'materials' || target?.kind !== 'folder') continue;
    const refId = target.id;
    const file = entry.id.slice(idPrefix.length);
    inFolder.set(refId, (inFolder.get(refId) ?? new Set()).add(file));
    const path = entry.folder?.path.map((step) => step.refId) ?? [];
    const levels = new Set([refId, ...path]);
    for (const level of levels) below.set(level, (below.get(level) ?? 0) + 1);
    path.forEach((step, at) => {
      const noticedAt = Math.max(ways.get(step)?.noticedAt ?? 0, entry.firstSeen);
      ways.set(step, { level: path[at - 1], noticedAt });
    });
    ways.set(file, { level: refId, noticedAt: entry.firstSeen });
  }
  return { inFolder, below, ways };
}

/** The ways to files that have been seen since stay known: a list on the way may still be older. */
export function waysSoFar(last: Ways, now: Ways): Ways {
  const changed = [...now].filter(([id, { level, noticedAt }]) => {
    const known = last.get(id);
    // What was moved is listed elsewhere now.
    return !known || noticedAt > known.noticedAt || level !== known.level;
  });
  return changed.length === 0 ? last : new Map([...last, ...changed]);
}

/** When the last new file was noticed to which a level's list does not lead; 0 where it leads to all of them. */
export function missedAt(
  ways: Ways,
  level: string | undefined,
  listed: readonly Pick<RepositoryItem, 'id' | 'locked'>[],
): number {
  const open = new Set(listed.filter((item) => !isClosed(item)).map(({ id }) => id));
  const missed = [...ways].filter(([id, way]) => way.level === level && !open.has(id));
  return Math.max(0, ...missed.map(([, { noticedAt }]) => noticedAt));
}

/** The files marked as new on the open level. */
export interface VisitMarks {
  readonly refId: string | undefined;
  readonly files: ReadonlySet<string>;
}

const noFiles: ReadonlySet<string> = new Set();
export const noMarks: VisitMarks = { refId: undefined, files: noFiles };

/** Files stay marked for the whole visit, although opening their folder makes them seen. */
export function marksDuringVisit(last: VisitMarks, refId: string | undefined, { inFolder }: NewFiles): VisitMarks {
  const now = (refId !== undefined && inFolder.get(refId)) || noFiles;
  if (last.refId !== refId) return { refId, files: now };
  return [...now].every((id) => last.files.has(id)) ? last : { refId, files: new Set([...last.files, ...now]) };
}

/** New files on the open level and in everything below it, or in all courses. */
export const newTotalOf = (marks: VisitMarks, folderIds: readonly string[], { below }: NewFiles): number =>
  folderIds.reduce((total, id) => total + (below.get(id) ?? 0), marks.files.size);
