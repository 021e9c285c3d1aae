import { AppError } from '../../../errors';
import type { SessionLease } from '../../../session';

/** Waits for what the trainee will be told is done; fails with these words when it could not be saved. */
export async function saved(saving: Promise<void>, lease: SessionLease, failure: string): Promise<void> {
  try {
    await saving;
  } catch (cause) {
    lease.assertCurrent();
    throw new AppError('unknown', failure, { cause });
  }
}
