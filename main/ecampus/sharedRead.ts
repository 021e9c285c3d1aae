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

/** A read whose result holds from then on. One that fails is forgotten, so that whoever asks next tries again. */
export class KeptRead<Result> {
  #reading: SharedRead<Result> | undefined;

  constructor(private readonly read: () => Promise<Result>) {}

  async get(): Promise<Result> {
    const reading = (this.#reading ??= new SharedRead(this.read));
    try {
      return await reading.join();
    } catch (failure) {
      if (this.#reading === reading) this.#reading = undefined;
      throw failure;
    }
  }
}
