import { parseTarget } from '../../../bridge/navigation';
import type { AttentionKind } from '../../../bridge/workspace';
import { taken } from '../values';
import {
  limits,
  type AccountRecord,
  type AttentionItem,
  type RecentMaterial,
  type StoredFolder,
} from './accountRecord';
import { attentionRecord, isId, recentMaterial, storedFolder } from './readRecord';

// Changes of a record: each answers the very same record when nothing changes, so that nothing is stored or published.

const day = 24 * 60 * 60 * 1000;

/** News count for 30 days; a clock that was set back may have made some up to a day early. */
export const isFresh = (firstSeen: number, now: number): boolean =>
  firstSeen >= now - 30 * day && firstSeen <= now + day;

const byAge = (one: { readonly firstSeen: number }, other: { readonly firstSeen: number }): number =>
  one.firstSeen - other.firstSeen;

/** New items at the end, each in place of an earlier one with its id. */
function withItems<Item extends { readonly id: string }>(items: readonly Item[], added: readonly Item[]): Item[] {
  const ids = new Set(added.map(({ id }) => id));
  return [...items.filter(({ id }) => !ids.has(id)), ...new Map(added.map((item) => [item.id, item])).values()];
}

function withFolders(record: AccountRecord, folders: Readonly<Record<string, StoredFolder>>): AccountRecord['folders'] {
  const valid = Object.entries(folders).flatMap(([refId, value]) => {
    const folder = isId(refId) ? storedFolder(value) : undefined;
    return folder ? [[refId, folder] as const] : [];
  });
  return valid.length === 0 ? record.folders : { ...record.folders, ...Object.fromEntries(valid) };
}

/** Keeps only the folders that news or recent materials lead to. */
function withoutUnusedFolders(record: AccountRecord): AccountRecord {
  const used = new Set(
    [...record.attention.filter(({ kind }) => kind === 'materials'), ...record.recentMaterials].map(
      ({ target }) => parseTarget(target)?.id,
    ),
  );
  const all = Object.entries(record.folders);
  const kept = all.filter(([refId]) => used.has(refId));
  return kept.length === all.length ? record : { ...record, folders: Object.fromEntries(kept) };
}

export function withNews(
  record: AccountRecord,
  items: readonly AttentionItem[],
  folders: Readonly<Record<string, StoredFolder>>,
): AccountRecord {
  const valid = taken(items, attentionRecord);
  if (valid.length === 0) return record;
  return withoutUnusedFolders({
    ...record,
    attention: withItems(record.attention, valid),
    folders: withFolders(record, folders),
  });
}

export function withRecentMaterials(
  record: AccountRecord,
  items: readonly RecentMaterial[],
  folders: Readonly<Record<string, StoredFolder>>,
): AccountRecord {
  const valid = taken(items, recentMaterial);
  if (valid.length === 0) return record;
  return withoutUnusedFolders({
    ...record,
    recentMaterials: withItems(record.recentMaterials, valid).sort(byAge).slice(-limits.recentMaterials),
    folders: withFolders(record, folders),
  });
}

/** Drops news and recent materials that are too old, or too many. */
export function withoutStale(record: AccountRecord, now: number): AccountRecord {
  const current = <Item extends { readonly firstSeen: number }>(items: readonly Item[], most: number): Item[] =>
    items
      .filter(({ firstSeen }) => isFresh(firstSeen, now))
      .sort(byAge)
      .slice(-most);
  const attention = current(record.attention, limits.attention);
  const recentMaterials = current(record.recentMaterials, limits.recentMaterials);
  const unchanged =
    attention.length === record.attention.length &&
    recentMaterials.length === record.recentMaterials.length &&
    recentMaterials.every((item, at) => item === record.recentMaterials[at]);
  return unchanged ? record : withoutUnusedFolders({ ...record, attention, recentMaterials });
}

/**
 * Drops the news of a kind whose mail, exam or file the platform no longer shows as new. Files in hidden folders may still
 * be there.
 */
export function withoutGone(
  record: AccountRecord,
  kind: Exclude<AttentionKind, 'notices'>,
  present: ReadonlySet<string>,
  hiddenFolders: ReadonlySet<string> = new Set(),
): AccountRecord {
  const isHidden = (target: string): boolean => {
    const refId = parseTarget(target)?.id ?? '';
    const above = record.folders[refId]?.path ?? [];
    return [refId, ...above.map((step) => step.refId)].some((id) => hiddenFolders.has(id));
  };
  const mayBeThere = ({ id, target }: RecentMaterial): boolean =>
    present.has(id) || (kind === 'materials' && isHidden(target));
  const attention = record.attention.filter((item) => item.kind !== kind || mayBeThere(item));
  const recentMaterials = kind === 'materials' ? record.recentMaterials.filter(mayBeThere) : record.recentMaterials;
  const unchanged =
    attention.length === record.attention.length && recentMaterials.length === record.recentMaterials.length;
  return unchanged ? record : withoutUnusedFolders({ ...record, attention, recentMaterials });
}

/** The trainee opened what this target names. */
export function withTargetSeen(record: AccountRecord, target: string): AccountRecord {
  const attention = record.attention.filter((item) => item.target !== target);
  return attention.length === record.attention.length ? record : withoutUnusedFolders({ ...record, attention });
}

export const withAllSeen = (record: AccountRecord): AccountRecord =>
  record.attention.length === 0 ? record : withoutUnusedFolders({ ...record, attention: [] });
