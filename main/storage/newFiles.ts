import { randomBytes } from 'node:crypto';
import { mkdir, open, rename, rm } from 'node:fs/promises';
import { isThere, uniqueDirectoryPath, uniqueFilePath } from './downloads';
import { hasCode, isHeld, persist } from './persist';

/** A path that nobody else gets until it is released. */
interface HeldPath {
  readonly path: string;
  readonly release: () => void;
}

/**
 * A file on its way. It lies under a name of its own until it is whole: one that a crash or a power cut has cut off
 * would pass for the file otherwise.
 */
export interface ArrivingFile {
  /** Where its bytes go. */
  readonly path: string;
  /** Everything is there: gives the file its name and answers its path. */
  finish(): Promise<string>;
  /** Nothing of it stays. */
  discard(): Promise<void>;
}

/** After a power cut, a file that was renamed before its content was written may be empty. */
async function toDisk(path: string): Promise<void> {
  const file = await open(path, 'r+');
  try {
    await file.sync();
  } finally {
    await file.close();
  }
}

/** Names for what the app saves: nothing is ever overwritten, also not what is still on its way to the disk. */
export class NewFiles {
  readonly #held = new Set<string>();

  /** Begins a file that somebody else writes. */
  begin(folder: string, name: string): ArrivingFile & HeldPath {
    const held = this.#hold(folder, name);
    const path = `${held.path}.${randomBytes(2).toString('hex')}.part`;
    const discard = async (): Promise<void> => {
      held.release();
      await rm(path, { force: true }).catch(() => undefined);
    };
    return {
      path,
      release: held.release,
      discard,
      finish: async () => {
        try {
          await toDisk(path);
          held.release();
          return await this.#moveTo(folder, name, path);
        } catch (failure) {
          await discard();
          throw failure;
        }
      },
    };
  }

  /** Writes a file of its own and answers its path. When the body breaks off, nothing of it stays. */
  async write(folder: string, name: string, body: AsyncIterable<Uint8Array>): Promise<string> {
    const [arriving, file] = await this.#make(
      () => this.begin(folder, name),
      (path) => open(path, 'wx'),
    );
    try {
      try {
        await file.writeFile(body);
      } finally {
        await file.close();
      }
    } catch (failure) {
      await arriving.discard();
      throw failure;
    }
    return arriving.finish();
  }

  /** Makes a folder of its own and answers its path. */
  async makeFolder(parent: string, name: string): Promise<string> {
    const [held] = await this.#make(
      () => this.#hold(parent, name, uniqueDirectoryPath),
      (path) => mkdir(path),
    );
    held.release();
    return held.path;
  }

  /** Takes the name with an empty file first: a file that another program has just saved there would be replaced. */
  async #moveTo(folder: string, name: string, from: string): Promise<string> {
    const [held, empty] = await this.#make(
      () => this.#hold(folder, name),
      (path) => open(path, 'wx'),
    );
    try {
      await empty.close();
      await persist(() => rename(from, held.path), isHeld);
      return held.path;
    } catch (failure) {
      await rm(held.path, { force: true }).catch(() => undefined);
      throw failure;
    } finally {
      held.release();
    }
  }

  /** Holds the first free path of this name. */
  #hold(folder: string, name: string, find = uniqueFilePath): HeldPath {
    const path = find(folder, name, (place) => this.#held.has(place.toLowerCase()) || isThere(place));
    // Windows tells no capital letters from small ones.
    const key = path.toLowerCase();
    this.#held.add(key);
    return { path, release: () => void this.#held.delete(key) };
  }

  /** Another program may be quicker: then the next name is tried. */
  async #make<Held extends HeldPath, Made>(
    hold: () => Held,
    make: (path: string) => Promise<Made>,
  ): Promise<readonly [held: Held, made: Made]> {
    for (;;) {
      const held = hold();
      try {
        return [held, await make(held.path)];
      } catch (failure) {
        held.release();
        if (!hasCode(failure, 'EEXIST')) throw failure;
      }
    }
  }
}
