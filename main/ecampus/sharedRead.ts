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
