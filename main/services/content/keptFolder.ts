import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { isMissing } from '../../storage/persist';
import { replaceFile } from '../../storage/replaceFile';

/** What was had from the content server, as it was served, with an index of what is known of it. */
export class KeptFolder {
  constructor(
    protected readonly folder: string,
    /** Removes the folder with all that is in it. */
    readonly clear: () => Promise<void>,
  ) {}

  async readIndex(): Promise<unknown> {
    const bytes = await this.read('index.json');
    try {
      return bytes && (JSON.parse(bytes.toString('utf8')) as unknown);
    } catch {
      return undefined;
    }
  }

  writeIndex(index: object): Promise<void> {
    return this.write('index.json', Buffer.from(JSON.stringify(index)));
  }

  protected async read(name: string): Promise<Buffer | undefined> {
    try {
      return await readFile(path.join(this.folder, name));
    } catch (failure) {
      if (isMissing(failure)) return undefined;
      throw failure;
    }
  }

  protected write(name: string, bytes: Uint8Array): Promise<void> {
    return replaceFile(path.join(this.folder, name), bytes);
  }
}
