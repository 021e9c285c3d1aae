interface Waiting {
  readonly page: number;
  readonly start: () => Promise<void>;
}

/** Draws a document's pages one after the other, the one nearest to the reader first. */
export class DrawingQueue {
  #reading = 1;
  #waiting: readonly Waiting[] = [];
  #drawing = false;

  /** Says which page is being read. */
  readAt(page: number): void {
    this.#reading = page;
  }

  /** Takes a drawing; `start` answers when its turn is over and never fails. Answers a function that takes it back. */
  add(page: number, start: () => Promise<void>): () => void {
    const waiting = { page, start };
    this.#waiting = [...this.#waiting, waiting];
    void this.#draw();
    return () => {
      this.#waiting = this.#waiting.filter((other) => other !== waiting);
    };
  }

  async #draw(): Promise<void> {
    if (this.#drawing) return;
    this.#drawing = true;
    for (let next = this.#take(); next; next = this.#take()) await next.start();
    this.#drawing = false;
  }

  #take(): Waiting | undefined {
    const distance = ({ page }: Waiting): number => Math.abs(page - this.#reading);
    const [next] = this.#waiting.toSorted((one, other) => distance(one) - distance(other));
    this.#waiting = this.#waiting.filter((other) => other !== next);
    return next;
  }
}
