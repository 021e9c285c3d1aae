import { mkdir, open, rm } from 'node:fs/promises';
import { isThere, uniqueDirectoryPath, uniqueFilePath } from './downloads';

/** A path that nobody else gets until it is released. */
interface HeldPath {
  readonly path: string;
  release(): void;
}

const isTakenFailure = (failure: unknown): boolean =>
  failure instanceof Error && 'code' in failure && failure.code === 'EEXIST';

/** Names for what the app saves: nothing is ever overwritten, also not what is still on its way to the disk. */
export class NewFiles {
  readonly #held = new Set<string>();

  /** Holds the first free path of this name; for files that somebody else writes. */
  hold(folder: string, name: string, find = uniqueFilePath): HeldPath {
    const path = find(folder, name, (place) => this.#held.has(place.toLowerCase()) || isThere(place));
    // Windows tells no capital letters from small ones.
    const key = path.toLowerCase();
    this.#held.add(key);
    return { path, release: () => void this.#held.delete(key) };
  }

  /** Writes a file of its own and answers its path. When the body breaks off, nothing of it stays. */
  async write(folder: string, name: string, body: AsyncIterable<Uint8Array>): Promise<string> {
    const [held, file] = await this.#make(
      () => this.hold(folder, name),
      (path) => open(path, 'wx'),
    );
    try {
      try {
        await file.writeFile(body);
      } finally {
        await file.close();
      }
    } catch (failure) {
      await rm(held.path, { force: true }).catch(() => undefined);
      throw failure;
    } finally {
      held.release();
    }
    return held.path;
  }

  /** Makes a folder of its own and answers its path. */
  async makeFolder(parent: string, name: string): Promise<string> {
    const [held] = await this.#make(
      () => this.hold(parent, name, uniqueDirectoryPath),
      (path) => mkdir(path),
    );
    held.release();
    return held.path;
  }

  /** Another program may be quicker: then the next name is tried. */
  async #make<Made>(
    hold: () => HeldPath,
    make: (path: string) => Promise<Made>,
  ): Promise<readonly [held: HeldPath, made: Made]> {
    for (;;) {
      const held = hold();
      try {
        return [held, await make(held.path)];
      } catch (failure) {
        held.release();
        if (!isTakenFailure(failure)) throw failure;
      }
    }
  }
}
