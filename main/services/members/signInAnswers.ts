import { SharedReads } from '../../ecampus/sharedRead';
import type { SessionLease } from '../../session';

interface Kept<Value> {
  readonly value: Value;
  readonly generation: number;
  readonly account: string | undefined;
}

/** Accounts are the same until both are known to differ: an account's number comes a moment after its sign-in. */
export function sameAccount(account: string | undefined, lease: Pick<SessionLease, 'account'>): boolean {
  const current = lease.account();
  return account === undefined || current === undefined || account === current;
}

/** What was read of each course, for as long as the sign-in holds. Nobody who asks can change what others get. */
export class SignInAnswers<Value> {
  readonly #kept = new Map<string, Kept<Value>>();
  readonly #readings = new SharedReads<Value>();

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
    const value = await this.#readings.join(key, read);
    if (lease.isCurrent()) this.#kept.set(key, { value, generation, account: lease.account() });
    return structuredClone(value);
  }

  /** Forgets what belongs to other sign-ins. */
  keepOnly(generation: number): void {
    for (const [key, kept] of this.#kept) if (kept.generation !== generation) this.#kept.delete(key);
  }
}
