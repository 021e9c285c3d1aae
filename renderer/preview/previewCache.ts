import type { PreviewEntry } from './KmPreviewPaper';

/** The last few previews of one sign-in, by the file's version; the oldest first. */
export interface PreviewCache {
  readonly generation: number;
  readonly entries: ReadonlyMap<string, PreviewEntry>;
}

const mostEntries = 4;

/** The cache with one more entry. What was asked for in an earlier sign-in no longer counts. */
export function storePreview(
  cache: PreviewCache,
  version: string,
  entry: PreviewEntry,
  generation: number,
): PreviewCache {
  if (generation < cache.generation) return cache;
  const kept = generation === cache.generation ? [...cache.entries].filter(([other]) => other !== version) : [];
  return { generation, entries: new Map([...kept, [version, entry] as const].slice(-mostEntries)) };
}
