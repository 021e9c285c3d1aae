import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { KeptStock } from '../workspace/backgroundChecks';
import { IncompleteReadError } from '../workspace/sourceReadings';
import type { PollOptions } from '../workspace/workspaceData';
import { learn } from './learn';
import type { Found, NewsEvent } from './newsEvents';

export type { PollOptions };

/** Looks at the platform; undefined when it chose not to. */
export type Poll = (options: PollOptions) => Promise<readonly Found[] | undefined>;

export interface PollTimes {
  readonly everyMs: number;
  readonly firstAfterMs: number;
}

interface Options {
  readonly poll: Poll;
  /** Undefined where it only looks when it is asked to. */
  readonly times: PollTimes | undefined;
  readonly onNews: (news: readonly NewsEvent[], catchUp: boolean) => void;
  readonly log: Log;
  /** What an earlier sign-in of the same workspace has seen. */
  readonly seen?: ReadonlySet<string> | undefined;
  readonly keeper?: StockKeeper | undefined;
}

/** Remembers over restarts what was seen. */
export interface StockKeeper {
  readonly kept: () => Promise<KeptStock>;
  readonly keep: (ids: ReadonlySet<string>) => void;
}

/** Looks for news of one source again and again, for as long as one sign-in lasts. */
export class BackgroundPoller {
  #timer: NodeJS.Timeout | undefined;
  #stopped = false;
  #polling = false;
  #failing = false;
  #seen: ReadonlySet<string> | undefined;

  constructor(private readonly options: Options) {
    this.#seen = options.seen;
  }

  /** All that was there in any check; undefined before the first that counts. */
  get seen(): ReadonlySet<string> | undefined {
    return this.#seen;
  }

  start(): void {
    const { times } = this.options;
    if (!times) return;
    if (times.firstAfterMs > 0) this.#timer = setTimeout(() => this.pollNow(), times.firstAfterMs);
    else this.pollNow();
  }

  /** Looks now, and by itself only a whole interval later. Answers false while it is looking already. */
  pollNow(options: PollOptions = {}): boolean {
    if (this.#stopped || this.#polling) return false;
    const { times } = this.options;
    clearInterval(this.#timer);
    if (times) this.#timer = setInterval(() => void this.#poll({}), times.everyMs);
    void this.#poll(options);
    return true;
  }

  /** For good: what is still under way comes to nothing. */
  stop(): void {
    this.#stopped = true;
    clearInterval(this.#timer);
  }

  async #poll(options: PollOptions): Promise<void> {
    if (this.#polling) return;
    this.#polling = true;
    try {
      const found = await this.options.poll(options);
      if (found && !this.#stopped) await this.#take(found);
    } catch (failure) {
      if (!this.#stopped) this.#failed(failure);
    } finally {
      this.#polling = false;
    }
  }

  #failed(failure: unknown): void {
    const final = failure instanceof IncompleteReadError && failure.problem === 'too-large';
    if (final) this.options.log(`Poll failed (${errorDetail(failure)}); no automatic retry.`);
    else if (!this.#failing) this.options.log(`Poll failed (${errorDetail(failure)}); trying again next time.`);
    this.#failing = true;
  }

  async #take(found: readonly Found[]): Promise<void> {
    const { keeper, log, onNews } = this.options;
    if (this.#failing) log('Polls get through again.');
    this.#failing = false;

    const before = this.#seen;
    const known = before ?? (await this.#kept());
    // Whoever learned everything now would never tell what came since the last run: the next check tries again.
    if (this.#stopped || known === 'unavailable') return;

    const { news, seen } = learn(found, known);
    this.#seen = seen;

    this.#step('keep the stock', () => keeper?.keep(seen));
    const timestamp = Date.now();
    const events = news.map((event) => ({ ...event, timestamp }));
    if (events.length > 0) this.#step('hand on the news', () => onNews(events, !before));
  }

  async #kept(): Promise<KeptStock> {
    const { keeper, log } = this.options;
    try {
      return keeper ? await keeper.kept() : 'first-run';
    } catch (failure) {
      log(`Could not read the stock kept on this computer: ${errorDetail(failure)}`);
      return 'unavailable';
    }
  }

  #step(name: string, work: () => void): void {
    try {
      work();
    } catch (failure) {
      this.options.log(`Could not ${name}: ${errorDetail(failure)}`);
    }
  }
}
