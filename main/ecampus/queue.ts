import { currentLane, rankOfPriority, type RequestLane, type RequestPriority } from './lanes';

interface Options {
  /** Milliseconds from one start to the next while only background work waits. */
  readonly intervalMs: number;
  /** The same while anything else waits; never longer than the other. */
  readonly activeIntervalMs?: number | undefined;
  readonly now?: (() => number) | undefined;
}

interface Waiting {
  readonly lane: RequestLane | undefined;
  readonly start: () => void;
  overtaken: number;
}

/** A request that was passed over so often goes before more urgent ones. */
const mostOvertaken = 4;
const heldRetryMs = 200;

const priorityOf = ({ lane }: Waiting): RequestPriority => lane?.priority ?? 'normal';

/**
 * Lets the requests of one sign-in start one by one, at the platform's pace: the most urgent first, none waiting for
 * ever. It spaces their starts; started requests run on side by side.
 */
export class RequestQueue {
  readonly #intervalMs: number;
  readonly #activeIntervalMs: number;
  readonly #now: () => number;
  #waiting: readonly Waiting[] = [];
  #lastStart = -Infinity;
  #timer: NodeJS.Timeout | undefined;
  #holds = 0;

  constructor({ intervalMs, activeIntervalMs = intervalMs, now = Date.now }: Options) {
    this.#intervalMs = intervalMs;
    this.#activeIntervalMs = Math.min(activeIntervalMs, intervalMs);
    this.#now = now;
  }

  get size(): number {
    return this.#waiting.length;
  }

  get backgroundHeld(): boolean {
    return this.#holds > 0;
  }

  /** Settles when the request may start. */
  take(lane: RequestLane | undefined = currentLane()): Promise<void> {
    return new Promise((start) => {
      this.#waiting = [...this.#waiting, { lane, start, overtaken: 0 }];
      // The newcomer may shorten the wait.
      if (this.#activeIntervalMs < this.#intervalMs) this.#cancelTimer();
      this.#dispatch();
    });
  }

  /** Background work waits until the returned function is called. */
  holdBackground(): () => void {
    this.#holds += 1;
    let held = true;
    return () => {
      if (!held) return;
      held = false;
      this.#holds -= 1;
      this.#cancelTimer();
      this.#dispatch();
    };
  }

  #dispatch(): void {
    while (!this.#timer && this.#waiting.length > 0) {
      // A clock that was set back must make nobody wait for longer than the pause.
      this.#lastStart = Math.min(this.#lastStart, this.#now());
      const wait = this.#lastStart + this.#interval() - this.#now();
      if (wait > 0) {
        this.#lookAgain(wait);
        return;
      }
      const next = this.#pick();
      if (!next) {
        this.#lookAgain(heldRetryMs);
        return;
      }
      this.#lastStart = this.#now();
      next.start();
    }
  }

  #interval(): number {
    const urgent = this.#waiting.some((entry) => priorityOf(entry) !== 'background');
    return urgent ? this.#activeIntervalMs : this.#intervalMs;
  }

  #pick(): Waiting | undefined {
    const eligible = this.#waiting
      .filter((entry) => !this.#isHeld(entry))
      .map((entry) => ({ entry, rank: rankOfPriority(priorityOf(entry)) }));
    const best = Math.min(...eligible.map(({ rank }) => rank));
    const chosen =
      eligible.find(({ rank }) => rank === rankOfPriority('exam')) ??
      eligible.find(({ entry }) => entry.overtaken >= mostOvertaken) ??
      eligible.find(({ rank }) => rank === best);
    if (!chosen) return undefined;
    for (const { entry } of eligible.slice(0, eligible.indexOf(chosen))) entry.overtaken += 1;
    this.#waiting = this.#waiting.filter((entry) => entry !== chosen.entry);
    return chosen.entry;
  }

  #isHeld(entry: Waiting): boolean {
    return this.backgroundHeld && priorityOf(entry) === 'background' && entry.lane?.essential !== true;
  }

  #lookAgain(afterMs: number): void {
    this.#timer = setTimeout(() => {
      this.#timer = undefined;
      this.#dispatch();
    }, afterMs);
  }

  #cancelTimer(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }
}
