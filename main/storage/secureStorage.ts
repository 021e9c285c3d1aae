import { existsSync } from 'node:fs';
import { readdir, readFile, rename, rm } from 'node:fs/promises';
import path from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { errorDetail } from '../errors';
import type { Log } from '../log';
import { isHeld, isMissing, persist, type Pause } from './persist';
import { HeldFileError, replaceFile, writeWhole } from './replaceFile';

/** The operating system's secret storage. */
export interface SecretBackend {
  /** "basic_text" protects nothing and counts as no secret storage. */
  name(): string;
  isAvailable(): Promise<boolean>;
  encrypt(text: string): Promise<Uint8Array>;
  decrypt(bytes: Buffer): Promise<{ readonly result: string; readonly shouldReEncrypt: boolean }>;
}

interface Content {
  readonly data: unknown;
  /** The file was written with a key or in a form that is out of date: save it again. */
  readonly shouldReEncrypt: boolean;
}

export interface StoredData {
  /** What the file itself holds. */
  readonly current: Content | undefined;
  /** What lay there before starts at which no key opened it, the oldest first: to be removed once the file holds it too. */
  readonly earlier: readonly { readonly place: string; readonly data: unknown }[];
}

export class SecureStorageUnavailableError extends Error {
  override readonly name = 'SecureStorageUnavailableError';
  constructor() {
    super('Encryption by the operating system is not available.');
  }
}

/** The file is there and readable, but nothing this app and this user can use. */
export class SecureStorageReadError extends Error {
  override readonly name = 'SecureStorageReadError';
  constructor(file: string, reason: string, cause?: unknown) {
    super(`${nameOf(file)} cannot be used: ${reason}.`, { cause });
  }
}

/** The refusal as an outcome; every other failure stays one. */
function refusalIn(failure: unknown): SecureStorageReadError {
  if (failure instanceof SecureStorageReadError) return failure;
  throw failure;
}

interface Options {
  readonly log: Log;
  readonly pause?: Pause;
}

const turnOf = (aside: string): number => Number(/\d+$/.exec(aside)?.[0] ?? 1);

/**
 * Where files that no key opened wait for a start that has theirs, once something new was saved in their place: the
 * oldest first.
 */
export async function asidesOf(file: string): Promise<readonly string[]> {
  const { dir, base } = path.parse(file);
  const names = await readdir(dir).catch((failure: unknown) => {
    if (isMissing(failure)) return [];
    throw failure;
  });
  return names
    .filter((name) => name.startsWith(`${base}.unreadable`))
    .toSorted((one, other) => turnOf(one) - turnOf(other))
    .map((name) => path.join(dir, name));
}

const header = Buffer.from('Tovilo:safeStorage:v1\n', 'latin1');
const ownerOnly = 0o600;

export const nameOf = (file: string): string => file.split(/[/\\]/).at(-1) || 'The file';

function textOf(value: unknown): string {
  const text = JSON.stringify(value) as string | undefined;
  if (text === undefined) throw new TypeError('Only data with a JSON form can be saved.');
  return text;
}

/** Keeps JSON values in files that only this user on this computer can read. */
export class SecureStorage {
  #toldUnavailable = false;
  readonly #working = new Set<Promise<unknown>>();
  /** Saves that failed; each saves what there is to save by then. */
  readonly unsaved = new Set<() => Promise<unknown>>();
  /** Files that no key opened. */
  readonly #locked = new Set<string>();

  constructor(
    private readonly backend: SecretBackend,
    private readonly options: Options,
  ) {}

  async isAvailable(): Promise<boolean> {
    try {
      return this.backend.name() !== 'basic_text' && (await this.backend.isAvailable());
    } catch {
      return false;
    }
  }

  /** Counts a piece of work on a file as under way until it ends. */
  track<Result>(work: Promise<Result>): Promise<Result> {
    const done = (): boolean => this.#working.delete(work);
    this.#working.add(work);
    work.then(done, done);
    return work;
  }

  /** Waits until everything that was changed lies on disk; what could not be saved is tried once more. */
  async settle(): Promise<void> {
    await this.#idle();
    const unsaved = [...this.unsaved];
    this.unsaved.clear();
    await Promise.allSettled(unsaved.map((save) => save()));
    await this.#idle();
  }

  async #idle(): Promise<void> {
    do {
      await Promise.allSettled(this.#working);
      // What waited for one of these may begin to write now.
      await nextTurn();
    } while (this.#working.size > 0);
  }

  async encryptAndSave(file: string, value: unknown): Promise<void> {
    await this.replaceFile(file, await this.#encrypt(value));
  }

  /** Like `encryptAndSave`, but never writes the file in place: it fails rather than risk half a file. */
  async encryptAndSaveAtomic(file: string, value: unknown): Promise<void> {
    await this.#replace(file, await this.#encrypt(value));
  }

  /** The stored value; undefined when there is no file. */
  async readAndDecrypt(
    file: string,
    { allowPlaintext = false }: { readonly allowPlaintext?: boolean } = {},
  ): Promise<StoredData | undefined> {
    await this.#requireEncryption();
    const current = await this.#read(file, { allowPlaintext }).catch(refusalIn);
    const earlier: { place: string; data: unknown }[] = [];
    for (const place of await asidesOf(file)) {
      // One that stays closed waits on, however many starts it takes, and does not hold up those that have the file.
      const content = await this.#read(place, { tryOnce: current !== undefined }).catch(refusalIn);
      if (content && !(content instanceof Error)) earlier.push({ place, data: content.data });
    }
    if (!(current instanceof Error)) return current || earlier.length > 0 ? { current, earlier } : undefined;
    if (earlier.length === 0) throw current;
    return { current: undefined, earlier };
  }

  async #read(
    file: string,
    { allowPlaintext = false, tryOnce = false }: { readonly allowPlaintext?: boolean; readonly tryOnce?: boolean },
  ): Promise<Content | undefined> {
    const bytes = await persist(
      () => readFile(file),
      (failure) => !isMissing(failure),
      this.options.pause,
    ).catch((failure: unknown) => {
      if (isMissing(failure)) return undefined;
      throw failure;
    });
    if (!bytes) return undefined;
    const refuse = (reason: string, cause?: unknown): SecureStorageReadError => {
      const refusal = new SecureStorageReadError(file, reason, cause);
      this.options.log(refusal.message);
      return refusal;
    };
    const parse = (text: string, reason: string): unknown => {
      try {
        return JSON.parse(text);
      } catch {
        throw refuse(reason);
      }
    };
    if (!bytes.subarray(0, header.length).equals(header)) {
      if (!allowPlaintext) throw refuse('it is not an encrypted file of this app');
      return { data: parse(bytes.toString('utf8'), 'it is neither encrypted nor JSON'), shouldReEncrypt: true };
    }
    const secret = bytes.subarray(header.length);
    if (secret.length === 0) throw refuse('it holds no encrypted data');
    // A file that counts as unusable is replaced by the next save: the key may only be out of reach for a moment.
    const decrypted = await persist(
      () => this.backend.decrypt(secret),
      () => !tryOnce,
      this.options.pause,
    ).catch((cause: unknown) => {
      // A keyring that is still locked says so. Then the file is as good as before, and only cannot be read yet.
      if (/temporarily unavailable/i.test(errorDetail(cause))) throw cause;
      this.#locked.add(file);
      throw refuse("this account's key cannot decrypt it: written by another account or computer, or changed", cause);
    });
    return {
      data: parse(decrypted.result, 'its decrypted content is not JSON'),
      shouldReEncrypt: decrypted.shouldReEncrypt,
    };
  }

  /** Removes a file, or a folder with all that is in it. */
  async remove(place: string): Promise<void> {
    for (const each of [place, ...(await asidesOf(place))]) {
      await persist(() => rm(each, { recursive: true, force: true }), isHeld, this.options.pause);
    }
  }

  /** Puts the bytes in the file's place as a whole; only where that cannot be done it writes the file directly. */
  async replaceFile(file: string, bytes: Uint8Array): Promise<void> {
    try {
      await this.#replace(file, bytes);
    } catch (failure) {
      if (!(failure instanceof HeldFileError)) throw failure;
      await writeWhole(file, bytes, ownerOnly);
    }
  }

  async #replace(file: string, bytes: Uint8Array): Promise<void> {
    if (this.#locked.has(file)) {
      await this.#setAside(file);
      this.#locked.delete(file);
    }
    await replaceFile(file, bytes, { mode: ownerOnly, pause: this.options.pause });
  }

  /** Behind those that wait already: none ever takes the place of another. */
  async #setAside(file: string): Promise<void> {
    if (!existsSync(file)) return;
    const last = (await asidesOf(file)).at(-1);
    const aside = `${file}.unreadable${last ? turnOf(last) + 1 : ''}`;
    await persist(() => rename(file, aside), isHeld, this.options.pause);
  }

  async #encrypt(value: unknown): Promise<Uint8Array> {
    await this.#requireEncryption();
    return Buffer.concat([header, await this.backend.encrypt(textOf(value))]);
  }

  async #requireEncryption(): Promise<void> {
    if (await this.isAvailable()) return;
    if (!this.#toldUnavailable) {
      this.#toldUnavailable = true;
      this.options.log(
        'Encryption by the operating system is not available: encrypted files are neither read nor written.',
      );
    }
    throw new SecureStorageUnavailableError();
  }
}
