import { addressesFor } from './addresses';

export interface BuildOptions {
  /** A build for people: the real addresses and the real pace. */
  readonly people: boolean;
}

/** What the code finds under these names when it is built or tested. */
export function settingsOf({ people }: BuildOptions): Record<string, string> {
  const pace = people ? { intervalMs: 1000, activeIntervalMs: 350 } : { intervalMs: 20, activeIntervalMs: 5 };
  return {
    __ADDRESSES__: JSON.stringify(addressesFor(people)),
    __REQUEST_PACE__: JSON.stringify(pace),
  };
}
