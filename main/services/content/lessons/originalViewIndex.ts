/*
 * Defines the index that is kept beside the original pages and rebuilds it from a stored value of
 * unknown shape. Each last good entry is checked on its own, so a broken one is dropped without
 * losing the others or the manifest's version.
 */
import type { LearnPart } from '../../../../bridge/navigation';
import { fieldsOf, isTime, oneOf, type Fields } from '../../values';
import { readKeptVersion, type KeptVersion } from '../keptVersion';
import { validateOriginalViewManifest, viewParts, type ViewArtifact } from './viewManifest';

/** What is known of the kept pages. */
export interface OriginalViewIndex {
  readonly format: 1;
  readonly manifest: KeptVersion | null;
  /** By day and part: the last version of each page that could be shown. */
  readonly lastGood: Readonly<Record<string, LastGood>>;
}

export interface LastGood {
  readonly key: string;
  readonly part: LearnPart;
  readonly artifact: ViewArtifact;
  readonly storedAt: number;
  readonly usedAt: number;
}

export const emptyViewIndex: OriginalViewIndex = { format: 1, manifest: null, lastGood: {} };

/**
 * The null character marks where the key ends and the part begins. Reading an index compares
 * against this same form, so changing it drops the entries stored before.
 */
export const slotOf = (key: string, part: LearnPart): string => `${key}\u0000${part}`;

/** The page counts when a manifest could name it. */
function isArtifact(artifact: Fields, key: string, part: LearnPart): boolean {
  // Wraps the page in the smallest manifest that can hold it, so that the manifest's own rules
  // decide. No problems found means the page is valid.
  const manifest = { schema: 2, kind: 'tovilo-view-manifest', updatedAt: '2026-01-01T00:00:00.000Z' };
  return validateOriginalViewManifest({ ...manifest, views: [{ key, [part]: artifact }] }).length === 0;
}

function readLastGood(slot: string, value: unknown): LastGood | undefined {
  const fields = fieldsOf(value) ?? {};
  const { key, storedAt, usedAt } = fields;
  const part = oneOf(viewParts, fields['part']);
  const artifact = fieldsOf(fields['artifact']);
  // The slot must match the key and part inside the entry, otherwise a page could be found under
  // another day or part.
  if (typeof key !== 'string' || !part || !artifact || slot !== slotOf(key, part)) return undefined;
  if (!isArtifact(artifact, key, part)) return undefined;
  // An unusable time doesn't cost the entry: it becomes 0, which is older than any real use.
  const timeOf = (time: unknown): number => (isTime(time) ? time : 0);
  const known = artifact as unknown as ViewArtifact;
  return { key, part, artifact: known, storedAt: timeOf(storedAt), usedAt: timeOf(usedAt) };
}

export function readViewIndex(value: unknown): OriginalViewIndex {
  const { format, manifest, lastGood } = fieldsOf(value) ?? {};
  // An index of another format is not converted but treated as if nothing were kept.
  if (format !== 1) return emptyViewIndex;
  const entries = Object.entries(fieldsOf(lastGood) ?? {}).flatMap(([slot, entry]) => {
    const known = readLastGood(slot, entry);
    return known ? [[slot, known] as const] : [];
  });
  return { format, manifest: readKeptVersion(manifest) ?? null, lastGood: Object.fromEntries(entries) };
}
