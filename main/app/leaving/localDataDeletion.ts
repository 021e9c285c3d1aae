import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { NotedMarker } from '../marker';
import { within } from '../within';

type Failures = readonly string[];

interface Options {
  /** Its note is the time of a sign-in that came before everything was gone. */
  readonly marker: NotedMarker;
  readonly signOut: () => Promise<Failures>;
  /** Asks before each step whether something newer must stay. */
  readonly deleteData: (writtenBefore: () => number | undefined) => Promise<Failures>;
  readonly log: Log;
}

/** Signs out and removes everything personal; a deletion that was interrupted is finished at the next start. */
export class LocalDataDeletion {
  #running = 0;
  #latest: Promise<unknown> = Promise.resolve();
  #writtenBefore: number | undefined;

  constructor(private readonly options: Options) {}

  get running(): boolean {
    return this.#running > 0;
  }

  /** Answers what could not be wiped or deleted. */
  run(): Promise<Failures> {
    const { log, marker, signOut } = this.options;
    return this.#counted(async () => {
      this.#writtenBefore = undefined;
      try {
        marker.set();
      } catch (failure) {
        log(`The deletion marker could not be written: ${errorDetail(failure)}`);
      }
      return [...(await signOut()), ...(await this.#deleteData())];
    });
  }

  resume(): void {
    const { log, marker } = this.options;
    if (!marker.exists()) return;
    try {
      this.#writtenBefore = Number(marker.note()) || undefined;
    } catch (failure) {
      log(`The deletion of the local data has to wait for its marker: ${errorDetail(failure)}`);
      return;
    }
    log('The last deletion of the local data was not finished; it is done now.');
    void this.#counted(() => this.#deleteData());
  }

  async settle(ms: number): Promise<void> {
    await within(ms, this.#latest, () => undefined);
  }

  /** Before somebody signs in: waits for a deletion, and tries once more what the last one could not remove. */
  async finish(ms: number): Promise<void> {
    await within(ms, this.#finished(), () => undefined);
  }

  /** Somebody signed in at that time: what was written since is new, and no later try may delete it. */
  keepSince(time: number): void {
    const { log, marker } = this.options;
    if (!marker.exists() || this.#writtenBefore !== undefined) return;
    this.#writtenBefore = time;
    try {
      marker.set(String(time));
    } catch (failure) {
      log(`The deletion marker could not be dated: ${errorDetail(failure)}`);
      // Without the time the next start would delete what is new, too.
      this.#clear();
    }
  }

  async #finished(): Promise<void> {
    await this.#latest;
    if (!this.running) this.resume();
    await this.#latest;
  }

  async #deleteData(): Promise<Failures> {
    const failures = await this.options.deleteData(() => this.#writtenBefore);
    if (failures.length === 0) this.#clear();
    else this.options.log(`The local data were not all deleted: ${failures.join('; ')}`);
    return failures;
  }

  #clear(): void {
    try {
      this.options.marker.clear();
    } catch (failure) {
      this.options.log(`The deletion marker could not be removed: ${errorDetail(failure)}`);
    }
  }

  async #counted(work: () => Promise<Failures>): Promise<Failures> {
    this.#running++;
    const running = work().finally(() => this.#running--);
    this.#latest = running.catch(() => undefined);
    return running;
  }
}
