import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { emptyAccountRecord, type AccountRecord } from './accountRecord';
import { isId, type AccountDocument } from './readRecord';

const withRecord = (
  document: AccountDocument | undefined,
  account: string,
  record: AccountRecord,
): AccountDocument => ({
  format: 1,
  accounts: { ...document?.accounts, [account]: record },
});

/** The file that remembers each account that signed in on this computer. Nothing else reads or writes it. */
export class AccountMemory {
  #writing: Promise<unknown> = Promise.resolve();

  constructor(private readonly file: Pick<SecureJsonFile<AccountDocument>, 'read' | 'update' | 'transaction'>) {}

  /** The account's record, empty when there is none; fails when the file cannot be read at the moment. */
  async get(account: string): Promise<AccountRecord> {
    if (!isId(account)) return emptyAccountRecord;
    // Whoever signs out and in again finds what was kept a moment before.
    await this.#writing;
    return (await this.file.read())?.accounts[account] ?? emptyAccountRecord;
  }

  /** Keeps the record for this run and saves it. Answers whether it was saved. */
  async set(account: string, record: AccountRecord): Promise<boolean> {
    return isId(account) && this.#inTurn(this.file.update((document) => withRecord(document, account, record)));
  }

  /** Keeps the record only once it is saved, and fails when it cannot be. The guard may throw to stop it. */
  async save(account: string, record: AccountRecord, guard: () => void): Promise<void> {
    if (!isId(account)) throw new Error('Nothing is remembered of an account without a number.');
    await this.#inTurn(this.file.transaction((document) => withRecord(document, account, record), guard));
  }

  #inTurn<Result>(write: Promise<Result>): Promise<Result> {
    this.#writing = write.catch(() => undefined);
    return write;
  }
}
