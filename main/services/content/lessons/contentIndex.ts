/*
 * Builds a ContentIndex from parsed JSON of unknown shape, checking the fields instead of trusting
 * a cast. readContentIndex reads the catalog's version and the packs separately, so a bad catalog
 * entry doesn't cost the packs.
 */
import { entriesOf, fieldsOf, isTime, isWhole } from '../../values';
import { isSha256 } from '../feed/values';
import { readKeptVersion, type KeptVersion } from '../keptVersion';

/** What is known of the kept lessons. */
export interface ContentIndex {
  readonly format: 1;
  readonly catalog: KeptVersion | null;
  /** By the SHA-256 of the pack. */
  readonly packs: Readonly<Record<string, KeptPack>>;
}

export interface KeptPack {
  readonly key: string;
  readonly size: number;
  readonly storedAt: number;
  readonly usedAt: number;
  readonly publishedAt: string;
  readonly updatedAt: string;
  /** What the pack holds anything for. */
  readonly parts: PackParts;
}

export interface PackParts {
  readonly summary: boolean;
  readonly trainer: boolean;
}

export const emptyContentIndex: ContentIndex = { format: 1, catalog: null, packs: {} };

/**
 * Looser than isTimestamp: whatever text Date.parse understands will do.
 */
const isDate = (value: unknown): value is string => typeof value === 'string' && !Number.isNaN(Date.parse(value));

function readPack(value: unknown): KeptPack | undefined {
  const { key, size, storedAt, usedAt, publishedAt, updatedAt, parts } = fieldsOf(value) ?? {};
  if (typeof key !== 'string' || key.length > 60 || !isWhole(size) || size < 1) return undefined;
  if (!isTime(storedAt) || !isTime(usedAt) || !isDate(publishedAt) || !isDate(updatedAt)) return undefined;
  const { summary, trainer } = fieldsOf(parts) ?? {};
  // Only an explicit false says that a part is missing. An entry without `parts` counts as holding
  // both, which is also what ContentLibrary assumes of packs that aren't kept.
  const known = { summary: summary !== false, trainer: trainer !== false };
  return { key, size, storedAt, usedAt, publishedAt, updatedAt, parts: known };
}

export function readContentIndex(value: unknown): ContentIndex {
  const { format, catalog, packs } = fieldsOf(value) ?? {};
  // An index of another format is not converted; it reads as if nothing were kept.
  if (format !== 1) return emptyContentIndex;
  return { format, catalog: readKeptVersion(catalog) ?? null, packs: entriesOf(packs, isSha256, readPack) };
}
