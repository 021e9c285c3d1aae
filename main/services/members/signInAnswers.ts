import type { SessionLease } from '../../session';
import { SharedRead } from '../../ecampus/sharedRead';

interface Kept<Value> {
  readonly value: Value;
  readonly generation: number;
  readonly account: string | undefined;
}

interface Reading<Value> {
  readonly result: SharedRead<Value>;
  readonly generation: number;
}

type AccountOf = Pick<SessionLease, 'account'>;

/** Accounts are the same until both are known to differ: an account's number comes a moment after its sign-in. */
export function sameAccount(account: string | undefined, lease: AccountOf): boolean {
  const current = lease.account();
  return account === undefined || current === undefined || account === current;
}

/** What was read of each course, for as long as the sign-in holds. Nobody who asks can change what others get. */
export class SignInAnswers<Value> {
  readonly #kept = new Map<string, Kept<Value>>();
  readonly #readings = new Map<string, Reading<Value>>();

  /** Asks only when nothing is known, or when it must be read again; a running read is always joined. */
  async get(
    lease: SessionLease,
    refId: string,
    read: () => Promise<Value>,
    { refresh = false }: { readonly refresh?: boolean } = {},
  ): Promise<Value> {
    const { generation } = lease;
    const key = `${generation}:${refId}`;
    const kept = this.#kept.get(key);
    if (kept && !refresh && sameAccount(kept.account, lease)) return structuredClone(kept.value);
    const running = this.#readings.get(key);
    if (running) return structuredClone(await running.result.join());

    const reading: Reading<Value> = { result: new SharedRead(read), generation };
    this.#readings.set(key, reading);
    try {
      const value = await reading.result.join();
      if (lease.isCurrent()) this.#kept.set(key, { value, generation, account: lease.account() });
      return structuredClone(value);
    } finally {
      if (this.#readings.get(key) === reading) this.#readings.delete(key);
    }
  }

  /** Forgets what belongs to other sign-ins. */
  keepOnly(generation: number): void {
    for (const entries of [this.#kept, this.#readings]) {
      for (const [key, entry] of entries) if (entry.generation !== generation) entries.delete(key);
    }
  }
}
