import { errorCode } from '../../errors';
import type { Log } from '../../log';
import type { IliasClient } from '../client';
import type { FileLink } from '../courses/downloadPage';
import { sanitizeFileName } from './fileNames';
import { fetchFolderListing } from './folderListing';

export interface CrawledFolder {
  readonly title: string;
  /** From the start folder, with "/" between the names; empty for the start folder itself. */
  readonly path: string;
  readonly parent?: CrawledFolder;
}

interface FoundFile {
  readonly link: FileLink;
  readonly folder: CrawledFolder;
}

interface Options {
  readonly client: IliasClient;
  /** Ends the walk. */
  readonly signal: AbortSignal;
  /** A folder is about to be listed. */
  readonly onFolder: (folder: CrawledFolder, filesSoFar: number) => void;
  readonly log: Log;
}

/** The start folder is at depth 0. */
const maxFolderDepth = 15;
const maxFolders = 1000;

export const joinPath = (parent: string, name: string): string => (parent === '' ? name : `${parent}/${name}`);

/** After some failures nothing more can be asked of the platform. */
export function throwIfOver(signal: AbortSignal, failure: unknown): void {
  signal.throwIfAborted();
  if (errorCode(failure) === 'session-expired') throw failure;
}

/** A walk through a folder and all folders in it, in the platform's order. */
export class FolderCrawl {
  readonly files: FoundFile[] = [];
  folderCount = 0;
  skippedFolderCount = 0;
  readonly #visited = new Set<string>();
  readonly #collected = new Set<string>();

  constructor(private readonly options: Options) {}

  /** Fails only when this very folder cannot be listed, or the sign-in is over. */
  async read(refId: string, { title, ...place }: CrawledFolder, depth = 0): Promise<void> {
    const { client, signal, onFolder } = this.options;
    signal.throwIfAborted();
    this.#visited.add(refId);
    onFolder({ title, ...place }, this.files.length);
    const listing = await fetchFolderListing(client, refId);
    this.folderCount += 1;
    const folder: CrawledFolder = { ...place, title: title || (listing.title ?? `Folder_${refId}`) };
    for (const link of listing.files) this.#collect(link, folder);
    for (const { refId: inside, title: name } of listing.subfolders) {
      if (this.#visited.has(inside)) continue;
      const path = joinPath(folder.path, sanitizeFileName(name));
      await this.#readInside(inside, { title: name, path, parent: folder }, depth + 1);
    }
  }

  /** A folder that cannot be listed is left out; the others are still wanted. */
  async #readInside(refId: string, folder: CrawledFolder, depth: number): Promise<void> {
    const { signal, log } = this.options;
    if (depth > maxFolderDepth || this.folderCount >= maxFolders) {
      log('Skipped a folder beyond the folder download limits.');
      this.skippedFolderCount += 1;
      return;
    }
    try {
      await this.read(refId, folder, depth);
    } catch (failure) {
      throwIfOver(signal, failure);
      log(`A folder could not be listed (${errorCode(failure)}).`);
      this.skippedFolderCount += 1;
    }
  }

  /** What is linked twice is saved once, where it was met first. */
  #collect(link: FileLink, folder: CrawledFolder): void {
    const key = link.refId ?? link.url;
    if (!this.options.client.isEcampusUrl(link.url) || this.#collected.has(key)) return;
    this.#collected.add(key);
    this.files.push({ link, folder });
  }
}
