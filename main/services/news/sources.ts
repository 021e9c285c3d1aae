import type { IliasClient } from '../../ecampus/client';
import type { ExamsKeeper } from '../../ecampus/exams/knownExams';
import type { SessionLease } from '../../session';
import type { materialsCapability, SourceReporter } from '../workspace/backgroundChecks';
import {
  IncompleteReadError,
  isUnread,
  type CourseFileScan,
  type ExamsListing,
  type InboxListing,
} from '../workspace/sourceReadings';
import type { Poll, PollOptions } from './backgroundPoller';
import { filesFound, mailsFound, resultsFound, type Found } from './newsEvents';

// What each background check reads. Each is made for one sign-in and remembers what belongs to that alone.

const loadExams = () => import('../../ecampus/exams/exams');

interface Reading<Result> {
  readonly read: (client: IliasClient) => Promise<Result>;
  /** Fails when the reading does not say enough. */
  readonly found: (reading: Result) => readonly Found[] | Promise<readonly Found[]>;
  readonly allowed?: (options: PollOptions) => Promise<boolean>;
  /** What somebody else has read a moment ago, and reported. */
  readonly known?: (client: IliasClient) => Promise<Result | undefined>;
}

function poll<Result>(
  lease: SessionLease,
  report: SourceReporter<Result>,
  { read, found, allowed, known }: Reading<Result>,
): Poll {
  return async (options) => {
    const { client } = lease;
    const isOver = (): boolean => !lease.isCurrent() || client?.getSession()?.status !== 'authenticated';
    if (!client || isOver()) return undefined;
    if (allowed && (!(await allowed(options)) || isOver())) return undefined;
    const earlier = await known?.(client);
    if (earlier) {
      try {
        return await found(earlier);
      } catch {
        // It says too little: the platform is asked.
      }
    }
    report.started();
    try {
      const reading = await read(client);
      const events = await found(reading);
      report.finished(reading);
      return events;
    } catch (failure) {
      report.failed(failure);
      throw failure;
    }
  };
}

export const inboxPoll = (lease: SessionLease, report: SourceReporter<InboxListing>): Poll =>
  poll(lease, report, {
    read: async (client) => (await import('../../ecampus/mail/listFolder')).getInbox(client),
    found: mailsFound,
  });

export function examsPoll(
  lease: SessionLease,
  report: SourceReporter<ExamsListing>,
  { keeper, recentMs }: { readonly keeper: ExamsKeeper; readonly recentMs: number },
): Poll {
  return poll(lease, report, {
    read: async (client) => (await loadExams()).getExamsReading(client, { keeper, requireAllFolders: true }),
    known: async (client) => {
      const recent = (await loadExams()).recentExams(client, recentMs);
      // An exam that failed in the first reading may come with the next.
      return recent?.isFirst && recent.exams.some(isUnread) ? undefined : recent;
    },
    found: resultsFound,
  });
}

/** What stays closed for longer is no trouble: a little less than the time from one half-hourly check to the next. */
const longestTroubleMs = 25 * 60_000;

export function materialsPoll(
  lease: SessionLease,
  report: SourceReporter<CourseFileScan>,
  capability: ReturnType<typeof materialsCapability>,
): Poll {
  /** Old files of a folder that opens later are no news: somebody must have seen all folders before. */
  let sawAll = false;
  let isFirst = true;
  /** Since when the folders have been closed that did not open in the last walk. */
  let closedSince: ReadonlyMap<string, number> = new Map();
  /** The walk stopped at its limit: the next one would, too. */
  let stopped = false;
  return poll(lease, report, {
    allowed: async ({ retry = false }) => retry || (!stopped && !(await capability.tooLarge())),
    read: async (client) => {
      const { getCourseFiles } = await import('../../ecampus/files/courseFiles');
      const now = performance.now();
      const { closedFolders, ...scan } = await getCourseFiles(client);
      // Trouble looks the same, however often somebody asks: only what stays closed holds no files for this person.
      const sinceOf = (refId: string): number => closedSince.get(refId) ?? now;
      const doubtfulFolders = closedFolders.filter(({ refId }) => now - sinceOf(refId) < longestTroubleMs);
      closedSince = new Map(closedFolders.map(({ refId }) => [refId, sinceOf(refId)]));
      return { ...scan, doubtfulFolders };
    },
    found: async (scan) => {
      const { folderCount = 0, truncated, unreadFolders } = scan;
      if (truncated) {
        stopped = true;
        capability.foundTooLarge(folderCount);
        const until = lease.account() === undefined ? ' or signs in again' : '';
        throw new IncompleteReadError(
          `The scan of the courses stopped at its limit of ${folderCount} folder pages; the check reads them again only when the student tries again${until}.`,
          'too-large',
        );
      }
      if (unreadFolders.length === 0) {
        sawAll = true;
        stopped = false;
        capability.foundAvailable();
      }
      // A folder that fails once may come with the next walk, but one that never opens must not hide the others' files.
      const mayMiss = sawAll || (!isFirst && (await capability.knowsEarlier()));
      isFirst = false;
      if (!mayMiss) {
        throw new IncompleteReadError(`zUdirav did not show every folder (${unreadFolders.length} could not be read).`);
      }
      return filesFound(scan);
    },
  });
}
