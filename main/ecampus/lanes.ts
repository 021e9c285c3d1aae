import { AsyncLocalStorage } from 'node:async_hooks';

/** How urgent a piece of work is; the most urgent first. */
export const requestPriorities = ['exam', 'interactive', 'normal', 'background'] as const;
export type RequestPriority = (typeof requestPriorities)[number];

export const rankOfPriority = (priority: RequestPriority): number => requestPriorities.indexOf(priority);

/**
 * The priority of a piece of work. It travels with the asynchronous call chain, so whatever the work asks of the
 * platform, however deep, waits in the queue at its priority.
 */
export class RequestLane {
  readonly #sharers = new Set<RequestLane>();

  constructor(
    readonly own?: RequestPriority,
    /** Background work that is never held back. */
    readonly essential = false,
  ) {}

  /** Another lane's work waits for this one's: this lane becomes at least as urgent. */
  share(lane: RequestLane | undefined): void {
    if (lane && lane !== this) this.#sharers.add(lane);
  }

  unshare(lane: RequestLane | undefined): void {
    if (lane) this.#sharers.delete(lane);
  }

  /** The best priority of this lane and all that wait for it, as of now. */
  get priority(): RequestPriority {
    return this.#best(new Set()) ?? 'normal';
  }

  #best(visited: Set<RequestLane>): RequestPriority | undefined {
    if (visited.has(this)) return undefined;
    visited.add(this);
    let best = this.own;
    for (const sharer of this.#sharers) {
      const theirs = sharer.#best(visited);
      if (theirs && (!best || rankOfPriority(theirs) < rankOfPriority(best))) best = theirs;
    }
    return best;
  }
}

const context = new AsyncLocalStorage<RequestLane>();

export const currentLane = (): RequestLane | undefined => context.getStore();

export const inLane = <Result>(lane: RequestLane, work: () => Result): Result => context.run(lane, work);

export const withPriority = <Result>(
  priority: RequestPriority,
  work: () => Result,
  options: { readonly essential?: boolean } = {},
): Result => inLane(new RequestLane(priority, options.essential === true), work);
