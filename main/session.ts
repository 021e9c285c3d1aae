import type { SessionState, SessionStatus } from '../bridge';
import type { RepositoryItem } from '../bridge/courses';
import type { IliasClient } from './ecampus/client';
import { AppError, asUnconfirmed, isUnconfirmed, SessionChangedError, SessionExpiredError } from './errors';

/** Something the platform listed for this account; requests may name only what was listed. */
export type ListedItem = RepositoryItem;

interface Workspace {
  readonly number: number;
  readonly listed: Map<string, ListedItem>;
}

interface Generation {
  readonly number: number;
  readonly status: SessionStatus;
  readonly client?: IliasClient | undefined;
  readonly account?: string | undefined;
  readonly workspace: Workspace;
  readonly controller: AbortController;
  ended?: 'expired' | 'changed';
}

/** A request's hold on one sign-in generation. */
export interface SessionLease {
  readonly generation: number;
  readonly status: SessionStatus;
  readonly workspace: number;
  readonly client: IliasClient | undefined;
  /** Fires when the generation ends. */
  readonly signal: AbortSignal;
  account(): string | undefined;
  isCurrent(): boolean;
  /** Throws when the generation has ended. */
  assertCurrent(): void;
  listed(id: string): ListedItem | undefined;
  listedItems(): readonly ListedItem[];
  grant(items: readonly ListedItem[]): void;
}

interface Options {
  onChange(state: SessionState): void;
  /** The account a client is signed in with, once it is known. */
  accountOf(client: IliasClient): string | undefined;
}

/** Owns the current sign-in; every change of it starts a new generation. */
export class SessionManager {
  #current: Generation = {
    number: 0,
    status: 'signed-out',
    workspace: { number: 0, listed: new Map() },
    controller: new AbortController(),
  };

  constructor(private readonly options: Options) {}

  get state(): SessionState {
    const { status, number, workspace } = this.#current;
    return { status, generation: number, workspace: workspace.number };
  }

  lease(): SessionLease {
    const record = this.#current;
    const assertCurrent = (): void => {
      if (record.ended === undefined) return;
      // Whoever has signed in again meanwhile has nothing to wait for: what failed can be asked anew.
      const waits = record.ended === 'expired' && this.#current.status !== 'signed-in';
      throw waits ? new SessionExpiredError() : new SessionChangedError();
    };
    return {
      generation: record.number,
      status: record.status,
      workspace: record.workspace.number,
      client: record.client,
      signal: record.controller.signal,
      account: () => this.#accountOf(record),
      isCurrent: () => record === this.#current,
      assertCurrent,
      listed: (id) => record.workspace.listed.get(id),
      listedItems: () => [...record.workspace.listed.values()],
      grant: (items) => {
        assertCurrent();
        for (const item of items) record.workspace.listed.set(item.id, item);
      },
    };
  }

  /** Takes the client that the factory makes as the new sign-in, unless the sign-in changed meanwhile. */
  async signIn(
    factory: (signal: AbortSignal) => Promise<IliasClient>,
    lease: SessionLease = this.lease(),
  ): Promise<SessionLease> {
    const controller = new AbortController();
    let client: IliasClient;
    try {
      client = await factory(controller.signal);
    } catch (failure) {
      controller.abort(failure);
      throw failure;
    }
    if (!lease.isCurrent()) {
      const lost = new SessionChangedError();
      controller.abort(lost);
      throw lost;
    }
    const account = this.options.accountOf(client);
    const same = account !== undefined && account === this.#accountOf(this.#current);
    this.#advance({
      status: 'signed-in',
      client,
      account,
      controller,
      workspace: same ? this.#current.workspace : undefined,
    });
    return this.lease();
  }

  /** The platform ended this client's sign-in. Answers whether that changed anything. */
  expire(client: IliasClient): boolean {
    const { status, client: current, workspace } = this.#current;
    if (status !== 'signed-in' || client !== current) return false;
    this.#advance({ status: 'expired', account: this.#accountOf(this.#current), workspace });
    return true;
  }

  signOut(): void {
    this.#advance({ status: 'signed-out' });
  }

  #accountOf({ client, account }: Generation): string | undefined {
    return (client && this.options.accountOf(client)) ?? account;
  }

  #advance(next: {
    status: SessionStatus;
    client?: IliasClient;
    account?: string | undefined;
    workspace?: Workspace | undefined;
    controller?: AbortController;
  }): void {
    const old = this.#current;
    const number = old.number + 1;
    this.#current = {
      number,
      status: next.status,
      client: next.client,
      account: next.account,
      workspace: next.workspace ?? { number, listed: new Map() },
      controller: next.controller ?? new AbortController(),
    };
    const expired = next.status === 'expired';
    old.ended = expired ? 'expired' : 'changed';
    old.controller.abort(expired ? new SessionExpiredError() : new SessionChangedError());
    this.options.onChange(this.state);
  }
}

/** Runs the task; when the generation changed meanwhile, that is the outcome, whatever the task's was. */
export async function inSession<Result>(lease: SessionLease, task: () => Promise<Result> | Result): Promise<Result> {
  let answer: Result;
  try {
    answer = await task();
  } catch (failure) {
    throw endOf(lease, failure) ?? failure;
  }
  lease.assertCurrent();
  return answer;
}

/** The end of the generation as the outcome of what failed in it. */
function endOf(lease: SessionLease, failure: unknown): unknown {
  try {
    lease.assertCurrent();
    return undefined;
  } catch (end) {
    // Something may have arrived before the end: only the person can find out, and must be told.
    return isUnconfirmed(failure) ? asUnconfirmed(end) : end;
  }
}

/** The platform client of a request; fails like the platform would when nobody is signed in. */
export function clientOf({ client }: SessionLease): IliasClient {
  if (client) return client;
  throw new AppError('session-expired', 'Unauthorized: Client is not logged into zUdirav.');
}

export const countsAsOnline = (status: SessionStatus): boolean => status === 'signed-in';
