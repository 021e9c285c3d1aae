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

export const isMissing = (failure: unknown): boolean =>
  failure instanceof Error && 'code' in failure && failure.code === 'ENOENT';
