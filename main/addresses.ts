/** Where the app's servers are: settings of the build (dev/build/addresses.ts), origins without a trailing slash. */
export interface Addresses {
  /** The learning platform. */
  readonly ecampus: string;
  readonly update: string;
  readonly content: string;
  readonly presence: string;
  readonly weather: string;
  /** The maker's web site. */
  readonly website: string;
  /** Hosts that the platform's sign-in passes through; their subdomains count too. */
  readonly signInHosts: readonly string[];
  /** The public keys that sign updates and the version policy, by key id. */
  readonly updateKeys: Readonly<Record<string, string>>;
  /** The invitation to the community; empty where there is none. */
  readonly community: string;
}

declare const __ADDRESSES__: Addresses;
declare const __REQUEST_PACE__: { readonly intervalMs: number; readonly activeIntervalMs: number };

interface CheckTimes {
  readonly everyMs: number;
  readonly firstAfterMs: number;
  /** How long after an attempt the platform is not asked again, however often the trainee clicks. */
  readonly shortestGapMs: number;
}
declare const __CHECK_TIMES__: Readonly<Record<'inbox' | 'exams' | 'materials', CheckTimes>>;

export const addresses = __ADDRESSES__;

/** Milliseconds between two requests to the platform; only builds for developing and testing may hurry. */
export const requestPace = __REQUEST_PACE__;

/** When the background checks look for news; in builds for developing and testing, a person may ask at any time. */
export const checkTimes = __CHECK_TIMES__;
