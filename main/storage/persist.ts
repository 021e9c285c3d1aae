import { setTimeout as wait } from 'node:timers/promises';

export type Pause = (ms: number) => Promise<unknown>;

const pausesMs = [50, 100, 250, 500, 1000, 1500];

/** Tries again for a few seconds while the failure is one that may pass; the last failure is the outcome. */
export async function persist<Result>(
  attempt: () => Promise<Result>,
  mayPass: (failure: unknown) => boolean,
  pause: Pause = (ms) => wait(ms),
): Promise<Result> {
  for (const ms of pausesMs) {
    try {
      return await attempt();
    } catch (failure) {
      if (!mayPass(failure)) throw failure;
    }
    await pause(ms);
  }
  return attempt();
}

export const hasCode = (failure: unknown, ...codes: readonly string[]): boolean =>
  failure instanceof Error && 'code' in failure && codes.includes(String(failure.code));

/** Another program, a virus scanner for example, has the file open, or one in the folder. */
export const isHeld = (failure: unknown): boolean => hasCode(failure, 'EPERM', 'EACCES', 'EBUSY', 'ENOTEMPTY');

export const isMissing = (failure: unknown): boolean => hasCode(failure, 'ENOENT');
