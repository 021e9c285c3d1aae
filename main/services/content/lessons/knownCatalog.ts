import type { CatalogDay, ContentCatalog } from './catalog';
import { feedKeyOf } from './learningKey';

/** A day of the catalog with its module. */
export interface CatalogEntry {
  readonly key: string;
  readonly code: string;
  readonly moduleName: string;
  readonly day: CatalogDay;
}

export interface KnownCatalog {
  readonly catalog: ContentCatalog;
  /** Of the file as it was served. */
  readonly sha256: string;
  readonly entries: ReadonlyMap<string, CatalogEntry>;
}

export function knownOf(catalog: ContentCatalog, sha256: string): KnownCatalog {
  const entries = new Map<string, CatalogEntry>();
  for (const { code, name, days } of catalog.modules)
    for (const day of days) {
      const key = feedKeyOf(code, day.day, day.date);
      if (!entries.has(key)) entries.set(key, { key, code, moduleName: name, day });
    }
  return { catalog, sha256, entries };
}

/** The course plan writes a module's code alone or behind an underscore. */
export function planModuleIs(text: string, code: string): boolean {
  const written = text.trim().toUpperCase();
  return written === code || written.split('_').at(-1) === code;
}
