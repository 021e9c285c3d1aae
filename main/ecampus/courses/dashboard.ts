import type { DashboardCourse } from '../../../bridge/courses';
import { learnAccountId } from '../account/accountId';
import { parseAccountIdHint } from '../account/accountPages';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { SharedRead } from '../sharedRead';
import { dashboardPath } from '../urls';
import { assertDashboard, parseDashboardCourses } from './dashboardPage';

interface DashboardRead {
  readonly courses: SharedRead<readonly DashboardCourse[]>;
  readonly startedAt: number;
  done: boolean;
}

const sharedForMs = 2 * 60_000;
const memoryOf = perClient((): { read?: DashboardRead | undefined } => ({}));

/**
 * The person's courses and groups. Several features want them at nearly the same time: a running read is always joined,
 * a finished one serves for two minutes those that allow it.
 */
export async function fetchDashboardCourses(
  client: IliasClient,
  shareFinished: boolean,
): Promise<readonly DashboardCourse[]> {
  const memory = memoryOf(client);
  const known = memory.read;
  const isFresh = known && Date.now() - known.startedAt < sharedForMs;
  const read = known && (!known.done || (shareFinished && isFresh)) ? known : startRead(client, memory);
  return structuredClone(await read.courses.join());
}

function startRead(client: IliasClient, memory: { read?: DashboardRead | undefined }): DashboardRead {
  const courses = new SharedRead(async () => {
    try {
      const page = await client.fetchIliasPage(client.baseUrl + dashboardPath);
      assertDashboard(page);
      read.done = true;
      // It tells by the way who is signed in, which otherwise takes a request of its own.
      learnAccountId(client, parseAccountIdHint(page));
      return parseDashboardCourses(page, client.baseUrl);
    } catch (failure) {
      if (memory.read === read) memory.read = undefined;
      throw failure;
    }
  });
  const read: DashboardRead = { courses, startedAt: Date.now(), done: false };
  memory.read = read;
  return read;
}

/** The person's courses and groups as they are now. */
export function getCourses(client: IliasClient): Promise<readonly DashboardCourse[]> {
  client.assertAuthenticated();
  return fetchDashboardCourses(client, false);
}

/** What a course's icon says that it is; empty where that is something else. */
export const iconType = ({ type }: Pick<DashboardCourse, 'type'>): 'crs' | 'grp' | '' => type ?? '';

export const isCourseOrGroup = (course: Pick<DashboardCourse, 'type'>): boolean => iconType(course) !== '';
