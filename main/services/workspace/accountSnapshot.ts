import type { ExamRecord } from '../../../bridge/exams';
import { parseTarget, targetText, type FolderStep } from '../../../bridge/navigation';
import type { AccountSnapshot, AttentionEntry, RecentItem } from '../../../bridge/workspace';
import type { AccountRecord, AttentionItem } from './accountRecord';
import { isFresh } from './newsChanges';
import type { SourceSnapshots } from './sourceSnapshots';

type Known = Pick<SourceSnapshots, 'unreadMail' | 'exam' | 'file' | 'folderPath'>;

/** The way to a folder, down to the folder itself: as last seen, else as remembered. */
export function folderPath(
  refId: string,
  known: Known,
  record: AccountRecord | undefined,
): readonly FolderStep[] | undefined {
  const stored = record?.folders[refId];
  return known.folderPath(refId) ?? (stored && [...stored.path, { refId, title: stored.title, type: stored.type }]);
}

/** An exam in a few words. */
export const examLabel = ({ title, moduleCode, moduleName }: ExamRecord): string =>
  moduleCode ? [moduleCode, moduleName].filter(Boolean).join(' · ') : title;

const idOf = (target: string): string => parseTarget(target)?.id ?? '';
const fileOf = (materialId: string): string => materialId.slice('material:'.length);

function attentionEntry(item: AttentionItem, known: Known, record: AccountRecord): AttentionEntry {
  const { id, target, firstSeen, kind } = item;
  const base = { id, target, firstSeen };
  switch (kind) {
    case 'mail': {
      const mail = known.unreadMail(idOf(target));
      return { ...base, kind, ...(mail ? { sender: mail.sender, subject: mail.subject } : {}) };
    }
    case 'exams': {
      const exam = known.exam(idOf(target));
      return { ...base, kind, ...(exam ? { exam: examLabel(exam) } : {}) };
    }
    case 'materials': {
      const file = known.file(fileOf(id));
      const path = folderPath(idOf(target), known, record);
      const folder = path?.at(-1);
      return {
        ...base,
        kind,
        ...(file ? { file: file.title } : {}),
        ...(path && folder ? { folder: { refId: folder.refId, title: folder.title, path } } : {}),
      };
    }
    case 'notices':
      return { ...base, kind };
  }
}

const mostRecentItems = 8;

/** The folders in which files came lately, the newest first. */
export function recentItems(record: AccountRecord, known: Known, now: number): readonly RecentItem[] {
  const unopened = new Set(record.attention.filter(({ kind }) => kind === 'materials').map(({ id }) => id));
  const fresh = record.recentMaterials.filter(({ firstSeen }) => isFresh(firstSeen, now));
  const itemOf = (refId: string): RecentItem => {
    const materials = fresh.filter(({ target }) => idOf(target) === refId);
    const [only, ...others] = materials;
    return {
      key: `material|${refId}`,
      kind: 'material',
      target: targetText({ kind: 'folder', id: refId }),
      folder: folderPath(refId, known, record)?.at(-1)?.title ?? null,
      file: (only && others.length === 0 && known.file(fileOf(only.id))?.title) || null,
      files: materials.length,
      at: Math.max(...materials.map(({ firstSeen }) => firstSeen)),
      atKind: 'observed',
      state: materials.some(({ id }) => unopened.has(id)) ? 'new' : 'seen',
    };
  };
  return [...new Set(fresh.map(({ target }) => idOf(target)))]
    .map(itemOf)
    .sort((one, other) => other.at - one.at || (one.key < other.key ? -1 : 1))
    .slice(0, mostRecentItems);
}

/** What the window shows of the account's record, with the names that are known now. */
export function accountSnapshot(record: AccountRecord, known: Known, now: number): AccountSnapshot {
  const { classPage, zuzChatFiles } = record;
  return {
    attention: record.attention
      .toSorted((one, other) => other.firstSeen - one.firstSeen)
      .map((item) => attentionEntry(item, known, record)),
    recent: recentItems(record, known, now),
    berichtsheft: record.berichtsheft,
    classPage: classPage && {
      refId: classPage.refId,
      buildings: classPage.buildings,
      noticesChangedAt: classPage.noticesChangedAt,
      noticesChangedParts: classPage.noticesChangedParts,
      readAt: classPage.readAt,
    },
    zuzChatExtensions: zuzChatFiles?.state === 'on' ? zuzChatFiles.types.map(([extension]) => extension) : [],
    onboarding: record.onboarding?.state ?? 'new',
  };
}
