import type { IpcFailure, IpcResult } from '../../bridge';
import { Watched } from '../kit/watched';

/** What is known of one thing that the platform was asked for. */
export interface Reading<Data> {
  /** The last good answer. It stays while a new one is on its way, and also when that fails. */
  readonly data: Data | null;
  /** Why the last try brought nothing. */
  readonly failure: IpcFailure | null;
  readonly asking: boolean;
  /** When the data was asked for, in milliseconds. */
  readonly askedAt: number;
}

/** Asks the platform, one question at a time for each thing, and remembers the answers. */
export class Readings<Data> {
  readonly known = new Watched<ReadonlyMap<string, Reading<Data>>>(new Map());

  constructor(private readonly ask: (id: string) => Promise<IpcResult<Data>>) {}

  /**
   * Gives the failure, if it was one. Who asks again meanwhile starts no second request. The answer counts as newer than
   * `noticedAt`, also when the clock was set back since.
   */
  async read(id: string, noticedAt = 0): Promise<IpcFailure | null> {
    const last = this.known.get().get(id) ?? { data: null, askedAt: 0, asking: false };
    if (last.asking) return null;
    const { data, askedAt } = last;
    const now = Math.max(Date.now(), noticedAt);
    this.#set(id, { data, askedAt, failure: null, asking: true });
    let answer = await this.ask(id);
    // The sign-in changed while the request ran: the new one can simply ask again.
    if (!answer.ok && answer.code === 'session-changed') answer = await this.ask(id);
    if (answer.ok) {
      this.#set(id, { data: answer.data, askedAt: now, failure: null, asking: false });
      return null;
    }
    this.#set(id, { data, askedAt, failure: answer, asking: false });
    return answer;
  }

  /** What failed is tried again when it is next wanted. */
  forgetFailures(): void {
    const known = [...this.known.get()];
    if (!known.some(([, { failure }]) => failure)) return;
    const kept = known.filter(([, { failure, data }]) => !failure || data);
    this.known.set(new Map(kept.map(([id, reading]) => [id, { ...reading, failure: null }])));
  }

  #set(id: string, reading: Reading<Data>): void {
    this.known.set(new Map(this.known.get()).set(id, reading));
  }
}
