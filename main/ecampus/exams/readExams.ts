import type { ExamRecord, ExamsProgress } from '../../../bridge/exams';
import { AppError } from '../../errors';
import { berlinInstant, todayInBerlin } from '../berlin';
import type { IliasClient } from '../client';
import { assertHasContents, isInfoPage } from '../courses/containerPage';
import type { Page } from '../page';
import { closedOf, closedSince, goneLately, hasOpenedAgain, isGone, missingOf, stillClosed } from './closedFolders';
import { parseExamListing } from './examListing';
import { isRepeated, withStatus } from './examStatus';
import {
  endsReading,
  fetchContainerPage,
  findExamFolders,
  IncompleteDiscoveryError,
  isRefused,
} from './findExamFolders';
import { knownExams, type ExamFolders, type ExamsKeeper, type KeptExams } from './knownExams';
import { without } from '../questions/pageRules';
import { readExamPages, withoutPeriod } from './readExamPages';

export interface ExamsReading {
  readonly exams: readonly ExamRecord[];
  /** Every course that was looked into could be read. */
  readonly foldersComplete: boolean;
  /** No earlier reading of this sign-in has come to its end. */
  readonly isFirst: boolean;
  readonly startedAt: number;
  /** The ref ids of exams that could not be listed before: their results may be old. */
  readonly passedOver: ReadonlySet<string>;
}

/** A reading with what only those need who asked for it. */
export interface WholeReading extends ExamsReading {
  /** The titles of courses that could not be read. */
  readonly unread: readonly string[];
}

interface Options {
  readonly keeper: ExamsKeeper;
  /** A course that cannot be read fails the reading. */
  readonly strict: boolean;
  readonly onProgress: (progress: ExamsProgress) => void;
  /** Whether exams that can no longer change are read again too; asked at the last moment. */
  readonly wantsFresh: () => boolean;
}

const day = 24 * 60 * 60 * 1000;
const mostExams = 60;

interface Listing {
  readonly exams: readonly ExamRecord[];
  /** The ref ids of tests that cannot be opened now. */
  readonly closed: ReadonlySet<string>;
  readonly unread: readonly string[];
  /** Known exams whose folder may only be out of reach for a while. */
  readonly missed: readonly ExamRecord[];
}

const byTitle = new Intl.Collator('de').compare;

/** The earliest exam first, those without a day last. */
function byExamDate(one: ExamRecord, other: ExamRecord): number {
  const [first, second] = [one.examDate ?? '9', other.examDate ?? '9'];
  if (first !== second) return first < second ? -1 : 1;
  return byTitle(one.title, other.title);
}

/**
 * The latest of these. A class's folder grows for years, and what is long over must not keep out what comes next; an exam
 * without a day may be today's.
 */
function latestOf(exams: Iterable<ExamRecord>, today = todayInBerlin()): readonly ExamRecord[] {
  const dayOf = ({ examDate = today }: ExamRecord): string => examDate;
  const sorted = [...exams].sort(byExamDate);
  return sorted.sort((one, other) => dayOf(other).localeCompare(dayOf(one))).slice(0, mostExams);
}

/**
 * The exams that are listed for the first time, though their day was over when the list was read last: it was full then,
 * or their folder did not open.
 */
function passedOverBy(
  kept: KeptExams | undefined,
  listed: readonly ExamRecord[],
  folders: ExamFolders | undefined,
): ReadonlySet<string> {
  const isFull = listed.length >= mostExams;
  const hasOpened = (refId: string): boolean => folders?.closedSince[refId] === undefined;
  if (!kept || (!isFull && !missingOf(kept.folders).some(hasOpened))) return new Set();
  const known = new Set(kept.exams.map(({ refId }) => refId));
  const knownFolders = new Set([...kept.folders.refIds, ...kept.exams.map(({ folderRefId }) => folderRefId)]);
  const lastDay = todayInBerlin(kept.checkedAt);
  const late = listed.filter(
    ({ refId, folderRefId, examDate = '' }) =>
      examDate < lastDay && !known.has(refId) && (isFull || !knownFolders.has(folderRefId)),
  );
  return new Set(late.map(({ refId }) => refId));
}

/** The exams on these pages of folders, by the folders' ref ids, and those known of folders that are missing. */
function listFolders(
  { baseUrl }: IliasClient,
  pages: ReadonlyMap<string, Page>,
  folders: ExamFolders,
  kept: KeptExams | undefined,
): Omit<Listing, 'unread'> {
  const exams = new Map<string, ExamRecord>();
  const closed = new Set<string>();
  for (const [folder, page] of pages) {
    const listing = parseExamListing(page, folder, baseUrl);
    for (const exam of listing.exams) {
      if (exams.has(exam.refId)) continue;
      exams.set(exam.refId, exam);
      if (listing.closed.has(exam.refId)) closed.add(exam.refId);
    }
  }
  // Which exams a closed course holds in its folders is not known: all that may be there stay.
  const mayBeMissed = ({ refId, folderRefId }: ExamRecord): boolean =>
    !exams.has(refId) && !pages.has(folderRefId) && !isGone(folders, folderRefId);
  const missed = missingOf(folders).length > 0 ? (kept?.exams.filter(mayBeMissed) ?? []) : [];
  return { exams: latestOf(exams.values()).toSorted(byExamDate), closed, missed };
}

/**
 * The folders' pages. Of those just found, some of which were read on the way, one of a class that has ended counts only
 * where there is no other.
 */
async function openFolders(
  client: IliasClient,
  refIds: readonly string[],
  found?: ReadonlyMap<string, Page>,
): Promise<ReadonlyMap<string, Page>> {
  const pages = new Map<string, Page>();
  let refusal: AppError | undefined;
  for (const refId of refIds) {
    client.throwIfEnded();
    try {
      const page = found?.get(refId) ?? (await fetchContainerPage(client, refId));
      // What says that it is closed is no trouble; if it was open before, there may be another in its place.
      if (!found) assertHasContents(page, refId);
      if (!isInfoPage(page)) pages.set(refId, page);
    } catch (failure) {
      if (!found || !isRefused(failure)) throw failure;
      refusal = failure;
    }
  }
  if (refusal && pages.size === 0) {
    // A closed folder and trouble look alike: nobody is told that the exams are not for them.
    throw new AppError('ecampus-unavailable', 'zUdirav opens no folder of exams.', { cause: refusal });
  }
  return pages;
}

async function findAndList(
  client: IliasClient,
  startedAt: number,
  kept: KeptExams | undefined,
  { strict, onProgress }: Options,
): Promise<Listing> {
  const known = knownExams(client);
  onProgress({ phase: 'discovering', current: 0, total: 0, exams: [] });
  const before = known.folders ?? kept?.folders;
  const missing = before ? missingOf(before) : [];
  const gone = before ? goneLately(before, startedAt) : [];
  // The dashboard that somebody read a minute ago may not lead to what has just opened again.
  const { refIds, unread, unopened, pages } = await findExamFolders(client, missing.length + gone.length > 0);
  if (unread.length > 0 && (strict || refIds.length === 0)) {
    throw new IncompleteDiscoveryError(unread, refIds.length > 0);
  }
  const opened = await openFolders(client, refIds, pages);
  // The dashboard may list a closed course without a link, or not at all. Where one could not be read, all that is known
  // stays anyway until the next search.
  const sought = before && unread.length === 0 ? [...before.refIds, ...missing, ...gone] : [];
  const read = [...pages].filter(([, page]) => !isInfoPage(page)).map(([refId]) => refId);
  const seen = new Set([...unopened, ...refIds, ...read]);
  const unseen = sought.filter((refId) => !seen.has(refId));
  const closed = [...unopened, ...refIds.filter((refId) => !opened.has(refId)), ...(await closedOf(client, unseen))];
  const folders = {
    refIds: [...opened.keys()],
    foundAt: startedAt,
    closedSince: closedSince(closed, { now: startedAt, last: kept?.checkedAt }, before?.closedSince),
  };
  known.folders = unread.length === 0 ? folders : undefined;
  return { ...listFolders(client, opened, folders, kept), unread };
}

/** The exams by name, from the folders that are known already where that is possible. */
async function listExams(
  client: IliasClient,
  startedAt: number,
  kept: KeptExams | undefined,
  options: Options,
): Promise<Listing> {
  const known = knownExams(client);
  const isUsable = ({ refIds, foundAt }: ExamFolders): boolean => refIds.length > 0 && startedAt - foundAt < day;
  const found = known.folders ?? kept?.folders;
  const look = { now: startedAt, last: kept?.checkedAt };
  const folders = found && isUsable(found) ? await stillClosed(client, found, look) : undefined;
  if (folders) {
    try {
      const pages = await openFolders(client, folders.refIds);
      known.folders = folders;
      return { ...listFolders(client, pages, folders, kept), unread: [] };
    } catch (failure) {
      // The folder may be gone, or another one has taken its place.
      const isOver = endsReading(client, failure);
      if (isOver || (known.folders && !isRefused(failure))) throw failure;
    }
  }
  const listing = await findAndList(client, startedAt, kept, options);
  // Where nothing is known yet, nothing stands in for what is missing: it gets a second chance at once.
  const isSure = kept !== undefined || !known.folders || (await stillClosed(client, known.folders, look)) !== undefined;
  return isSure ? listing : findAndList(client, startedAt, kept, options);
}

/** Passed, and nothing left to do: such an exam does not change any more. */
function isSettled({ info, result, error }: ExamRecord, now: number): boolean {
  if (error !== undefined || !info || info.player || result?.passed !== true) return false;
  const over = info.end !== undefined && Date.parse(info.end) < now;
  return over || (info.maxAttempts !== undefined && result.attempts.length >= info.maxAttempts);
}

/** What is remembered of a listed exam, as far as it still holds. */
function remembered(listed: ExamRecord, known: ExamRecord | undefined, closed: boolean, now: number): ExamRecord {
  const isSame = closed || (known?.infoUrl === listed.infoUrl && known.title === listed.title);
  if (!known?.info || known.error !== undefined || !isSame) return closed ? withStatus(listed, now) : listed;
  const { result, resultsUrl, readAt } = known;
  const info = isRepeated(known, listed, now) ? {} : known.info;
  const pages = {
    ...(result && { result }),
    ...(resultsUrl !== undefined && { resultsUrl }),
    ...(readAt !== undefined && { readAt }),
  };
  if (!closed) return withStatus({ ...listed, info, ...pages }, now);
  // It can be neither begun nor gone on with, whatever its page said when it was open.
  const still = without(info, 'player', 'availability');
  const asKnown = withStatus({ ...listed, info: still, ...pages }, now);
  if (asKnown.status !== 'open') {
    return info.player === 'resume' ? { ...asKnown, info: { attemptsMade: 1, ...still } } : asKnown;
  }
  // Closed in the middle of its period, it has another time than that.
  const { status } = withStatus({ ...listed, ...pages }, now);
  return { ...listed, info: withoutPeriod(still), ...pages, status };
}

/** Finds the exams and reads their pages. */
export async function readExams(client: IliasClient, options: Options): Promise<WholeReading> {
  const { keeper, onProgress, strict, wantsFresh } = options;
  const startedAt = Date.now();
  const known = knownExams(client);
  const account = await known.ofAccount(client, keeper);
  client.throwIfEnded();
  const keptExams = new Map(account?.kept?.exams.map((exam) => [exam.refId, exam]));
  const { exams: listed, closed, unread, missed } = await listExams(client, startedAt, account?.kept, options);

  const exams = new Map(
    listed.map((exam) => [exam.refId, remembered(exam, keptExams.get(exam.refId), closed.has(exam.refId), startedAt)]),
  );
  known.take([...exams.values()].filter(({ info, refId }) => info ?? closed.has(refId)));
  const settled = [...exams.values()].filter((exam) => {
    const age = startedAt - (exam.readAt ?? -Infinity);
    return !closed.has(exam.refId) && isSettled(exam, startedAt) && age >= 0 && age < day;
  });
  const toRead = [...exams.values()].filter((exam) => !closed.has(exam.refId) && !settled.includes(exam));

  let current = exams.size - toRead.length;
  const report = (phase: ExamsProgress['phase']): void =>
    onProgress({ phase, current, total: exams.size, exams: [...exams.values()] });
  const read = (chosen: readonly ExamRecord[]): Promise<void> =>
    readExamPages(client, chosen, startedAt, (exam) => {
      exams.set(exam.refId, exam);
      known.take([exam]);
      current++;
      report('details');
    });
  report('listing');
  await read(toRead);
  if (wantsFresh()) {
    const { folders } = known;
    // After long trouble, all exams that counted as gone come back with this, and not folder by folder.
    if (folders && folders.foundAt < startedAt && (await hasOpenedAgain(client, folders, startedAt))) {
      known.folders = { ...folders, foundAt: 0 };
      return readExams(client, options);
    }
    if (settled.length > 0) {
      current = exams.size - settled.length;
      await read(settled);
    }
  }

  client.throwIfEnded();
  const stillKnown = missed.map((exam) => withStatus(exam, startedAt));
  const all = latestOf([...exams.values(), ...stillKnown]).toSorted(byExamDate);
  const isFirst = !known.listed;
  known.replace(all);
  const foldersComplete = unread.length === 0;
  // Nobody has told yet of what was taken on the day of the last look, or since.
  const lastDay = berlinInstant(todayInBerlin(account?.kept?.checkedAt));
  const isOld = (refId: string): boolean =>
    !known.get(refId)?.result?.attempts.some(({ date = '' }) => date >= lastDay);
  const passedOver = new Set([...known.passedOver, ...passedOverBy(account?.kept, all, known.folders)].filter(isOld));
  known.passedOver = strict ? new Set() : passedOver;
  if (account && foldersComplete) {
    account.keep({
      exams: all.flatMap((exam) => (exam.error === undefined ? exam : (keptExams.get(exam.refId) ?? []))),
      checkedAt: startedAt,
      folders: known.folders ?? { refIds: [], foundAt: startedAt, closedSince: {} },
    });
  }
  return { exams: all, foldersComplete, isFirst, startedAt, passedOver, unread };
}
