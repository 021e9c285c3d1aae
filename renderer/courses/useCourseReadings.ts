import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { ContainerContents, DashboardCourse } from '../../bridge/courses';
import { errorText } from '../kit/texts/errorText';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useToast } from '../kit/useToast';
import { useWatched } from '../kit/watched';
import { missedAt, waysSoFar, type NewFiles, type VisitMarks } from './model/newFiles';
import { Readings, type Reading } from './Readings';

/** The trainee's own courses have no ref id. */
const home = '';

export interface CourseReadings {
  readonly courses: Reading<readonly DashboardCourse[]> | undefined;
  /** The open level; undefined at home and until it is asked for. */
  readonly level: Reading<ContainerContents> | undefined;
  readonly contentsOf: (refId: string) => ContainerContents | undefined;
  /** Reads what is on screen afresh. */
  readonly refresh: () => void;
  readonly forgetFailures: () => void;
}

interface Options {
  readonly active: boolean;
  readonly refId: string | undefined;
  readonly newFiles: NewFiles;
  /** The files marked as new on the open level. */
  readonly newHere: VisitMarks['files'];
}

/** What the platform answered. A list seen before is there at once; it is read again when it misses a new file. */
export function useCourseReadings({ active, refId, newFiles, newHere }: Options): CourseReadings {
  const t = useTexts();
  const toasts = useToast();
  const [{ dashboard, levels }] = useState(() => ({
    dashboard: new Readings(async () => {
      const answer = await window.api.getDashboard();
      // A favourite that is a file would open as an empty folder.
      return answer.ok ? { ...answer, data: answer.data.filter(({ isLeaf }) => !isLeaf) } : answer;
    }),
    levels: new Readings((id) => window.api.getContents(id)),
  }));
  const courses = useWatched(dashboard.known).get(home);
  const known = useWatched(levels.known);
  const level = refId === undefined ? undefined : known.get(refId);

  const contentsOf = useCallback((id: string) => known.get(id)?.data ?? undefined, [known]);

  const [lastWays, setWays] = useState(newFiles.ways);
  const ways = waysSoFar(lastWays, newFiles.ways);
  if (ways !== lastWays) setWays(ways);

  const open = refId === undefined ? courses : level;
  const noticedAt = missedAt(ways, refId, (refId === undefined ? courses?.data : level?.data?.items) ?? []);
  const outdated = open !== undefined && noticedAt > open.askedAt;
  const wanted = open === undefined || (active && outdated && !open.asking && !open.failure);
  const read = () => (refId === undefined ? dashboard.read(home, noticedAt) : levels.read(refId, noticedAt));
  const readWanted = useEffectEvent(read);
  useEffect(() => {
    if (wanted) void readWanted();
  }, [refId, wanted, noticedAt]);

  // Opening a folder makes its new files seen, once they are in the list.
  const listed = outdated ? null : level?.data;
  useEffect(() => {
    if (active && refId !== undefined && listed) void window.api.markTargetSeen(`folder:${refId}`);
  }, [active, refId, listed, newHere]);

  const refresh = async () => {
    const failure = await read();
    // What is known stays on screen, so that only a toast can tell.
    if (!failure || !open?.data || awaitsSignIn(failure) || failure.code === 'session-changed') return;
    toasts.error(t(refId === undefined ? 'courses.loadFailed' : 'courses.folderFailed'), {
      detail: errorText(failure),
    });
  };

  useRetryAfterSignIn(awaitsSignIn(courses?.failure), () => void dashboard.read(home));
  useRetryAfterSignIn(awaitsSignIn(level?.failure), () => void read());

  return {
    courses,
    level,
    contentsOf,
    refresh: () => void refresh(),
    forgetFailures: () => {
      // Where there are no courses yet, the screen says so and offers to try again; a new sign-in does so by itself.
      if (courses?.data && !awaitsSignIn(courses.failure)) dashboard.forgetFailures();
      levels.forgetFailures();
    },
  };
}
