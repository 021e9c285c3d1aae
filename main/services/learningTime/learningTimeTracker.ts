import { learningContexts, type LearningContext, type LearningTimeTotals } from '../../../bridge/learningTime';
import { todayInBerlin } from '../../ecampus/berlin';
import { AppError, errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import { mergedDays, withAttendance, withDays, type Days, type LearningTimeFile } from './learningTimeFile';
import { learningTimeTotals } from './totals';

interface Options {
  readonly file: Pick<SecureJsonFile<LearningTimeFile>, 'read' | 'update' | 'transaction'>;
  /** For how long nobody has touched the computer. */
  readonly idleSeconds: () => number;
  /** The person looks at the app's window. */
  readonly windowActive: () => boolean;
  /** More of the time lies on disk than before. */
  readonly onChange: () => void;
  readonly log: Log;
  readonly now?: () => number;
  readonly tickMs?: number;
  readonly flushMs?: number;
}

const idleLimitSeconds = 120;

/**
 * Counts the seconds in which somebody learns in the app. A second is either still to be saved, for the account that it
 * was counted for, or in the file's hands; never both.
 */
export class LearningTimeTracker {
  readonly #now: () => number;
  #context: LearningContext | null = null;
  #account: string | undefined;
  /** Counted, but not handed to the file. */
  #pending: Days = {};
  /** What the file could not take, by account. */
  readonly #owed = new Map<string, Days>();
  #lastTick: number | undefined;
  #lastFlush = 0;
  #timer: NodeJS.Timeout | undefined;

  constructor(private readonly options: Options) {
    this.#now = options.now ?? Date.now;
  }

  start(): void {
    this.#timer ??= setInterval(() => this.#tick(), this.#tickMs).unref();
  }

  stop(): void {
    clearInterval(this.#timer);
    this.#timer = undefined;
  }

  setContext(given: unknown, account: string | undefined): void {
    const context = given === null ? null : learningContexts.find((known) => known === given);
    if (context === undefined) throw new AppError('invalid-input', 'This is no learning context Tovilo knows.');
    this.identify(account);
    if (context === this.#context) return;
    this.#context = context;
    void this.flush();
  }

  /** Whose time it is becomes known a moment after the sign-in. */
  identify(account: string | undefined): void {
    if (account === undefined || account === this.#account) return;
    // What was counted for somebody else stays theirs.
    if (this.#account !== undefined) void this.flush();
    this.#account = account;
  }

  /** The sign-in changed: what was counted is the last one's, and the window says anew what is on screen. */
  follow(): void {
    const [account, days] = [this.#account, this.#pending];
    this.#context = null;
    this.#account = undefined;
    this.#pending = {};
    this.#lastTick = this.#now();
    if (account !== undefined) void this.#handOver(account, days);
  }

  /** Hands over what was counted; ends when it was saved, or could not be. */
  async flush(): Promise<void> {
    this.#lastFlush = this.#now();
    const owed = [...this.#owed];
    this.#owed.clear();
    const counted = this.#account === undefined ? [] : [[this.#account, this.#pending] as const];
    if (counted.length > 0) this.#pending = {};
    const saved = await Promise.all([...owed, ...counted].map(([account, days]) => this.#handOver(account, days)));
    if (saved.includes(true)) this.options.onChange();
  }

  async totals(account: string | undefined): Promise<LearningTimeTotals> {
    const file = account === undefined ? undefined : await this.options.file.read();
    const stored = (account !== undefined && file?.accounts[account]) || {};
    const attendance = (account !== undefined && file?.attendance?.[account]) || [];
    const own = account === undefined || account === this.#account ? this.#pending : {};
    const owed = (account !== undefined && this.#owed.get(account)) || {};
    const days = mergedDays(mergedDays(stored, owed), own);
    return learningTimeTotals(days, this.#now(), attendance, account !== undefined);
  }

  /** Answers whether it was saved; a mark that was not does not show either. */
  setAttendance(account: string, day: string, present: boolean): Promise<boolean> {
    return this.options.file
      .transaction((file) => withAttendance(file, account, day, present))
      .then(
        () => true,
        () => false,
      );
  }

  get #tickMs(): number {
    return this.options.tickMs ?? 5000;
  }

  #tick(): void {
    const now = this.#now();
    const gap = Math.min(Math.max(now - (this.#lastTick ?? now), 0), 2 * this.#tickMs);
    this.#lastTick = now;
    const { idleSeconds, windowActive, flushMs = 30_000 } = this.options;
    if (gap === 0 || this.#context === null || !windowActive() || idleSeconds() >= idleLimitSeconds) return;
    this.#pending = mergedDays(this.#pending, { [todayInBerlin(now)]: { [this.#context]: gap / 1000 } });
    if (now - this.#lastFlush >= flushMs) void this.flush();
  }

  async #handOver(account: string, days: Days): Promise<boolean> {
    if (Object.keys(days).length === 0) return false;
    try {
      // Also what is not saved now is the file's: it has it in memory, and writes it with its next change.
      return await this.options.file.update((file) => withDays(file, account, days));
    } catch (failure) {
      this.options.log(`The learning time has to wait: ${errorDetail(failure)}`);
      this.#owed.set(account, mergedDays(this.#owed.get(account) ?? {}, days));
      return false;
    }
  }
}
