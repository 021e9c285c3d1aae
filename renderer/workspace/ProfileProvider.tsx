import { useEffect, useEffectEvent, useMemo, useState, type ReactNode } from 'react';
import type { CoursePlan } from '../../bridge/plan';
import type { DisplayNames } from '../../bridge/profile';
import { useIpcResource } from '../kit/session/useIpcResource';
import { avatarLoader } from './avatars';
import { ProfileContext, type Profile } from './useProfile';
import { useSnapshots } from './useSnapshots';

/** Reads who is signed in, once for each workspace. */
export function ProfileProvider({ children }: { readonly children: ReactNode }) {
  const [names, setNames] = useState<DisplayNames | null>(null);
  const [coursePlan, setCoursePlan] = useState<CoursePlan | null>(null);
  const [ownFirstName, setOwnFirstName] = useState<string | null>(null);
  const [loadAvatar] = useState(avatarLoader);

  const namesRead = useIpcResource(() => window.api.getDisplayName(), {
    onResult: (answer) => {
      if (!answer.ok) return;
      setNames(answer.data);
      // What kept the others from being read has passed.
      for (const read of [planRead, firstNameRead]) if (read.result?.ok === false) read.reload();
    },
  });
  const planRead = useIpcResource(() => window.api.getSchedule(), {
    onResult: (answer) => {
      if (answer.ok) setCoursePlan(answer.data);
      else setCoursePlan((before) => before ?? { plan: null, earlierPlanHidden: false });
    },
  });
  const firstNameRead = useIpcResource(() => window.api.getOwnFirstName(), {
    onResult: (answer) => {
      if (answer.ok) setOwnFirstName(answer.data);
    },
  });

  // Until it is known whose sign-in it is, nothing that belongs to somebody can be read.
  const isAccountKnown = Boolean(useSnapshots()?.account);
  const readFailedAgain = useEffectEvent(() => {
    for (const read of [namesRead, planRead, firstNameRead]) if (read.result?.ok === false) read.reload();
  });
  useEffect(() => {
    if (isAccountKnown) readFailedAgain();
  }, [isAccountKnown]);

  const planChanged = useEffectEvent(() => {
    planRead.reload();
    firstNameRead.reload();
  });
  useEffect(() => {
    const changed = () => planChanged();
    window.addEventListener('tovilo:curriculum-changed', changed);
    return () => window.removeEventListener('tovilo:curriculum-changed', changed);
  }, []);

  const namesFailed = namesRead.result?.ok === false;
  const { reload: reloadNames, set: setNamesAnswer } = namesRead;
  const profile = useMemo<Profile>(
    () => ({
      names,
      ownFirstName,
      namesFailed,
      reloadNames,
      saveDisplayName: async (name) => {
        const answer = await window.api.setDisplayName(name);
        if (answer.ok && answer.data.saved) {
          setNames(answer.data.names);
          setNamesAnswer({ ok: true, data: answer.data.names });
        }
        return answer;
      },
      schedule: coursePlan ? (coursePlan.plan?.schedule ?? null) : undefined,
      earlierPlanHidden: coursePlan?.earlierPlanHidden ?? false,
      importingSchedule: false,
      importSchedule: () => window.dispatchEvent(new Event('tovilo:open-first-run')),
      loadAvatar,
    }),
    [names, ownFirstName, namesFailed, reloadNames, setNamesAnswer, coursePlan, loadAvatar],
  );
  return <ProfileContext value={profile}>{children}</ProfileContext>;
}
