import { createContext, useContext } from 'react';
import type { IpcResult } from '../../bridge';
import type { ClassSchedule } from '../../bridge/plan';
import type { DisplayNames, SetDisplayNameAnswer } from '../../bridge/profile';

export interface Profile {
  /** Null until they are read. */
  readonly names: DisplayNames | null;
  readonly ownFirstName: string | null;
  readonly namesFailed: boolean;
  readonly reloadNames: () => void;
  readonly saveDisplayName: (name: string | null) => Promise<IpcResult<SetDisplayNameAnswer>>;
  /** The course plan: undefined until it is read, null where there is none. */
  readonly schedule: ClassSchedule | null | undefined;
  readonly earlierPlanHidden: boolean;
  readonly importingSchedule: boolean;
  /** Opens the setup, which finds and imports the plan. */
  readonly importSchedule: () => void;
  /** The address of a person's picture; null where there is none. */
  readonly loadAvatar: (userId: string) => Promise<string | null>;
}

export const ProfileContext = createContext<Profile | null>(null);

/** Who is signed in: names, pictures and the course plan. */
export function useProfile(): Profile {
  const profile = useContext(ProfileContext);
  if (!profile) throw new Error('useProfile() needs a ProfileProvider around it.');
  return profile;
}
