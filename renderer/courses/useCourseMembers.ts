import { useCallback, useEffect, useState } from 'react';
import type { CourseRosterAnswer } from '../../bridge/members';
import { errorText } from '../kit/texts/errorText';
import { awaitsSignIn } from '../kit/session/sessionRules';
import { useTexts } from '../kit/texts/texts';
import { useRetryAfterSignIn } from '../kit/session/useRetryAfterSignIn';
import { useToast } from '../kit/useToast';
import { useWatched } from '../kit/watched';
import type { CourseTab } from '../members/CourseTabs';
import { Readings, type Reading } from './Readings';

export interface CourseMembers {
  readonly tab: CourseTab;
  readonly choose: (tab: CourseTab) => void;
  /** Missing until it is asked for. */
  readonly reading: Reading<CourseRosterAnswer> | undefined;
  readonly refresh: () => void;
}

/**
 * Who is in the open course: asked for when someone looks, and known from then on. Without a ref id there is none that
 * shows its members.
 */
export function useCourseMembers(refId: string | undefined): CourseMembers {
  const t = useTexts();
  const toasts = useToast();
  const [rosters] = useState(() => {
    const made: Readings<CourseRosterAnswer> = new Readings((id) =>
      // Who asks again wants to know it afresh.
      window.api.getCourseMembers(id, made.known.get().get(id)?.data != null),
    );
    return made;
  });
  const [shownOf, setShownOf] = useState<string | null>(null);
  const reading = useWatched(rosters.known).get(refId ?? '');
  const tab = refId !== undefined && shownOf === refId ? 'members' : 'contents';
  const wanted = tab === 'members' && reading === undefined;
  useEffect(() => {
    if (refId !== undefined && wanted) void rosters.read(refId);
  }, [rosters, refId, wanted]);

  const refresh = async () => {
    if (refId === undefined) return;
    const wasKnown = Boolean(reading?.data);
    const failure = await rosters.read(refId);
    // What is known stays on screen, so that only a toast can tell.
    if (!failure || !wasKnown || awaitsSignIn(failure) || failure.code === 'session-changed') return;
    toasts.error(t('members.refreshFailed'), { detail: errorText(failure) });
  };
  useRetryAfterSignIn(tab === 'members' && awaitsSignIn(reading?.failure), () => void refresh());

  const choose = useCallback(
    (next: CourseTab) => {
      rosters.forgetFailures();
      setShownOf(next === 'members' ? (refId ?? null) : null);
    },
    [rosters, refId],
  );
  return { tab, choose, reading, refresh: () => void refresh() };
}
