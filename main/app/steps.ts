import { loggedDetail } from '../errors';

export interface Step {
  readonly name: string;
  readonly run: () => Promise<unknown>;
}

/** Runs every step, one after the other, whatever the ones before did; answers what failed. */
export async function runSteps(steps: readonly Step[], goOn: () => boolean = () => true): Promise<readonly string[]> {
  const failures: string[] = [];
  for (const { name, run } of steps) {
    if (!goOn()) break;
    try {
      await run();
    } catch (failure) {
      failures.push(`${name}: ${loggedDetail(failure)}`);
    }
  }
  return failures;
}
