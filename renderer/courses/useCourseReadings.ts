import { useCallback, useEffect, useState } from 'react';
import type { ContainerContents, DashboardCourse } from '../../bridge/courses';
import { errorText } from '../kit/texts/errorText';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useToast } from '../kit/useToast';
import { useWatched } from '../kit/watched';
import type { NewFiles } from './model/newFiles';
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
}

/** What the platform answered. A level seen before is there at once; it is read again when new files came. */
export function useCourseReadings({ active, refId, newFiles }: Options): CourseReadings {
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

  useEffect(() => void dashboard.read(home), [dashboard]);

  const noticedAt = newFiles.noticedAt.get(refId ?? home) ?? 0;
  const outdated = level !== undefined && noticedAt > level.askedAt;
  const wanted = level === undefined || (active && outdated && !level.asking && !level.failure);
  useEffect(() => {
    if (refId !== undefined && wanted) void levels.read(refId, noticedAt);
  }, [levels, refId, wanted, noticedAt]);

  // Opening a folder makes its new files seen, once they are in the list.
  const listed = outdated ? null : level?.data;
  useEffect(() => {
    if (active && refId !== undefined && listed) void window.api.markTargetSeen(`folder:${refId}`);
  }, [active, refId, listed]);

  const refresh = async () => {
    const before = refId === undefined ? courses : level;
    const failure = await (refId === undefined ? dashboard.read(home) : levels.read(refId, noticedAt));
    // What is known stays on screen, so that only a toast can tell.
    if (!failure || !before?.data || awaitsSignIn(failure) || failure.code === 'session-changed') return;
    toasts.error(t(refId === undefined ? 'courses.loadFailed' : 'courses.folderFailed'), {
      detail: errorText(failure),
    });
  };

  useRetryAfterSignIn(awaitsSignIn(courses?.failure), () => void dashboard.read(home));
  useRetryAfterSignIn(
    refId !== undefined && awaitsSignIn(level?.failure),
    () => void levels.read(refId ?? home, noticedAt),
  );

  return {
    courses,
    level,
    contentsOf,
    refresh: () => void refresh(),
    forgetFailures: () => levels.forgetFailures(),
  };
}
