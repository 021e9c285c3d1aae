import { setTimeout as wait } from 'node:timers/promises';
import { getAccountId, knownAccountId, onceAccountIdKnown } from '../../ecampus/account/accountId';
import { withPriority } from '../../ecampus/lanes';
import { errorCode, errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { SessionLease } from '../../session';

interface Options {
  /** Runs once, also when somebody else learned the account. */
  readonly known: (lease: SessionLease) => void;
  readonly log: Log;
  readonly pause?: (ms: number, signal: AbortSignal) => Promise<unknown>;
}

/** Soon, then less often; the last pause holds for as long as the sign-in. */
const pausesMs = [3000, 15_000, 60_000, 300_000];

const untilEnded = (ms: number, signal: AbortSignal): Promise<unknown> =>
  wait(ms, undefined, { signal, ref: false }).catch(() => undefined);

/**
 * Finds out whose a new sign-in is, while nothing more urgent waits, and asks again until the platform has said it: what
 * the workspace remembers, and whether the next sign-in may keep it, depend on the account.
 */
export async function learnAccount(lease: SessionLease, { known, log, pause = untilEnded }: Options): Promise<void> {
  const { client, signal } = lease;
  if (!client) return;
  onceAccountIdKnown(client, () => {
    if (lease.isCurrent()) known(lease);
  });
  for (let failures = 0; lease.isCurrent() && knownAccountId(client) === undefined; failures++) {
    try {
      await withPriority('background', () => getAccountId(client));
    } catch (failure) {
      if (!lease.isCurrent() || errorCode(failure) === 'session-expired') return;
      if (failures === 0) log(`The account of the sign-in is not known yet (${errorDetail(failure)}).`);
      await pause(pausesMs[failures] ?? Math.max(...pausesMs), signal);
    }
  }
}
