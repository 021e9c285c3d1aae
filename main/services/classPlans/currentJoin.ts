/** There is at most one run at a time. Whatever makes it pointless may stop it. */
export class CurrentJoin {
  #ending: AbortController | undefined;

  /** Nothing while another run is going. */
  begin(): AbortSignal | undefined {
    if (this.#ending) return undefined;
    this.#ending = new AbortController();
    return this.#ending.signal;
  }

  readonly stop = (): void => this.#ending?.abort();

  end(): void {
    this.#ending = undefined;
  }
}
