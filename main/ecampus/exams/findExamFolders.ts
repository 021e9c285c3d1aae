import type { DashboardCourse } from '../../../bridge/courses';
import { AppError, errorCode } from '../../errors';
import type { IliasClient } from '../client';
import { assertContainerPage } from '../courses/containerPage';
import { repositoryViewUrl } from '../courses/contents';
import { fetchDashboardCourses, isCourseOrGroup } from '../courses/dashboard';
import { parseRepositoryContents } from '../courses/folderPage';
import { refIdOf } from '../courses/objectLinks';
import type { Page } from '../page';
import { listText } from '../values';
import { knownExams } from './knownExams';

/** What exams and their folders are called. */
const examWord = /pr(?:ü|ue)fung|klausur|(?<![\p{L}\d])exam/iu;
/** What prepares for exams may hold some to practise with, but does not tell where the exams are. */
const preparation = /vorb|training|preparation/iu;
/** Nor does what is about other exams only. A class's own may be named beside them: "Klausuren und Probeklausuren". */
const otherExams = /probe|(?:ü|ue)bungs|\p{L}(?:ü|ue)bung|ordnung|ihk|(?:abschluss|zwischen)pr(?:ü|ue)fung(?!en)/iu;
const tellsOfExams = (title: string): boolean =>
  !preparation.test(title) &&
  title.split(/\sund\s|[&+,/()]/iu).some((part) => examWord.test(part) && !otherExams.test(part));
const mostContainers = 12;
/** The platform leads there in place of what it does not open. */
const repositoryTop = '1';

/** Some courses could not be read, so that exams may be missing. */
export class IncompleteDiscoveryError extends Error {
  override readonly name = 'IncompleteDiscoveryError';
  constructor(
    unread: readonly string[],
    /** Whoever does without the unread courses could have gone on. */
    readonly strictOnly: boolean,
  ) {
    super(`zUdirav did not show every course while looking for the exams folder (${listText(unread)}).`);
  }
}

/** Whether a failure ends the whole reading, and not only the part in which it came. */
export const endsReading = (client: IliasClient, failure: unknown): boolean =>
  client.signal?.aborted === true || errorCode(failure) === 'session-expired';

/** The platform says that this cannot be opened: no use in asking again. */
export const isRefused = (failure: unknown): failure is AppError =>
  failure instanceof AppError && ['forbidden', 'not-found'].includes(failure.code);

/** The page of a course, group or folder; it may have moved. */
export async function fetchContainerPage(client: IliasClient, refId: string): Promise<Page> {
  const page = await client.fetchIliasPage(repositoryViewUrl(client, refId));
  assertContainerPage(page, refId);
  if (refIdOf(page.url) === repositoryTop) throw new AppError('forbidden', `zUdirav did not open ref_id ${refId}.`);
  return page;
}

interface FoundFolders {
  readonly refIds: readonly string[];
  /** The titles of courses that could not be read. */
  readonly unread: readonly string[];
  /** The ref ids of courses that did not open, for whatever reason. */
  readonly unopened: readonly string[];
  /** The pages that were read on the way, by ref id. */
  readonly pages: ReadonlyMap<string, Page>;
}

/** The platform has no list of exams: the folders that hold them are found by their names. */
export async function findExamFolders(client: IliasClient, afresh: boolean): Promise<FoundFolders> {
  const listed = await fetchDashboardCourses(client, !afresh);
  const entries = listed.filter(({ id, isLeaf }) => /^\d+$/.test(id) && !isLeaf);
  const named = entries.filter(({ title }) => examWord.test(title.normalize('NFC')));
  if (named.some(({ title }) => tellsOfExams(title.normalize('NFC')))) {
    return { refIds: named.map(({ id }) => id), unread: [], unopened: [], pages: new Map() };
  }

  const refIds = new Set<string>();
  const unread = new Map<string, string>();
  const refused = new Map<string, string>();
  const pages = new Map<string, Page>();
  let opened = 0;
  const lookInto = async ({ id, title }: DashboardCourse): Promise<void> => {
    opened++;
    try {
      const page = await fetchContainerPage(client, id);
      pages.set(id, page);
      for (const item of parseRepositoryContents(page, client.baseUrl, id)) {
        if (!/^\d+$/.test(item.id) || !examWord.test(item.title)) continue;
        if (['fold', 'grp', 'crs'].includes(item.type)) refIds.add(item.id);
        else if (item.type === 'tst') refIds.add(id);
      }
    } catch (failure) {
      if (endsReading(client, failure)) throw failure;
      // It has just been closed, or the platform is in trouble.
      (isRefused(failure) ? refused : unread).set(id, title);
    }
  };
  const others = entries.filter((entry) => !named.includes(entry));
  for (const pass of [others.filter(isCourseOrGroup), others.filter((entry) => !isCourseOrGroup(entry))]) {
    for (const entry of pass) {
      if (opened >= mostContainers) break;
      client.throwIfEnded();
      await lookInto(entry);
    }
    if (refIds.size > 0 || unread.size > 0) break;
  }
  for (const entry of named) {
    client.throwIfEnded();
    await lookInto(entry);
    if (pages.has(entry.id)) refIds.add(entry.id);
  }
  // Where none opens at all, nobody takes the exams that are known for gone.
  const mayHideExams = pages.size === 0 && knownExams(client).hasExams;
  return {
    refIds: [...refIds],
    unread: [...(mayHideExams ? refused.values() : []), ...unread.values()],
    unopened: [...refused.keys(), ...unread.keys()],
    pages,
  };
}
