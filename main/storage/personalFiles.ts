import { readdir, rm } from 'node:fs/promises';
import path from 'node:path';
import type { Log } from '../log';
import { isMissing } from './persist';
import type { PersonalPlace } from './personalPlaces';
import { SecureJsonFile } from './secureJsonFile';
import type { SecureStorage } from './secureStorage';

interface FileOptions<Value> {
  /** Reads the stored data; undefined when they are nothing usable. */
  readonly parse: (data: unknown) => Value | undefined;
  readonly log: Log;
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
    await (this.#opened.get(name)?.remove() ?? rm(this.path(name), { recursive: true, force: true }));
  }

  /** Removes what a crash left of writing these files. */
  async removeTemporaryCopies(names: readonly PersonalPlace[]): Promise<void> {
    const files = await readdir(this.folder).catch((failure: unknown) => {
      if (isMissing(failure)) return [];
      throw failure;
    });
    for (const file of files) {
      if (file.endsWith('.tmp') && names.some((name) => file.startsWith(`${name}.`)))
        await rm(this.path(file), { force: true });
    }
  }
}
