import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { AccountMemory } from './accountMemory';
import type { AccountRecord } from './accountRecord';
import { withoutStale } from './newsChanges';

export type RecordChange = (record: AccountRecord) => AccountRecord;

interface Options {
  readonly memory: Pick<AccountMemory, 'get' | 'set' | 'save'>;
  readonly now: () => number;
  readonly log: Log;
  readonly onChange: (before: AccountRecord | undefined, after: AccountRecord) => void;
}

const mostWaiting = 500;

/**
 * The record of one workspace's account. Changes wait while the record is being read, or while one change must reach
 * the disk first; a record that cannot be read is never taken for empty, since the next save would destroy it.
 */
export class RecordKeeper {
  #account: string | undefined;
  #record: AccountRecord | undefined;
  #waiting: RecordChange[] = [];
  #busy: Promise<void> | undefined;
  #closed = false;

  constructor(private readonly options: Options) {}

  get account(): string | undefined {
    return this.#account;
  }

  get record(): AccountRecord | undefined {
    return this.#record;
  }

  /** Names the account, for good, and reads its record; again after a read that failed. */
  identify(account: string): void {
    this.#account ??= account;
    if (!this.#record && !this.#closed) this.#busy ??= this.#read(this.#account);
  }

  /** The record as soon as it is there; undefined when it cannot be read or the workspace ended. */
  async ready(): Promise<AccountRecord | undefined> {
    while (this.#busy) await this.#busy;
    return this.#closed ? undefined : this.#record;
  }

  change(change: RecordChange): void {
    if (this.#closed) return;
    if (this.#record && !this.#busy) this.#take(this.#record, change);
    else if (this.#waiting.length < mostWaiting) this.#waiting.push(change);
  }

  /** A change that counts only once it is on the disk; fails when it cannot be saved. */
  async save(change: RecordChange, guard: () => void): Promise<void> {
    while (this.#busy) await this.#busy;
    // The record of this moment: others that waited too may have changed it since.
    const record = this.#record;
    if (!record || !this.#account || this.#closed) throw new Error('There is no record to change.');
    const changed = change(record);
    if (changed === record) return;
    const saving = this.options.memory.save(this.#account, changed, guard);
    this.#busy = saving.then(
      () => this.#settle(record, changed),
      () => this.#settle(record, record),
    );
    await this.#busy;
    await saving;
  }

  /** The workspace ended: nothing that is still under way may touch the account's record any more. */
  close(): void {
    this.#closed = true;
    this.#waiting = [];
  }

  async #read(account: string): Promise<void> {
    try {
      const stored = await this.options.memory.get(account);
      this.#settle(undefined, stored);
    } catch (failure) {
      this.options.log(`The account's memory could not be read: ${errorDetail(failure)}`);
      this.#busy = undefined;
    }
  }

  /** The record is as it is stored now; the changes that waited for it follow. */
  #settle(before: AccountRecord | undefined, stored: AccountRecord): void {
    this.#busy = undefined;
    if (this.#closed) return;
    this.#record = stored;
    if (stored !== before) this.options.onChange(before, stored);
    const waiting = this.#waiting;
    this.#waiting = [];
    this.#take(stored, (record) => waiting.reduce((changed, change) => change(changed), record));
  }

  #take(record: AccountRecord, change: RecordChange): void {
    const { memory, now, log, onChange } = this.options;
    const changed = withoutStale(change(record), now());
    if (changed === record || !this.#account) return;
    this.#record = changed;
    memory.set(this.#account, changed).catch((failure: unknown) => {
      log(`The account's memory could not be kept: ${errorDetail(failure)}`);
    });
    onChange(record, changed);
  }
}
