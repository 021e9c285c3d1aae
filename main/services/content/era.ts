/** The time from one deletion to the next: what began in an earlier one must leave nothing behind. */
export class Era {
  #current = new AbortController();

  /** Ends what runs with this signal when the era ends. */
  get signal(): AbortSignal {
    return this.#current.signal;
  }

  /** Tells, also after a wait, whether the era in which this was called is over. */
  begin(): () => boolean {
    const { signal } = this.#current;
    return () => signal.aborted;
  }

  end(reason: Error): void {
    this.#current.abort(reason);
    this.#current = new AbortController();
  }
}
