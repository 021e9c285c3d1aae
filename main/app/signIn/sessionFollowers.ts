import type { SessionState } from '../../../bridge';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { SessionLease } from '../../session';

/** Something that holds what belongs to one sign-in or workspace. */
export type SessionFollower = (state: SessionState, lease: SessionLease) => void;

/** Something that needs to know whose sign-in it is; told once for each, as soon as the lease has the account. */
export type AccountFollower = (lease: SessionLease) => void;

/** Tells all of them, in their order; one that fails keeps none of the others from it. */
export function tellFollowers<Told extends readonly unknown[]>(
  followers: readonly ((...told: Told) => void)[],
  told: Told,
  lease: SessionLease,
  log: Log,
): void {
  for (const follow of followers) {
    // A follower that changed the sign-in has told everybody of the newer one already.
    if (!lease.isCurrent()) return;
    try {
      follow(...told);
    } catch (failure) {
      log(`A change of the sign-in was not followed: ${errorDetail(failure)}`);
    }
  }
}
