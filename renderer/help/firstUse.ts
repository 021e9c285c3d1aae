import type { AccountSnapshot, OnboardingState } from '../../bridge/workspace';
import type { HelpArea } from './helpAreas';

export type TourResult = 'completed' | 'skipped';

/** What led to the introduction: the offer to a new account, or anything else. */
export type TourOrigin = 'offer' | 'help';

interface FirstUse {
  /** Undefined until it is known. */
  readonly onboarding: AccountSnapshot['onboarding'] | undefined;
  /** The person has answered since signing in. */
  readonly answered: boolean;
  readonly expired: boolean;
  readonly area: HelpArea;
  readonly helpOpen: boolean;
  readonly touring: boolean;
  readonly dialogOpen: boolean;
}

/** Whether to offer the introduction now: once, on Today, and never over anything else. */
export const offersOnboarding = (now: FirstUse): boolean =>
  now.onboarding === 'new' &&
  now.area === 'today' &&
  !(now.answered || now.expired || now.helpOpen || now.touring || now.dialogOpen);

/** What to remember of the introduction's end. Whoever looked into it by themselves has declined nothing. */
export function onboardingAnswer(origin: TourOrigin, result: TourResult): OnboardingState | null {
  if (result === 'completed') return 'completed';
  return origin === 'offer' ? 'dismissed' : null;
}
