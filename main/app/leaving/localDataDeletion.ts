import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { Marker } from '../marker';
import { within } from '../within';

type Failures = readonly string[];

interface Options {
  readonly marker: Marker;
  readonly signOut: () => Promise<Failures>;
  readonly deleteData: () => Promise<Failures>;
  readonly log: Log;
}

/** Signs out and removes everything personal; a deletion that was interrupted is finished at the next start. */
export class LocalDataDeletion {
  #running = 0;
  #latest: Promise<unknown> = Promise.resolve();

  constructor(private readonly options: Options) {}

  get running(): boolean {
    return this.#running > 0;
  }

  /** Answers what could not be wiped or deleted. */
  run(): Promise<Failures> {
    const { log, marker, signOut } = this.options;
    return this.#counted(async () => {
      try {
        marker.set();
      } catch (failure) {
        log(`The deletion marker could not be written: ${errorDetail(failure)}`);
      }
      return [...(await signOut()), ...(await this.#deleteData())];
    });
  }

  resume(): void {
    if (!this.options.marker.exists()) return;
    this.options.log('The last deletion of the local data was not finished; it is done now.');
    void this.#counted(() => this.#deleteData());
  }

  async settle(ms: number): Promise<void> {
    await within(ms, this.#latest, () => undefined);
  }

  /** Before somebody signs in: waits for a deletion, and tries once more what the last one could not remove. */
  async finish(ms: number): Promise<void> {
    await within(ms, this.#finished(), () => undefined);
  }

  /** Somebody signed in: what lies here from now on is new, and no later start may delete it. */
  forget(): void {
    try {
      this.options.marker.clear();
    } catch (failure) {
      this.options.log(`The deletion marker could not be removed: ${errorDetail(failure)}`);
    }
  }

  async #finished(): Promise<void> {
    await this.#latest;
    if (!this.running) this.resume();
    await this.#latest;
  }

  async #deleteData(): Promise<Failures> {
    const failures = await this.options.deleteData();
    if (failures.length === 0) this.forget();
    else this.options.log(`The local data were not all deleted: ${failures.join('; ')}`);
    return failures;
  }

  async #counted(work: () => Promise<Failures>): Promise<Failures> {
    this.#running++;
    const running = work().finally(() => this.#running--);
    this.#latest = running.catch(() => undefined);
    return running;
  }
}
