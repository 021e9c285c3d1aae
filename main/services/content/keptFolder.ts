import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { isHeld, isMissing, persist } from '../../storage/persist';
import { replaceFile } from '../../storage/replaceFile';

/** What was had from the content server, as it was served, with an index of what is known of it. */
export class KeptFolder {
  readonly #writing = new Set<Promise<void>>();
  #lastIndex: Promise<void> = Promise.resolve();

  constructor(
    protected readonly folder: string,
    /** Removes the folder with all that is in it. */
    private readonly remove: () => Promise<void>,
  ) {}

  async readIndex(): Promise<unknown> {
    const bytes = await this.read('index.json');
    try {
      return bytes && (JSON.parse(bytes.toString('utf8')) as unknown);
    } catch {
      return undefined;
    }
  }

  /** The index as it is now; those that come close together are written one after another. */
  writeIndex(index: object): Promise<void> {
    const bytes = Buffer.from(JSON.stringify(index));
    const written = this.#tracked(this.#lastIndex.then(() => this.write('index.json', bytes)));
    this.#lastIndex = written.catch(() => undefined);
    return written;
  }

  async clear(): Promise<void> {
    // A file that is being written would bring the folder back.
    await this.settle();
    await this.remove();
  }

  /** Ends when nothing is being written any more. */
  async settle(): Promise<void> {
    do {
      await Promise.allSettled(this.#writing);
      // What waited for one of these may begin to write now.
      await nextTurn();
    } while (this.#writing.size > 0);
  }

  protected async read(name: string): Promise<Buffer | undefined> {
    try {
      return await persist(() => readFile(path.join(this.folder, name)), isHeld);
    } catch (failure) {
      if (isMissing(failure)) return undefined;
      throw failure;
    }
  }

  protected write(name: string, bytes: Uint8Array): Promise<void> {
    return this.#tracked(replaceFile(path.join(this.folder, name), bytes));
  }

  #tracked(work: Promise<void>): Promise<void> {
    const done = (): boolean => this.#writing.delete(work);
    this.#writing.add(work);
    work.then(done, done);
    return work;
  }
}
