import { getAccountId } from '../../ecampus/account/accountId';
import { withPriority } from '../../ecampus/lanes';
import { errorCode, errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { SessionLease } from '../../session';

/**
 * Finds out whose a new sign-in is, while nothing more urgent waits: what the workspace remembers, and whether the next
 * sign-in may keep it, depend on the account.
 */
export async function learnAccount(lease: SessionLease, known: (lease: SessionLease) => void, log: Log): Promise<void> {
  const { client } = lease;
  if (!client || lease.account() !== undefined) return;
  try {
    await withPriority('background', () => getAccountId(client));
    if (lease.isCurrent()) known(lease);
  } catch (failure) {
    if (lease.isCurrent() && errorCode(failure) !== 'session-expired') {
      log(`The account of the sign-in is not known yet (${errorDetail(failure)}).`);
    }
  }
}
