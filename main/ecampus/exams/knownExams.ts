import type { ExamRecord } from '../../../bridge/exams';
import { getAccountId } from '../account/accountId';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { without } from '../questions/pageRules';
import { withAttempt, type AttemptStep } from './examStatus';

/** The exam folders of an account, and when they were found. */
export interface ExamFolders {
  readonly refIds: readonly string[];
  readonly foundAt: number;
  /** What did not open, by ref id: since when, or the day's number once it counts as gone (closedFolders.ts). */
  readonly closedSince: Readonly<Record<string, number>>;
}

/** The last complete listing of an account, as it outlives the sign-in. */
export interface KeptExams {
  readonly exams: readonly ExamRecord[];
  /** When the reading began. */
  readonly checkedAt: number;
  readonly folders: ExamFolders;
}

/** Where listings are kept; what cannot be read counts as nothing. */
export interface ExamsKeeper {
  get(account: string): Promise<KeptExams | undefined>;
  set(account: string, kept: KeptExams): Promise<boolean>;
}

/** What is kept of the account that is signed in. */
export class AccountExams {
  constructor(
    private readonly account: string,
    private readonly keeper: ExamsKeeper,
    public kept: KeptExams | undefined,
  ) {}

  /** Whether it was saved changes nothing for this sign-in. */
  keep(kept: KeptExams): void {
    this.kept = kept;
    void this.keeper.set(this.account, kept).catch(() => undefined);
  }
}

/** The exams of one sign-in: those of the last reading, and before the first the ones kept of the account. */
export class KnownExams {
  folders: ExamFolders | undefined;
  /** How many readings have come to their end in this sign-in. */
  readings = 0;
  /** Exams that could not be listed before, until a background check has learned their results. */
  passedOver: ReadonlySet<string> = new Set();
  #exams: ReadonlyMap<string, ExamRecord> = new Map();
  #account: Promise<AccountExams | undefined> | undefined;
  readonly #followers = new Set<() => void>();

  get listed(): boolean {
    return this.readings > 0;
  }

  get hasExams(): boolean {
    return this.#exams.size > 0;
  }

  get(refId: string): ExamRecord | undefined {
    return this.#exams.get(refId);
  }

  take(exams: readonly ExamRecord[]): void {
    this.#exams = new Map([...this.#exams, ...exams.map((exam) => [exam.refId, exam] as const)]);
    this.#tell();
  }

  /** A reading is complete: what it did not list is gone. */
  replace(exams: readonly ExamRecord[]): void {
    this.#exams = new Map(exams.map((exam) => [exam.refId, exam]));
    this.readings++;
    this.#tell();
  }

  /**
   * An attempt was begun or handed in here at that time. It is kept at once: a test that has closed when its page is read
   * next may not say so, also after a restart.
   */
  async noteAttempt(refId: string, step: AttemptStep, at: number): Promise<void> {
    const exam = this.#exams.get(refId);
    if (!exam || (exam.readAt ?? 0) > at) return;
    const noted = withAttempt(exam, step, at);
    this.take([noted]);
    const account = await this.#account;
    if (!account?.kept) return;
    const exams = account.kept.exams.map((each) => (each.refId === refId ? without(noted, 'error') : each));
    account.keep({ ...account.kept, exams });
  }

  /** Calls the follower after every change, until the returned function is called. */
  follow(follower: () => void): () => void {
    this.#followers.add(follower);
    return () => this.#followers.delete(follower);
  }

  /** What is kept of the account, read once; where nobody can say whose it is, the next one asks again. */
  async ofAccount(client: IliasClient, keeper: ExamsKeeper): Promise<AccountExams | undefined> {
    const reading = (this.#account ??= this.#readAccount(client, keeper));
    const found = await reading;
    if (!found && this.#account === reading) this.#account = undefined;
    return found;
  }

  async #readAccount(client: IliasClient, keeper: ExamsKeeper): Promise<AccountExams | undefined> {
    const account = await getAccountId(client).catch(() => undefined);
    if (account === undefined) return undefined;
    const kept = await keeper.get(account).catch(() => undefined);
    if (kept && !this.listed) this.take(kept.exams.filter(({ refId }) => !this.#exams.has(refId)));
    return new AccountExams(account, keeper, kept);
  }

  #tell(): void {
    for (const follower of [...this.#followers]) follower();
  }
}

export const knownExams = perClient(() => new KnownExams());
