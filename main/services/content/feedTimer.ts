import type { SessionState } from '../../../bridge/session';

interface Options {
  /** How long after a new workspace the first look comes. */
  readonly firstMs: () => number;
  /** Answers whether to look again sooner than usual. */
  readonly look: () => Promise<boolean>;
}

const minute = 60_000;

/** Looks at the content server every few hours while a workspace is followed. It does not keep the app from ending. */
export class FeedTimer {
  #workspace = 0;
  #next: NodeJS.Timeout | undefined;

  constructor(private readonly options: Options) {}

  /** A sign-in that goes on, also after it had expired, changes nothing. */
  follow({ status, workspace }: Pick<SessionState, 'status' | 'workspace'>): void {
    if (status === 'signed-out' || workspace === 0) {
      this.stop();
    } else if (workspace !== this.#workspace) {
      this.#workspace = workspace;
      this.#schedule(this.options.firstMs());
    }
  }

  stop(): void {
    this.#workspace = 0;
    clearTimeout(this.#next);
    this.#next = undefined;
  }

  /** Something has just looked: the next time comes in half an hour, or in three. */
  looked(again: boolean): void {
    if (this.#workspace !== 0) this.#schedule(again ? 30 * minute : 180 * minute);
  }

  #schedule(ms: number): void {
    clearTimeout(this.#next);
    this.#next = setTimeout(() => void this.#tick(), ms).unref();
  }

  async #tick(): Promise<void> {
    const timer = this.#next;
    const again = await this.options.look();
    // Another workspace may have come meanwhile, with a time of its own.
    if (this.#next === timer) this.looked(again);
  }
}
