/*
 * Decides whether the running build may sign in, by comparing its version with the minimum that a
 * fetched policy names. `start` takes up the stored policy and then refreshes; a refresh fetches,
 * parses, remembers, stores and only then decides. A failed fetch leaves the remembered policy as
 * it was, so the last known minimum goes on counting, and where there is none the answer is
 * "allowed". Listeners hear of a decision only when it differs from the one before.
 */
import gte from 'semver/functions/gte';
import valid from 'semver/functions/valid';
import type { VersionPolicyDecision } from '../../../bridge';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';

export interface CachedPolicy {
  readonly minimumVersion: string;
  /** When it was fetched, in milliseconds since 1970. */
  readonly checkedAt: number;
}

export interface PolicyStore {
  read(): Promise<CachedPolicy | undefined>;
  write(policy: CachedPolicy): Promise<void>;
}

interface Options {
  readonly currentVersion: string;
  /** Fetches the policy and checks its signature. */
  readonly fetchPolicy: () => Promise<unknown>;
  readonly store: PolicyStore;
  readonly onChange: (decision: VersionPolicyDecision) => void;
  readonly log: Log;
}

const staleAfterMs = 15 * 60_000;

/** Whether this build may still sign in. When the maker's server cannot be asked, the last known answer counts. */
export class VersionPolicyGate {
  #cached: CachedPolicy | undefined;
  #decision: VersionPolicyDecision = { status: 'checking' };
  /**
   * Set while a refresh runs, so that later callers join it instead of fetching again.
   */
  #refreshing: Promise<void> | undefined;

  constructor(private readonly options: Options) {}

  get state(): VersionPolicyDecision {
    return this.#decision;
  }

  async start(): Promise<void> {
    try {
      const kept = await this.options.store.read();
      // A sign-in may have fetched a policy while the store was being read; a plain assignment
      // would put the older one back over it.
      this.#cached ??= kept;
    } catch (failure) {
      this.options.log(`The cached policy could not be read (${errorCategory(failure)}).`);
    }
    // Already known to be too old: say so before the server answers. "Allowed" waits for it.
    const known = this.#decide();
    if (known.status === 'update-required') this.#setDecision(known);
    await this.refresh();
  }

  /** A decision that rests on a recent policy, or on a try to fetch one. */
  async ensureFreshForAuth(): Promise<VersionPolicyDecision> {
    const fresh = this.#cached !== undefined && Date.now() - this.#cached.checkedAt < staleAfterMs;
    // Waits for a running refresh even if the policy is fresh: `#refresh` replaces `#cached`
    // before the store is written and the decision made, so until it ends the decision may still
    // rest on the old minimum.
    if (this.#refreshing || !fresh) await this.refresh();
    return this.#decision;
  }

  refresh(): Promise<void> {
    // `finally` clears the field however the refresh ends; otherwise every later call would get
    // the finished promise and nothing would be fetched again.
    this.#refreshing ??= this.#refresh().finally(() => {
      this.#refreshing = undefined;
    });
    return this.#refreshing;
  }

  async #refresh(): Promise<void> {
    const { currentVersion, fetchPolicy, log, store } = this.options;
    let source = 'fresh';
    try {
      const minimumVersion = parsePolicyDocument(await fetchPolicy());
      // Sends an unusable document down the same path as a failed fetch. `errorCategory` lets this
      // sentence through to the log whole.
      if (minimumVersion === undefined) throw new Error('The policy document is not valid.');
      this.#cached = { minimumVersion, checkedAt: Date.now() };
      // Caught here, because in the outer `catch` a failed write would make the policy just
      // fetched count as "cached" in the log.
      await store.write(this.#cached).catch((failure: unknown) => {
        log(`The policy could not be cached (${errorCategory(failure)}).`);
      });
    } catch (failure) {
      log(`The policy could not be checked afresh (${errorCategory(failure)}).`);
      source = this.#cached ? 'cached' : 'none, fail open';
    }
    this.#setDecision(this.#decide());
    const minimum = this.#cached?.minimumVersion ?? 'none';
    log(`${currentVersion}, minimum ${minimum} (${source}): ${this.#decision.status}`);
  }

  #decide(): VersionPolicyDecision {
    const minimumVersion = this.#cached?.minimumVersion;
    if (minimumVersion === undefined || isVersionSupported(this.options.currentVersion, minimumVersion)) {
      return { status: 'allowed' };
    }
    return { status: 'update-required', minimumVersion };
  }

  #setDecision(decision: VersionPolicyDecision): void {
    if (sameDecision(decision, this.#decision)) return;
    // Set before the listener is called, so that one reading `state` finds the new decision. A
    // minimum rising from 2.8.0 to 2.9.0 is news too, though the status stays "update-required".
    this.#decision = decision;
    this.options.onChange(decision);
  }
}

const minimumOf = (decision: VersionPolicyDecision): string | undefined =>
  decision.status === 'update-required' ? decision.minimumVersion : undefined;

const sameDecision = (one: VersionPolicyDecision, other: VersionPolicyDecision): boolean =>
  one.status === other.status && minimumOf(one) === minimumOf(other);

/** The library also takes "v2.7.1" and " 2.7.1"; a policy is written strictly. */
const isStrictVersion = (text: unknown): text is string =>
  typeof text === 'string' && /^\d/.test(text) && text.trim() === text && valid(text) !== null;

/**
 * Where either text is no valid version there is nothing to compare, and the build counts as
 * supported.
 */
export const isVersionSupported = (current: string, minimum: string): boolean =>
  valid(current) === null || valid(minimum) === null || gte(current, minimum);

/** The minimum version that a policy names. */
export function parsePolicyDocument(value: unknown): string | undefined {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return undefined;
  if (!('schema' in value) || value.schema !== 1 || !('minimumVersion' in value)) return undefined;
  return isStrictVersion(value.minimumVersion) ? value.minimumVersion : undefined;
}

/**
 * Holds a stored entry to the same rules as a fetched document, `schema` included, and returns
 * just the two fields. The cast below relies on that first check having proved an object.
 */
export function parseCachedPolicy(value: unknown): CachedPolicy | undefined {
  const minimumVersion = parsePolicyDocument(value);
  if (minimumVersion === undefined) return undefined;
  const { checkedAt } = value as { readonly checkedAt?: unknown };
  return typeof checkedAt === 'number' && Number.isFinite(checkedAt) ? { minimumVersion, checkedAt } : undefined;
}

/** What kind of failure it was, without the paths and addresses that its message may hold. */
export function errorCategory(failure: unknown): string {
  const code = failure instanceof Error && 'code' in failure ? failure.code : undefined;
  // Neither slashes nor spaces fit the pattern, so a path given as a code falls through to the
  // message.
  if (typeof code === 'string' && /^[A-Za-z0-9_:.-]{2,40}$/.test(code)) return code;
  const message = errorDetail(failure);
  // Passes a bare `net::` code, or a short sentence of letters and spaces beginning "The policy":
  // digits, slashes and colons in it lead to "error".
  const harmless =
    /^net::[A-Z_]+$/.test(message) || (message.length <= 80 && /^The policy [A-Za-z ]+\.$/.test(message));
  return harmless ? message : 'error';
}
