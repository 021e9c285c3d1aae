/*
 * Answers the window's requests about the workspace: its snapshots, reading a source now, opening
 * or marking targets, and the onboarding state. Values from the window are matched against known
 * ones before the workspace sees them. No lease comes with these requests, so those that need one
 * take the current one at that moment.
 */
import { parseTarget, type Target } from '../../bridge/navigation';
import type { WorkspaceRequests } from '../../bridge/requests/workspace';
import { onboardingStates, sources } from '../../bridge/workspace';
import type { SessionManager } from '../session';
import { markAllSeen, markSeen, resolve } from '../services/workspace/navigation';
import { setOnboarding } from '../services/workspace/byFeature/today';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: Pick<SessionManager, 'lease'>;
  readonly workspace: WorkspaceData;
}

type Answered = Pick<
  WorkspaceRequests,
  'getSnapshots' | 'checkNow' | 'retryMaterials' | 'openTarget' | 'markTargetSeen' | 'markAllSeen' | 'setOnboarding'
>;

function targetOf(value: unknown): Target {
  // Text that names no target, and a missing value, both end as invalid input, for opening and for
  // marking alike.
  const target = parseTarget(value);
  assertInput(target !== undefined, 'Unknown target.');
  return target;
}

export const workspaceAnswers = (
  { handle }: Pick<RequestWrappers, 'handle'>,
  { sessions, workspace }: Options,
): AnswersOf<Answered> => ({
  getSnapshots: handle(() => {
    // The view takes no lease, so the workspace is told first whose session this is.
    workspace.identify(sessions.lease());
    return workspace.view();
  }),
  checkNow: handle((_event, given) => {
    // find returns the entry of the list and not the given value, so source has its proper type
    // without a cast. 'inbox' is found, 'outlook' is not.
    const source = sources.find((known) => known === given);
    assertInput(source !== undefined, 'Unknown source.');
    return workspace.readNow(source);
  }),
  retryMaterials: handle(() => workspace.readNow('materials', { retry: true })),
  openTarget: handle((_event, target) => resolve(workspace, targetOf(target))),
  markTargetSeen: handle((_event, target) => {
    markSeen(workspace, sessions.lease(), targetOf(target));
    return null;
  }),
  markAllSeen: handle(() => {
    markAllSeen(workspace, sessions.lease());
    return null;
  }),
  setOnboarding: handle(async (_event, given) => {
    // Matched like the sources above: 'completed' is found, 'new' is refused before anything is
    // stored.
    const state = onboardingStates.find((known) => known === given);
    assertInput(state !== undefined, 'Unknown onboarding state.');
    // Awaited, so that the window gets its null only after the state is set, and hears of it if
    // that fails.
    await setOnboarding(workspace, sessions.lease(), state);
    return null;
  }),
});
