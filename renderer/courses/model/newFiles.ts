import { parseTarget } from '../../../bridge/navigation';
import type { AttentionEntry } from '../../../bridge/workspace';

/** The new files of a workspace, by where they lie. */
export interface NewFiles {
  /** The ids of the new files in each folder itself. */
  readonly inFolder: ReadonlyMap<string, ReadonlySet<string>>;
  /** How many there are in a level and everything below it. */
  readonly below: ReadonlyMap<string, number>;
  /** When the last of them was noticed in each folder, in milliseconds. */
  readonly noticedAt: ReadonlyMap<string, number>;
}

const idPrefix = 'material:';

export function newFilesOf(attention: readonly AttentionEntry[]): NewFiles {
  const inFolder = new Map<string, Set<string>>();
  const below = new Map<string, number>();
  const noticedAt = new Map<string, number>();
  for (const entry of attention) {
    const target = parseTarget(entry.target);
    if (entry.kind !== 'materials' || target?.kind !== 'folder') continue;
    const refId = target.id;
    inFolder.set(refId, (inFolder.get(refId) ?? new Set()).add(entry.id.slice(idPrefix.length)));
    noticedAt.set(refId, Math.max(noticedAt.get(refId) ?? 0, entry.firstSeen));
    const levels = new Set([refId, ...(entry.folder?.path ?? []).map((step) => step.refId)]);
    for (const level of levels) below.set(level, (below.get(level) ?? 0) + 1);
  }
  return { inFolder, below, noticedAt };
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
