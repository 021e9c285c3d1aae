import { randomUUID } from 'node:crypto';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import { fieldsOf, isWhole } from '../values';

type Fetch = (
  url: string,
  options: {
    readonly method: 'POST';
    readonly headers: Readonly<Record<string, string>>;
    readonly body: string;
    readonly credentials: 'omit';
    readonly signal: AbortSignal;
  },
) => Promise<Pick<Response, 'ok' | 'status' | 'json'>>;

interface Options {
  /** The presence service's origin. */
  readonly endpoint: string;
  readonly fetch: Fetch;
  readonly onChange: (online: number | null) => void;
  readonly log: Log;
  readonly intervalMs?: number;
  readonly timeoutMs?: number;
  /** How long a count is shown after the last good answer. */
  readonly staleAfterMs?: number;
  /** From 0 to 1. */
  readonly random?: () => number;
}

/** Beats come up to this much earlier or later, so that not all apps knock at once. */
const jitter = 0.1;

const countOf = (answer: unknown): number | undefined => {
  const online = fieldsOf(answer)?.['online'];
  return isWhole(online) && online >= 0 ? online : undefined;
};

const noAnswer = 'no answer in time';

/** Tells the presence service, without saying whose it is, that one more app is running, and learns how many are. */
export class PresenceClient {
  readonly #session = randomUUID();
  #running = false;
  #next: NodeJS.Timeout | undefined;
  #beat: AbortController | undefined;
  #count: number | null = null;
  #countedAt = -Infinity;
  #failing = false;

  constructor(private readonly options: Options) {}

  /** Null while it is unknown. */
  get online(): number | null {
    return this.#count;
  }

  start(): void {
    if (this.#running) return;
    this.#running = true;
    void this.#send();
  }

  stop(): void {
    if (!this.#running) return;
    this.#running = false;
    clearTimeout(this.#next);
    this.#beat?.abort();
    this.#beat = undefined;
    this.#failing = false;
    this.#countedAt = -Infinity;
    this.#publish(null);
  }

  async #send(): Promise<void> {
    const { intervalMs = 180_000, staleAfterMs = 300_000, random = Math.random, log } = this.options;
    const beat = new AbortController();
    this.#beat = beat;
    const answer = await this.#ask(beat);
    // Stopped or begun anew meanwhile: what this beat brought is nobody's any more.
    if (this.#beat !== beat) return;
    this.#beat = undefined;
    if (typeof answer === 'number') {
      if (this.#failing) log('Heartbeats get through again.');
      this.#failing = false;
      this.#countedAt = Date.now();
      this.#publish(answer);
    } else {
      if (!this.#failing) log(`Heartbeat failed (${answer.problem}); trying again with the next one.`);
      this.#failing = true;
      if (Date.now() - this.#countedAt >= staleAfterMs) this.#publish(null);
    }
    this.#next = setTimeout(() => void this.#send(), Math.round(intervalMs * (1 + jitter * (2 * random() - 1))));
  }

  async #ask(beat: AbortController): Promise<number | { readonly problem: string }> {
    const { endpoint, fetch, timeoutMs = 10_000 } = this.options;
    const overdue = setTimeout(() => beat.abort(noAnswer), timeoutMs);
    try {
      const answer = await fetch(`${endpoint}/heartbeat`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ session: this.#session }),
        credentials: 'omit',
        signal: beat.signal,
      });
      if (!answer.ok) return { problem: `HTTP ${answer.status}` };
      return countOf(await answer.json()) ?? { problem: 'the answer holds no count' };
    } catch (failure) {
      return { problem: beat.signal.reason === noAnswer ? noAnswer : errorDetail(failure) };
    } finally {
      clearTimeout(overdue);
    }
  }

  #publish(count: number | null): void {
    if (count === this.#count) return;
    this.#count = count;
    this.options.onChange(count);
  }
}
