import type { RepositoryItem } from '../../../bridge/courses';
import type { CurriculumCandidate, CurriculumSearch } from '../../../bridge/plan';
import { AppError } from '../../errors';
import { inTime } from '../../network/inTime';
import type { IliasClient } from '../client';
import { getLinkedRepositoryContents } from '../courses/contents';
import { fetchDashboardCourses } from '../courses/dashboard';
import type { FetchedFile } from '../files/fetchFile';
import { perClient } from '../memory';
import { SharedReads } from '../sharedRead';
import type { FoundCandidate } from './candidates';
import { mostCourses, searchableCourses, type ListedCourse } from './courses';
import { Recent, remembered } from './recent';
import { searchCourse } from './searchCourse';
import { courseFolder, type SearchFolder } from './searchFolders';

const forMs = 5 * 60_000;
const limits = { focused: { folders: 12, ms: 15_000 }, extended: { folders: 80, ms: 45_000 } } as const;
const mostDownloads = 2;

/** Waits no longer than the signal allows; the work itself goes on. */
const untilAborted = <Result>(signal: AbortSignal, work: Promise<Result>): Promise<Result> =>
  new Promise((resolve, reject) => {
    const end = (): void => reject(signal.reason as Error);
    if (signal.aborted) end();
    signal.addEventListener('abort', end, { once: true });
    void work.then(resolve, reject).finally(() => signal.removeEventListener('abort', end));
  });

interface Found {
  readonly search: CurriculumSearch;
  readonly documents: readonly FoundCandidate[];
}

/** Whether asking again would find the same: what could not be read then may be there by now. */
const isSettled = ({ search: { courses, issues } }: Found): boolean => courses.length > 0 && issues.length === 0;

/**
 * Finds what could be a course plan in the courses of one sign-in, and remembers for a while what it has read. Only files that
 * it has proposed itself can be downloaded.
 */
export class CurriculumDiscovery {
  readonly #running = new SharedReads<Found>();
  readonly #found = new Recent<Found>({ forMs, most: 2 * mostCourses + 1 });
  readonly #lists = new Recent<Promise<readonly ListedCourse[]>>({ forMs, most: 1 });
  readonly #folders = new Recent<Promise<readonly RepositoryItem[]>>({
    forMs,
    most: mostCourses * limits.extended.folders,
  });
  readonly #documents = new Recent<Promise<FetchedFile>>({ forMs, most: 3 });
  #downloads = 0;
  /** The dashboard that others have read lately is good enough, unless it listed no course. */
  #sharesDashboard = true;

  constructor(private readonly client: IliasClient) {}

  /** The person's courses, or what could be the plan of one of them. */
  async discover(signal: AbortSignal, courseId?: string, extended = false): Promise<CurriculumSearch> {
    if (courseId !== undefined && !/^\d{1,12}$/.test(courseId)) throw new AppError('invalid-input', 'Invalid course.');
    const scope = extended ? 'extended' : 'focused';
    const key = courseId === undefined ? 'courses' : `${courseId}:${scope}`;
    const { search } = await this.#running.join(key, async () => {
      const known = this.#found.get(key);
      if (known && isSettled(known)) return known;
      const late = new AppError('cancelled', 'Course discovery interrupted.');
      const found = await inTime({ ms: limits[scope].ms, late, signal }, async (within) => {
        const courses = await untilAborted(within, this.#listCourses());
        return courseId === undefined ? listOf(courses) : this.#search(courses, courseId, scope, within);
      });
      signal.throwIfAborted();
      this.#found.set(key, found);
      return found;
    });
    return structuredClone(search);
  }

  /** A file that a search of the course has proposed lately. */
  candidate(courseId: string, fileId: string): CurriculumCandidate | undefined {
    return structuredClone(this.#proposed(courseId, fileId)?.candidate);
  }

  /** What the download gives for the link of a proposed file; a file that is chosen again is not fetched again. */
  async selectedPdf(
    courseId: string,
    fileId: string,
    download: (link: string) => Promise<FetchedFile>,
  ): Promise<FetchedFile> {
    const proposed = this.#proposed(courseId, fileId);
    if (!proposed) throw new AppError('forbidden', 'No advertised download for this course.');
    return remembered(this.#documents, `${courseId}:${fileId}`, async () => {
      if (this.#downloads >= mostDownloads) {
        throw new AppError('invalid-input', 'Two selected documents are already being prepared.');
      }
      this.#downloads++;
      try {
        return await download(proposed.link);
      } finally {
        this.#downloads--;
      }
    });
  }

  #proposed(courseId: string, fileId: string): FoundCandidate | undefined {
    return (['focused', 'extended'] as const)
      .flatMap((scope) => this.#found.get(`${courseId}:${scope}`)?.documents ?? [])
      .find(({ candidate }) => candidate.id === fileId);
  }

  async #listCourses(): Promise<readonly ListedCourse[]> {
    const courses = await remembered(this.#lists, 'courses', async () =>
      searchableCourses(await fetchDashboardCourses(this.client, this.#sharesDashboard), this.client.baseUrl),
    );
    this.#sharesDashboard = courses.length > 0;
    if (courses.length === 0) this.#lists.clear();
    return courses;
  }

  async #search(
    courses: readonly ListedCourse[],
    courseId: string,
    scope: 'focused' | 'extended',
    within: AbortSignal,
  ): Promise<Found> {
    const list = listOf(courses).search;
    const listed = courses.slice(0, mostCourses).find(({ course: { id } }) => id === courseId);
    if (!listed) throw new AppError('forbidden', 'The course was not listed for this account.');
    const { candidates, issues, pages, skipped } = await searchCourse(courseFolder(listed.course, listed.link), {
      origin: this.client.baseUrl,
      extended: scope === 'extended',
      mostFolders: limits[scope].folders,
      isOtherCourse: (id) => id !== courseId && courses.some(({ course }) => course.id === id),
      isTimeUp: () => within.aborted,
      read: (folder) => untilAborted(within, this.#read(folder, within)),
    });
    const search: CurriculumSearch = {
      ...list,
      candidates: candidates.map(({ candidate }) => candidate),
      complete: issues.length === 0 && !skipped,
      issues,
      pages,
      scope,
      moreAvailable: issues.length > 0 || skipped,
    };
    return { search, documents: candidates };
  }

  async #read(folder: SearchFolder, within: AbortSignal): Promise<readonly RepositoryItem[]> {
    // Another search may be reading it, and end before this one.
    const known = await this.#folders.get(folder.id)?.catch(() => undefined);
    if (known) return known;
    return remembered(this.#folders, folder.id, () => getLinkedRepositoryContents(this.client, folder.link, within));
  }
}

function listOf(courses: readonly ListedCourse[]): Found {
  const issues = courses.length > mostCourses ? (['limit'] as const) : [];
  const search: CurriculumSearch = {
    courses: courses.slice(0, mostCourses).map(({ course }) => course),
    candidates: [],
    complete: issues.length === 0,
    issues,
    pages: 0,
    checkedAt: new Date().toISOString(),
    scope: 'courses',
  };
  return { search, documents: [] };
}

/** The search of a sign-in; the next one begins with nothing. */
export const curriculumDiscovery = perClient((client) => new CurriculumDiscovery(client));
