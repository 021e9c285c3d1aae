/*
 * Answers the window's requests about app updates by passing them to the update flow, which holds
 * the state. Only the check does more: it turns what the flow found into a result that the window
 * can show.
 */
import type { AppRequests } from '../../bridge/requests/app';
import type { UpdateCheckResult } from '../../bridge/updates';
import type { UpdateFlow } from '../app/updates/updateFlow';
import type { AnswersOf, RequestWrappers } from './wrappers';

type Answered = Pick<
  AppRequests,
  'getUpdateState' | 'checkForUpdates' | 'applyUpdate' | 'deferUpdate' | 'dismissUpdateFailure'
>;

interface Options {
  readonly flow: UpdateFlow;
  readonly installed: boolean;
  /** The running version. */
  readonly version: string;
}

export function updateAnswers(
  { handle }: Pick<RequestWrappers, 'handle'>,
  { flow, installed, version }: Options,
): AnswersOf<Answered> {
  return {
    getUpdateState: handle(() => flow.current),
    checkForUpdates: handle(async (): Promise<UpdateCheckResult> => {
      // An app that is not installed does not ask the flow at all.
      if (!installed) return { status: 'disabled', reason: 'development' };
      const found = await flow.check(true);
      if (found.status === 'available') return found;
      // By now an available update has been returned as found. 'none' becomes up-to-date with the
      // running version, and every other status is reported as inactive.
      return found.status === 'none' ? { status: 'up-to-date', version } : { status: 'disabled', reason: 'inactive' };
    }),
    applyUpdate: handle(async () => ({ restarting: await flow.applyNow() })),
    deferUpdate: handle(() => {
      flow.defer();
      return null;
    }),
    dismissUpdateFailure: handle(() => {
      flow.dismissFailure();
      return null;
    }),
  };
}
