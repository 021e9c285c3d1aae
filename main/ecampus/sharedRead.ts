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
