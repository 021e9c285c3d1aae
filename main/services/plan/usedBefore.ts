import type { AccountRecord } from '../workspace/accountRecord';

/** Whether the account's record shows that it has used the app: who did is not greeted as a newcomer. */
export function usedBefore(record: AccountRecord | undefined): boolean {
  if (!record) return false;
  const { berichtsheft, courseTree, daily, onboarding } = record;
  const chose = daily.weather || daily.city !== null || !daily.digest || daily.motion === 'reduced';
  return chose || onboarding !== null || berichtsheft !== null || Object.keys(courseTree).length > 0;
}
