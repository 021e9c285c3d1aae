import type { IpcResult } from '../../bridge';
import type { FeedbackStatus } from '../../bridge/profile';

/** After a failure the same day is not asked for again so soon. */
const patienceMs = 300_000;

interface Options {
  readonly read: () => Promise<IpcResult<FeedbackStatus>>;
  readonly onChange: (status: FeedbackStatus) => void;
}

/** Knows whether the trainee has rated the day; what was noted here counts more than what is read. */
export class FeedbackStatusReader {
  readonly #options: Options;
  #known: FeedbackStatus | null = null;
  #reading: { readonly date: string } | null = null;
  #missed: { readonly date: string; readonly at: number } | null = null;
  #attached = true;

  constructor(options: Options) {
    this.#options = options;
  }

  attach(): void {
    this.#attached = true;
  }

  dispose(): void {
    this.#attached = false;
    this.#reading = null;
  }

  note(status: FeedbackStatus): void {
    if (!this.#attached) return;
    if (this.#known?.date === status.date && this.#known.rated === status.rated) return;
    this.#known = status;
    this.#options.onChange(status);
  }

  async check(date: string): Promise<void> {
    if (this.#known?.date === date || this.#reading?.date === date) return;
    if (this.#missed?.date === date && Date.now() - this.#missed.at < patienceMs) return;
    const reading = { date };
    this.#reading = reading;
    const answer = await this.#options.read().catch(() => null);
    if (this.#reading !== reading) return;
    this.#reading = null;
    if (!answer?.ok) this.#missed = { date, at: Date.now() };
    else if (answer.data.date !== this.#known?.date) this.note(answer.data);
  }
}
