import { createHash } from 'node:crypto';
import type { ClassNotices } from '../../../bridge/class';
import type { ClassBuildings } from '../../../bridge/workspace';
import type { AccountRecord, ClassPageRecord } from './accountRecord';
import { buildingsOf, isFingerprint, isId, noticeParts, shortTitle } from './readRecord';

export interface ReadClassPage {
  readonly refId: string;
  readonly title: string;
  readonly buildings: ClassBuildings;
  readonly noticesFingerprint: string;
  readonly noticesParts: readonly string[];
}

/** A reading of the class page, as far as it is remembered. */
export type ClassNoticesReading = Pick<ClassNotices, 'group' | 'buildings' | 'announcements'> & {
  readonly representatives: readonly { readonly name: string }[];
};

const fingerprint = (text: string): string => createHash('sha256').update(text).digest('hex').slice(0, 16);

/** Announcements and names are remembered as fingerprints only. */
export const classPageOf = ({
  group,
  buildings,
  announcements,
  representatives,
}: ClassNoticesReading): ReadClassPage => ({
  refId: group.refId,
  title: group.title,
  buildings,
  noticesFingerprint: fingerprint(JSON.stringify([announcements, representatives.map(({ name }) => name)])),
  noticesParts: announcements.map(fingerprint),
});

/** Keeps a reading of the class page; other notices than at the last reading of the same class are news. */
export function withClassPage(record: AccountRecord, page: ReadClassPage, at: number): AccountRecord {
  const { refId, noticesFingerprint } = page;
  if (!isId(refId) || !isFingerprint(noticesFingerprint)) return record;
  const previous = record.classPage?.refId === refId ? record.classPage : undefined;
  const changed = previous !== undefined && previous.noticesFingerprint !== noticesFingerprint;
  const noticesParts = noticeParts(page.noticesParts);
  const classPage: ClassPageRecord = {
    refId,
    title: shortTitle(page.title) || (previous?.title ?? ''),
    buildings: buildingsOf(page.buildings),
    noticesFingerprint,
    noticesChangedAt: changed ? at : (previous?.noticesChangedAt ?? null),
    noticesParts,
    noticesChangedParts: changed
      ? newParts(previous.noticesParts, noticesParts)
      : (previous?.noticesChangedParts ?? []),
    readAt: at,
  };
  if (previous && !changed) return { ...record, classPage };
  // Older news of notices are outdated, or of another class, whose page nobody can open any more.
  const attention = record.attention.filter(({ kind }) => kind !== 'notices');
  const target = `class:${refId}`;
  const news = { id: `notices:${noticesFingerprint}`, kind: 'notices', target, firstSeen: at } as const;
  return { ...record, classPage, attention: changed ? [...attention, news] : attention };
}

const newParts = (before: readonly string[], now: readonly string[]): readonly string[] =>
  before.length === 0 ? [] : now.filter((part) => !before.includes(part));
