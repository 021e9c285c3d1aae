import { currentLane, inLane, RequestLane } from './lanes';

/** One read for all who want the same at the same time, as urgent as the most urgent of them. */
export class SharedRead<Result> {
  readonly #lane = new RequestLane();
  readonly #result: Promise<Result>;

  constructor(read: () => Promise<Result>) {
    this.#lane.share(currentLane());
    this.#result = inLane(this.#lane, read);
  }

  join(): Promise<Result> {
    this.#lane.share(currentLane());
    return this.#result;
  }
}

/** Reads on their way, by what they read: who asks for the same joins in. */
export class SharedReads<Result> {
  readonly #running = new Map<string, SharedRead<Result>>();

  async join(key: string, read: () => Promise<Result>): Promise<Result> {
    const running = this.#running.get(key);
    if (running) return running.join();
    const own = new SharedRead(read);
    this.#running.set(key, own);
    try {
      return await own.join();
    } finally {
      this.#running.delete(key);
    }
  }
}
