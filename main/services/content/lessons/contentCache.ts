/*
 * Gives the catalog and the day packs their file names and leaves reading, writing and waiting for
 * writes to KeptFolder. A pack's name is its SHA-256, so a changed pack gets a new file beside the
 * old one.
 */
import { readdir, rm } from 'node:fs/promises';
import path from 'node:path';
import { KeptFolder } from '../keptFolder';

const packName = /^([\da-f]{64})\.json$/;

/** The lessons on this computer: the catalog, the packs by their SHA-256, and the index of both. */
export class FileContentCache extends KeptFolder {
  readCatalog(): Promise<Uint8Array | undefined> {
    return this.read('catalog.json');
  }

  writeCatalog(bytes: Uint8Array): Promise<void> {
    return this.write('catalog.json', bytes);
  }

  readPack(sha256: string): Promise<Uint8Array | undefined> {
    return this.read(`packs/${sha256}.json`);
  }

  writePack(sha256: string, bytes: Uint8Array): Promise<void> {
    return this.write(`packs/${sha256}.json`, bytes);
  }

  /**
   * With `force`, a pack that is already gone is no failure. Unlike a write, the removal is not
   * among the work that settle() waits for.
   */
  removePack(sha256: string): Promise<void> {
    return rm(path.join(this.folder, `packs/${sha256}.json`), { force: true });
  }

  async listPacks(): Promise<readonly string[]> {
    return (await this.#names('packs')).flatMap((name) => packName.exec(name)?.[1] ?? []);
  }

  /** Removes what a crash left half written. */
  async sweep(): Promise<void> {
    for (const folder of ['', 'packs'])
      for (const name of await this.#names(folder))
        if (name.endsWith('.tmp')) await rm(path.join(this.folder, folder, name), { force: true });
  }

  /**
   * A folder that can't be listed, for whatever reason, counts as empty.
   */
  #names(folder: string): Promise<readonly string[]> {
    return readdir(path.join(this.folder, folder)).catch(() => []);
  }
}
