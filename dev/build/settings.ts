import { addressesFor } from './addresses';

export interface BuildOptions {
  /** A build for people: the real addresses and the real pace. */
  readonly people: boolean;
}

const minute = 60_000;

/** When each source is looked after: how often, how long after the sign-in, and how soon again when a person asks. */
const checks = {
  inbox: [5 * minute, 0, minute],
  exams: [30 * minute, 3000, 5 * minute],
  materials: [30 * minute, 45_000, 5 * minute],
} as const;

/** What the code finds under these names when it is built or tested. */
export function settingsOf({ people }: BuildOptions): Record<string, string> {
  const pace = people ? { intervalMs: 1000, activeIntervalMs: 350 } : { intervalMs: 20, activeIntervalMs: 5 };
  const checkTimes = Object.fromEntries(
    Object.entries(checks).map(([source, [everyMs, firstAfterMs, shortestGapMs]]) => [
      source,
      { everyMs, firstAfterMs, shortestGapMs: people ? shortestGapMs : 0 },
    ]),
  );
  return {
    __CHECK_TIMES__: JSON.stringify(checkTimes),
    __ADDRESSES__: JSON.stringify(addressesFor(people)),
    __REQUEST_PACE__: JSON.stringify(pace),
    // In a local build one of the two trainees' classes takes its place.
    __OFFERED_CLASSES__: JSON.stringify([people ? 'US_IT-86.1' : 'FISI 25-A']),
  };
}
