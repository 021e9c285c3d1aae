import type { FolderStep } from '../../../bridge/navigation';
import type { DailyPreferences } from '../../../bridge/today';
import type { OnboardingState, Source } from '../../../bridge/workspace';
import { all, isTime } from '../values';
import { limits, type AccountRecord, type MaterialsScanMark, type ZuzChatFiles } from './accountRecord';
import {
  folderStep,
  isFavoriteId,
  isId,
  isStockId,
  materialsScanMark,
  onboardingAnswer,
  zuzChatFiles,
} from './readRecord';

const same = <Item>(one: readonly Item[], other: readonly Item[]): boolean =>
  one.length === other.length && one.every((item, at) => item === other[at]);

/** An exam's id as it is stored: without the outcome, so that only a new attempt is news after a restart. */
export const storedId = (id: string): string => (id.startsWith('exam:') ? id.split(':').slice(0, 3).join(':') : id);

/** Keeps what a background check has seen, the oldest first. */
export function withStock(record: AccountRecord, source: Source, ids: Iterable<string>): AccountRecord {
  const stock = [...new Set([...ids].map(storedId).filter((id) => isStockId(source, id)))].slice(-limits.stock);
  const known = record.stocks[source];
  return known && same(known, stock) ? record : { ...record, stocks: { ...record.stocks, [source]: stock } };
}

/** Keeps the folders inside a course or folder. */
export function withCourseLevel(
  record: AccountRecord,
  refId: string,
  folders: readonly FolderStep[],
  at: number,
): AccountRecord {
  const steps = all(folders.slice(0, limits.foldersOfLevel), folderStep);
  if (!isId(refId) || !isTime(at) || !steps) return record;
  const known = record.courseTree[refId]?.folders;
  const words = (list: readonly FolderStep[]): string[] => list.flatMap((step) => [step.refId, step.title, step.type]);
  if (known && same(words(known), words(steps))) return record;
  const levels = Object.entries({ ...record.courseTree, [refId]: { at, folders: steps } });
  return {
    ...record,
    courseTree: Object.fromEntries(levels.sort(([, one], [, other]) => one.at - other.at).slice(-limits.courseLevels)),
  };
}

/** Keeps that the courses are too large to be looked through; null when they are not. */
export function withMaterialsScan(record: AccountRecord, scan: MaterialsScanMark | null): AccountRecord {
  const known = record.materialsScan;
  if (!scan) return known ? { ...record, materialsScan: null } : record;
  const mark = materialsScanMark(scan);
  if (!mark || (known?.detectedAt === mark.detectedAt && known.limit === mark.limit)) return record;
  return { ...record, materialsScan: mark };
}

const fileTypesOf = (files: ZuzChatFiles): readonly string[] => (files.state === 'on' ? files.types.flat() : []);

/** Keeps which files the assistant takes. */
export function withZuzChatFiles(record: AccountRecord, value: ZuzChatFiles): AccountRecord {
  const known = record.zuzChatFiles;
  const files = zuzChatFiles(value);
  if (!files || (known?.state === files.state && same(fileTypesOf(known), fileTypesOf(files)))) return record;
  return { ...record, zuzChatFiles: files };
}

/** Keeps what became of the first steps; once completed, they stay so. */
export function withOnboarding(record: AccountRecord, state: OnboardingState, at: number): AccountRecord {
  const known = record.onboarding?.state;
  const answer = onboardingAnswer({ state, at });
  return !answer || known === state || known === 'completed' ? record : { ...record, onboarding: answer };
}

export function withDailyPreferences(record: AccountRecord, daily: DailyPreferences): AccountRecord {
  const { weather, city, digest, motion } = record.daily;
  const unchanged =
    weather === daily.weather && city === daily.city && digest === daily.digest && motion === daily.motion;
  return unchanged ? record : { ...record, daily };
}

export function withMailFavorite(record: AccountRecord, id: string, on: boolean): AccountRecord {
  const known = record.mailFavorites;
  if (!isFavoriteId(id) || known.includes(id) === on) return record;
  const favorites = on ? [...known, id].slice(-limits.mailFavorites) : known.filter((favorite) => favorite !== id);
  return { ...record, mailFavorites: favorites };
}
