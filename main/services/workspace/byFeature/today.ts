import type { DailyPreferences } from '../../../../bridge/today';
import type { OnboardingState } from '../../../../bridge/workspace';
import type { SessionLease } from '../../../session';
import { AppError } from '../../../errors';
import { readDailyPreferences } from '../../today/preferences';
import { withDailyPreferences, withOnboarding } from '../recordChanges';
import type { WorkspaceData } from '../workspaceData';
import { saved } from './saved';

/** The account's preferences; the defaults while its memory is not there. */
export async function dailyPreferences(workspace: WorkspaceData, lease: SessionLease): Promise<DailyPreferences> {
  const record = await workspace.loaded(lease);
  return (workspace.isCurrent(lease) && record?.daily) || readDailyPreferences(undefined);
}

/** Saves the preferences. When that fails, the old ones stay in force: the trainee is told that nothing was saved. */
export async function setDailyPreferences(
  workspace: WorkspaceData,
  lease: SessionLease,
  preferences: DailyPreferences,
): Promise<DailyPreferences> {
  const daily = readDailyPreferences(preferences);
  const record = await workspace.loaded(lease);
  lease.assertCurrent();
  if (!record) throw new AppError('unknown', 'Account is not ready');
  const saving = workspace.save(lease, (current) => withDailyPreferences(current, daily));
  await saved(saving, lease, 'Preferences could not be saved');
  return daily;
}

/** The trainee began, finished or put away the first steps; ends once that is saved. */
export async function setOnboarding(
  workspace: WorkspaceData,
  lease: SessionLease,
  state: OnboardingState,
): Promise<void> {
  if (workspace.status === 'signed-out') return;
  await workspace.loaded(lease);
  lease.assertCurrent();
  const saving = workspace.saveOrHold(lease, (record) => withOnboarding(record, state, workspace.now()));
  await saved(saving, lease, 'The first steps could not be saved.');
}
