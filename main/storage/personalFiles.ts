import { readdir, stat } from 'node:fs/promises';
import path from 'node:path';
import type { Log } from '../log';
import { isThere } from './downloads';
import { hasCode, isMissing } from './persist';
import { personalPlaces, type PersonalPlace } from './personalPlaces';
import { SecureJsonFile } from './secureJsonFile';
import { asidesOf, type SecureStorage } from './secureStorage';

interface FileOptions<Value> {
  /** Reads the stored data; undefined when they are nothing usable. */
  readonly parse: (data: unknown) => Value | undefined;
  readonly log: Log;
  readonly unite?: (earlier: Value, newer: Value) => Value;
  readonly allowPlaintext?: boolean;
}

/** What the data folder keeps of a person, by its name there. */
export class PersonalFiles {
  readonly #opened = new Map<string, { remove(): Promise<void> }>();

  constructor(
    private readonly folder: string,
    private readonly storage: SecureStorage,
  ) {}

  /** For what outlives the deletion on purpose, too. */
  path(name: string): string {
    return path.join(this.folder, name);
  }

  /** Each file is opened once, so that its value in memory is the only one. */
  open<Value>(name: PersonalPlace, options: FileOptions<Value>): SecureJsonFile<Value> {
    const file = new SecureJsonFile({ filePath: this.path(name), storage: this.storage, ...options });
    this.#opened.set(name, file);
    return file;
  }

  /** Removes a file with its value in memory, or a folder with all that is in it. */
  async remove(name: PersonalPlace): Promise<void> {
    for (const [opened, file] of this.#opened) if (opened.startsWith(`${name}/`)) await file.remove();
    await (this.#opened.get(name)?.remove() ?? this.storage.remove(this.path(name)));
  }

  /** The same, but what was written at that time or later stays. */
  async removeOlder(name: PersonalPlace, time: number): Promise<void> {
    const asides = (await asidesOf(this.path(name))).map((aside) => path.relative(this.folder, aside));
    for (const file of [...(await this.#filesAt(name)), ...asides]) {
      // What was set aside may have gone with its file.
      if (!isThere(this.path(file))) continue;
      const { mtimeMs } = await stat(this.path(file));
      if (mtimeMs < time) await (this.#opened.get(file)?.remove() ?? this.storage.remove(this.path(file)));
    }
  }

  /** Removes the files of earlier runs whose names begin so; what this run has opened is its own. */
  async removeEarlier(beginning: `${PersonalPlace}/${string}`): Promise<void> {
    for (const file of await this.#filesAt(path.posix.dirname(beginning))) {
      if (file.startsWith(beginning) && !this.#opened.has(file)) await this.storage.remove(this.path(file));
    }
  }

  /**
   * Removes the copies that a crash left of writing these files. Those of this run may be being written; only a deletion
   * of everything takes them too.
   */
  async removeCopies({ ofThisRun = false } = {}): Promise<void> {
    const places = Object.values(personalPlaces);
    const inside = await Promise.all(places.map((place) => this.#filesAt(place)));
    const beside = (await this.#filesAt('', false)).filter((file) =>
      places.some((place) => file.startsWith(`${place}.`)),
    );
    for (const file of [...beside, ...inside.flat()]) {
      const writer = /\.(\d+)-[\da-f]+\.tmp$/.exec(file)?.[1];
      if (writer !== undefined && (ofThisRun || Number(writer) !== process.pid))
        await this.storage.remove(this.path(file));
    }
  }

  /** The file itself or all files in the folder, by their names in the data folder. */
  async #filesAt(name: string, recursive = true): Promise<readonly string[]> {
    try {
      const entries = await readdir(this.path(name), { recursive, withFileTypes: true });
      const files = entries.filter((entry) => entry.isFile());
      return files.map((file) =>
        path.relative(this.folder, path.join(file.parentPath, file.name)).replaceAll('\\', '/'),
      );
    } catch (failure) {
      if (isMissing(failure)) return [];
      if (hasCode(failure, 'ENOTDIR')) return [name];
      throw failure;
    }
  }
}
