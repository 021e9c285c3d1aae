import type { IpcFailure, IpcResult } from '../../bridge';
import { Watched } from '../shell/watched';

/** What is known of one thing that the platform was asked for. */
export interface Reading<Data> {
  /** The last good answer. It stays while a new one is on its way, and also when that fails. */
  readonly data: Data | null;
  /** Why the last try brought nothing. */
  readonly failure: IpcFailure | null;
  readonly asking: boolean;
  /** When the last try began, in milliseconds. */
  readonly askedAt: number;
}

/** Asks the platform, one question at a time for each thing, and remembers the answers. */
export class Readings<Data> {
  readonly known = new Watched<ReadonlyMap<string, Reading<Data>>>(new Map());

  constructor(private readonly ask: (id: string) => Promise<IpcResult<Data>>) {}

  /** Gives the failure, if it was one. Who asks again meanwhile starts no second request. */
  async read(id: string): Promise<IpcFailure | null> {
    const last = this.known.get().get(id);
    if (last?.asking) return null;
    const data = last?.data ?? null;
    const askedAt = Date.now();
    this.#set(id, { data, failure: null, asking: true, askedAt });
    const answer = await this.ask(id);
    const failure = answer.ok ? null : answer;
    this.#set(id, { data: answer.ok ? answer.data : data, failure, asking: false, askedAt });
    return failure;
  }

  /** What failed is unknown again, and asked for when it is next wanted. */
  forgetFailures(): void {
    const known = [...this.known.get()];
    const kept = known.filter(([, { failure, data }]) => !failure || data);
    if (kept.length < known.length) this.known.set(new Map(kept));
  }

  #set(id: string, reading: Reading<Data>): void {
    this.known.set(new Map(this.known.get()).set(id, reading));
  }
}
