interface Options {
  /** Asks the page for a sign of life. */
  readonly beat: () => Promise<unknown>;
  readonly changed: (responsive: boolean) => void;
}

const interval = 5000;
const longestSilence = 30_000;

/** Notices when a page no longer answers, and when it does again. */
export class Pulse {
  readonly #timer = setInterval(() => this.#look(), interval).unref();
  #askedAt: number | undefined;
  #responsive = true;

  constructor(private readonly options: Options) {}

  stop(): void {
    clearInterval(this.#timer);
  }

  #look(): void {
    if (this.#askedAt === undefined) {
      this.#askedAt = Date.now();
      this.options.beat().then(
        () => this.#answered(),
        () => this.#answered(),
      );
    } else if (Date.now() - this.#askedAt >= longestSilence) {
      this.#set(false);
    }
  }

  #answered(): void {
    this.#askedAt = undefined;
    this.#set(true);
  }

  #set(responsive: boolean): void {
    if (responsive === this.#responsive) return;
    this.#responsive = responsive;
    this.options.changed(responsive);
  }
}
