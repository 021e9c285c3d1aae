/*
 * Starts the 3D learning space for a signed-in session and tells its status. A launch goes from
 * the ref id through the platform to a launch link, which is checked, handed to the system's
 * program and only then reported to `watch`. The wait for the program's window runs beside the
 * handover and ends early when the session ends or the handover fails.
 */
import type { BuildingKey } from '../../bridge/buildings';
import type { AppRequests } from '../../bridge/requests/app';
import type { LearnSpaceRequests } from '../../bridge/requests/learnSpace';
import { isSafeLaunchUrl } from '../ecampus/learnSpace/handOver';
import { launch3DSpace } from '../ecampus/learnSpace/launch';
import { AppError } from '../errors';
import type { LearnSpaceWatch } from '../services/learnSpace/learnSpaceWatch';
import { clientOf } from '../session';
import { assertRefId } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly watch: Pick<LearnSpaceWatch, 'launched' | 'status'>;
  readonly buildingOf: (refId: string) => BuildingKey | null;
  /** Hands the address to the program that the system has for it. */
  readonly openLaunchUrl: (url: string) => Promise<void>;
  readonly waitForWindow: (startedAtMs: number, signal: AbortSignal) => Promise<boolean | null>;
}

type Answered = LearnSpaceRequests & Pick<AppRequests, 'getLearnSpaceStatus'>;

export const learnSpaceAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { watch, buildingOf, openLaunchUrl, waitForWindow }: Options,
): AnswersOf<Answered> => ({
  getLearnSpaceStatus: handle(() => watch.status),
  launch3DSpace: handleSession(async (lease, _event, refId) => {
    assertRefId(refId);
    const { backend, launchUrl, requiresClientSideSso } = await launch3DSpace(clientOf(lease), refId);
    // The message names the ref id and leaves the link out.
    if (!isSafeLaunchUrl(launchUrl)) {
      throw new Error(`ref_id ${refId} did not resolve to a DazadUrere 3R launch link.`);
    }
    // Nothing starts for a sign-in that has ended.
    lease.assertCurrent();
    // The lease's signal cannot be aborted from here, so a failed handover needs its own
    // controller to end the wait.
    const failed = new AbortController();
    // Begun before the handover and awaited only at the end, so a window that opens quickly falls
    // within the wait.
    const windowSeen = waitForWindow(Date.now(), AbortSignal.any([lease.signal, failed.signal]));
    try {
      await openLaunchUrl(launchUrl);
    } catch {
      // The failure's own words hold the address, and with it the way into the trainee's account.
      failed.abort();
      throw new AppError('unknown', 'Could not start DazadUrere 3R. Is the ZUZ DazadUrere 3R client installed?', {
        reason: 'learnspace-missing',
      });
    }
    // Reported as soon as the handover succeeds, without waiting to learn whether a window was
    // seen.
    watch.launched(backend, buildingOf(refId));
    return { requiresClientSideSso, windowSeen: await windowSeen };
  }),
});
