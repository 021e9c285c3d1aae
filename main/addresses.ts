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
  /** The learning platform of another maker: its web app, its sign-in, and the domain that their cookies belong to. */
  readonly simpleclub: { readonly app: string; readonly signIn: string; readonly cookieDomain: string };
  /** The page of the chatbot for questions about technology. */
  readonly techChat: string;
  /** The page that Outlook on the web begins with, and the hosts that its view may show. */
  readonly outlookWeb: {
    readonly start: string;
    readonly mailHosts: readonly string[];
    readonly signInHosts: readonly string[];
  };
  /** The Outlook mailbox: where its mails are, where somebody signs in to it, and the page of their account. */
  readonly outlook: { readonly graph: string; readonly signIn: string; readonly account: string };
  /** Microsoft's sign-in and Office services, whose sign-ins belong to no site in the window; with their subdomains. */
  readonly microsoftDomains: readonly string[];
  /** The public keys that sign updates and the version policy, by key id. */
  readonly updateKeys: Readonly<Record<string, string>>;
  /** The invitation to the community; empty where there is none. */
  readonly community: string;
}

declare const __ADDRESSES__: Addresses;
declare const __REQUEST_PACE__: { readonly intervalMs: number; readonly activeIntervalMs: number };
declare const __OFFERED_CLASSES__: readonly string[];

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

/** The classes that the content server has report lines and plan links for. */
export const offeredClasses = __OFFERED_CLASSES__;

/** When the background checks look for news; in builds for developing and testing, a person may ask at any time. */
export const checkTimes = __CHECK_TIMES__;
