import { errorCode } from '../../errors';
import type { IliasClient } from '../client';
import { assertHasContents } from '../courses/containerPage';
import { endsReading, fetchContainerPage, isRefused } from './findExamFolders';
import type { ExamFolders } from './knownExams';

// What does not open has ended, or the platform is in trouble: only time tells.

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;
/** Background checks look more often than this. After a longer pause, trouble may have come anew: it hardly counts. */
const longestGap = 45 * minute;
const countedOfPause = 20 * minute;

/** What counts as gone has the number of the day since which it does, far below any time of today. */
const dayOf = (time: number): number => Math.floor(time / day);
const latestDay = 1_000_000;
/** It may come back: for so long it is tried again, all at once for who asks for fresh exams. */
const mostDaysGone = 28;

type ClosedSince = ExamFolders['closedSince'];

interface Look {
  readonly now: number;
  /** When somebody looked the last time. */
  readonly last?: number | undefined;
}

/** These did not open just now; only what has stayed so for an hour is gone. */
export function closedSince(
  refIds: readonly string[],
  { now, last = now }: Look,
  before: ClosedSince = {},
): ClosedSince {
  const unseen = now - last > longestGap ? now - last - countedOfPause : 0;
  const sinceOf = (earlier: number): number => {
    if (earlier <= latestDay) return earlier;
    // The clock may have been set back.
    const since = Math.min(earlier + unseen, now);
    return now - since < hour ? since : dayOf(now);
  };
  return Object.fromEntries(refIds.map((refId) => [refId, sinceOf(before[refId] ?? now)]));
}

export const isGone = ({ closedSince: closed }: ExamFolders, refId: string): boolean =>
  (closed[refId] ?? Infinity) <= latestDay;

/** What has been closed for a short time only. */
export const missingOf = (folders: ExamFolders): readonly string[] =>
  Object.keys(folders.closedSince).filter((refId) => !isGone(folders, refId));

/** What has gone lately. */
export const goneLately = (folders: ExamFolders, now: number): readonly string[] =>
  Object.entries(folders.closedSince)
    .filter(([refId, since]) => isGone(folders, refId) && dayOf(now) - since <= mostDaysGone)
    .map(([refId]) => refId);

/** Why this does not open just now; undefined where it does. */
async function failureOf(client: IliasClient, refId: string): Promise<unknown> {
  client.throwIfEnded();
  try {
    assertHasContents(await fetchContainerPage(client, refId), refId);
    return undefined;
  } catch (failure) {
    if (endsReading(client, failure)) throw failure;
    return failure;
  }
}

/** Without any answer, each of the others would keep everybody waiting for as long. */
const isSilent = (failure: unknown): boolean => errorCode(failure) === 'offline';

/** Tries these again. Answers undefined as soon as one opens, else those that the platform refused. */
async function refusedOf(client: IliasClient, refIds: readonly string[]): Promise<readonly string[] | undefined> {
  const refused: string[] = [];
  for (const refId of refIds) {
    const failure = await failureOf(client, refId);
    if (failure === undefined) return undefined;
    if (isSilent(failure)) break;
    if (isRefused(failure)) refused.push(refId);
  }
  return refused;
}

/** Which of these have not been deleted, and do not open. */
export async function closedOf(client: IliasClient, refIds: readonly string[]): Promise<readonly string[]> {
  const closed: string[] = [];
  for (const [at, refId] of refIds.entries()) {
    const failure = await failureOf(client, refId);
    if (isSilent(failure)) return [...closed, ...refIds.slice(at)];
    if (failure !== undefined && errorCode(failure) !== 'not-found') closed.push(refId);
  }
  return closed;
}

/** One of what has gone lately: another one in each half hour. */
function oneGoneLately(folders: ExamFolders, now: number): readonly string[] {
  const gone = goneLately(folders, now);
  const turn = Math.floor(now / (hour / 2)) % gone.length;
  return gone.slice(turn, turn + 1);
}

/**
 * Tries what is missing again, and in turn what has gone lately. Answers undefined as soon as something opens: it may
 * hold exams.
 */
export async function stillClosed(
  client: IliasClient,
  folders: ExamFolders,
  look: Look,
): Promise<ExamFolders | undefined> {
  const refused = await refusedOf(client, [...missingOf(folders), ...oneGoneLately(folders, look.now)]);
  const { closedSince: before } = folders;
  return refused && { ...folders, closedSince: { ...before, ...closedSince(refused, look, before) } };
}

/** Whether something opens that has gone lately. */
export async function hasOpenedAgain(client: IliasClient, folders: ExamFolders, now: number): Promise<boolean> {
  return (await refusedOf(client, goneLately(folders, now))) === undefined;
}
