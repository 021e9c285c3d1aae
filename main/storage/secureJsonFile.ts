import { errorDetail } from '../errors';
import type { Log } from '../log';
import { nameOf, SecureStorageReadError, SecureStorageUnavailableError, type SecureStorage } from './secureStorage';

interface Options<Value> {
  readonly filePath: string;
  readonly storage: SecureStorage;
  /** Reads the stored data; undefined when they are nothing usable. */
  readonly parse: (data: unknown) => Value | undefined;
  readonly log: Log;
  /**
   * Holds together what was saved before and during a run that could not read the file; without it, the newer value
   * counts.
   */
  readonly unite?: ((earlier: Value, newer: Value) => Value) | undefined;
  /** Takes a file that was written without encryption, and writes it again with it. */
  readonly allowPlaintext?: boolean | undefined;
}

/**
 * One encrypted file with its value in memory. Changes apply in the order of their calls, each on the result of the one
 * before. Without the operating system's secret storage the value lives in memory only.
 *
 * A file that cannot be read at the moment fails the call: taking it for empty would let the next save destroy it.
 */
export class SecureJsonFile<Value> {
  #value: Promise<Value | undefined> | undefined;
  #changes: Promise<unknown> = Promise.resolve();
  #disk: Promise<unknown> = Promise.resolve();
  /** The save that has not begun yet; changes that come until then are saved with it. */
  #waiting: { value: Value; readonly saved: Promise<boolean> } | undefined;
  #memoryOnly = false;
  #removals = 0;
  readonly #saveAgain = (): Promise<boolean> => this.update((value) => value);

  constructor(private readonly options: Options<Value>) {}

  get name(): string {
    return nameOf(this.options.filePath);
  }

  read(): Promise<Value | undefined> {
    if (this.#value) return this.#value;
    const loading = this.#load();
    this.#value = loading;
    loading.catch(() => {
      if (this.#value === loading) this.#value = undefined;
    });
    return loading;
  }

  write(value: Value): Promise<boolean> {
    return this.update(() => value);
  }

  /** Changes the value at once and saves it. Answers whether it was saved; a change that gives nothing leaves all as it is. */
  async update(change: (value: Value | undefined) => Value | undefined): Promise<boolean> {
    const removals = this.#removals;
    const saving = await this.#inTurn(async () => {
      const old = await this.read();
      if (removals !== this.#removals) return undefined;
      const value = change(old);
      if (value === undefined) return undefined;
      this.#value = Promise.resolve(value);
      return { saved: this.#saveSoon(value, removals) };
    });
    return saving ? saving.saved : false;
  }

  /** Changes the value only once it is saved; fails when it cannot be. The guard may throw to stop it. */
  async transaction(change: (value: Value | undefined) => Value, guard: () => void = () => undefined): Promise<void> {
    const removals = this.#removals;
    const check = (): void => {
      if (removals !== this.#removals) throw new Error('The local data were removed.');
      guard();
    };
    await this.#inTurn(async () => {
      const old = await this.read();
      check();
      const value = change(old);
      await this.#onDisk(async () => {
        check();
        if (this.#memoryOnly) throw new SecureStorageUnavailableError();
        await this.options.storage.encryptAndSaveAtomic(this.options.filePath, value);
      });
      if (removals === this.#removals) this.#value = Promise.resolve(value);
    });
  }

  /** Forgets the value and deletes the file; changes that are still waiting come to nothing. */
  async remove(): Promise<void> {
    this.#removals++;
    this.#waiting = undefined;
    this.#value = Promise.resolve(undefined);
    await this.#onDisk(() => this.options.storage.remove(this.options.filePath));
  }

  async #load(): Promise<Value | undefined> {
    const { filePath, storage, parse, log, allowPlaintext = false } = this.options;
    const removals = this.#removals;
    try {
      const stored = await storage.readAndDecrypt(filePath, { allowPlaintext });
      if (!stored || removals !== this.#removals) return undefined;
      const { current, earlier } = stored;
      const value = [...earlier, ...(current ? [current] : [])].map(({ data }) => parse(data)).reduce(this.#united);
      if (value === undefined) {
        log(`${this.name} holds no usable data; the next save replaces it.`);
        return undefined;
      }
      const places = earlier.map(({ place }) => place);
      if (current?.shouldReEncrypt || places.length > 0) void this.#saveAnew(value, places);
      return value;
    } catch (failure) {
      if (failure instanceof SecureStorageUnavailableError) this.#memoryOnly = true;
      else if (!(failure instanceof SecureStorageReadError)) throw failure;
      return undefined;
    }
  }

  readonly #united = (earlier: Value | undefined, newer: Value | undefined): Value | undefined => {
    if (newer === undefined || earlier === undefined) return newer ?? earlier;
    return this.options.unite?.(earlier, newer) ?? newer;
  };

  /** What was set aside goes only once its content lies in the file. */
  async #saveAnew(value: Value, asides: readonly string[]): Promise<void> {
    const { log, storage } = this.options;
    if (!(await this.update((current) => current ?? value))) return;
    await this.#onDisk(async () => {
      for (const aside of asides) await storage.remove(aside);
    }).catch((failure: unknown) =>
      log(`What was set aside of ${this.name} could not be removed: ${errorDetail(failure)}`),
    );
  }

  #saveSoon(value: Value, removals: number): Promise<boolean> {
    if (this.#waiting) {
      this.#waiting.value = value;
      return this.#waiting.saved;
    }
    const save = (): Promise<boolean> => {
      if (this.#waiting === waiting) this.#waiting = undefined;
      return this.#save(waiting.value, removals);
    };
    const waiting = { value, saved: this.#onDisk(save) };
    this.#waiting = waiting;
    return waiting.saved;
  }

  async #save(value: Value, removals: number): Promise<boolean> {
    if (this.#memoryOnly || removals !== this.#removals) return false;
    const { filePath, log, storage } = this.options;
    try {
      await storage.encryptAndSave(filePath, value);
      storage.unsaved.delete(this.#saveAgain);
      return true;
    } catch (failure) {
      if (failure instanceof SecureStorageUnavailableError) {
        this.#memoryOnly = true;
        return false;
      }
      log(`${this.name} could not be saved: ${errorDetail(failure)}`);
      storage.unsaved.add(this.#saveAgain);
      return false;
    }
  }

  #inTurn<Result>(change: () => Promise<Result>): Promise<Result> {
    const turn = this.options.storage.track(this.#changes.then(change, change));
    this.#changes = turn;
    return turn;
  }

  #onDisk<Result>(operation: () => Promise<Result>): Promise<Result> {
    const turn = this.options.storage.track(this.#disk.then(operation, operation));
    this.#disk = turn;
    return turn;
  }
}
