/*
 * Fetches what lessons are made of through one content client. The catalog and the view manifest
 * go through `fetchIfChanged` with the validators of an earlier answer. Day packs and view files
 * are pinned instead: an entry of the catalog or manifest names path, size and hash, and the bytes
 * are handed out only once they match it. Wrong paths and mismatches end in a `ContentFetchError`
 * whose problem tells the cases apart.
 */
import type { ContentClient, FeedFile, IfChanged, Validators } from '../contentClient';
import { ContentFetchError } from '../feed/contentFetchError';
import { sha256Of } from '../feed/files';
import { contentPathOf, originalViewPathOf } from '../feed/paths';
import { limits, mostCatalogBytes, parseCatalogBytes, type CatalogDay, type ContentCatalog } from './catalog';
import { verifyPackBytes, type DayPack } from './dayPack';
import { mostViewBytes, viewManifest, type ViewArtifact, type ViewAsset, type ViewManifest } from './viewManifest';

const catalog: FeedFile<'catalog', ContentCatalog> = {
  kind: 'catalog',
  path: 'catalog.json',
  mostBytes: mostCatalogBytes,
  parse: parseCatalogBytes,
};

/** What lessons are read from. */
export class LessonFiles {
  constructor(private readonly client: ContentClient) {}

  fetchCatalog(validators?: Validators, signal?: AbortSignal): Promise<IfChanged<'catalog', ContentCatalog>> {
    return this.client.fetchIfChanged(catalog, validators, signal);
  }

  fetchViewManifest(validators?: Validators, signal?: AbortSignal): Promise<IfChanged<'manifest', ViewManifest>> {
    return this.client.fetchIfChanged(viewManifest, validators, signal);
  }

  async fetchPack(
    moduleCode: string,
    day: CatalogDay,
    signal?: AbortSignal,
  ): Promise<{ readonly pack: DayPack; readonly bytes: Uint8Array }> {
    // The path has to have the form of a day pack before anything is requested; the URL in the
    // catalog alone is not enough.
    const path = contentPathOf(day.contentUrl);
    if (path === undefined)
      throw new ContentFetchError('malformed', 'The catalog names a day pack outside the format.');
    const tooLarge = 'The day pack is larger than the catalog names.';
    const bytes = await this.#getPinned(path, day.size, { most: limits.packBytes, tooLarge }, signal);
    // The bytes go along with the pack because the hash in the catalog is that of the bytes. A
    // pack written out as JSON again could differ from them.
    return { pack: verifyPackBytes(bytes, moduleCode, day), bytes };
  }

  fetchViewArtifact(artifact: ViewArtifact, signal?: AbortSignal): Promise<Uint8Array> {
    return this.#fetchView('artifact', artifact, signal);
  }

  fetchViewAsset(asset: ViewAsset, signal?: AbortSignal): Promise<Uint8Array> {
    return this.#fetchView('asset', asset, signal);
  }

  async #fetchView(
    what: 'artifact' | 'asset',
    { contentUrl, mime, sha256, size }: ViewArtifact | ViewAsset,
    signal: AbortSignal | undefined,
  ): Promise<Uint8Array> {
    const path = originalViewPathOf(contentUrl);
    if (path === undefined)
      throw new ContentFetchError('malformed', `The original-view manifest names an ${what} outside the format.`);
    const tooLarge = `The original-view ${what} is larger than the manifest names.`;
    const bytes = await this.#getPinned(path, size, { most: mostViewBytes[what], tooLarge, accept: mime }, signal);
    // `#getPinned` stops only what is too long, so a file that is too short is noticed here.
    if (bytes.byteLength !== size)
      throw new ContentFetchError('size-mismatch', `The original-view ${what} size is not the manifest size.`);
    if (sha256Of(bytes) !== sha256)
      throw new ContentFetchError('hash-mismatch', `The original-view ${what} SHA-256 is not the manifest SHA-256.`);
    return bytes;
  }

  /** A file that is longer than somebody said is not the one that they meant. */
  async #getPinned(
    path: string,
    size: number,
    { most, tooLarge, accept }: { readonly most: number; readonly tooLarge: string; readonly accept?: string },
    signal: AbortSignal | undefined,
  ): Promise<Uint8Array> {
    try {
      // The smaller number wins: an entry can lower the limit for its kind of file but not raise
      // it.
      return (await this.client.getPinned(path, { mostBytes: Math.min(size, most), accept, signal })).body;
    } catch (failure) {
      // Only when `size` was the smaller number does too large mean that the entry is
      // contradicted. With a size of 500 and a limit of 1000, a file of 600 bytes is a
      // `size-mismatch`; with a size of 2000 the limit itself was hit, and the failure goes on
      // unchanged.
      const isLonger = failure instanceof ContentFetchError && failure.problem === 'too-large' && size < most;
      throw isLonger ? new ContentFetchError('size-mismatch', tooLarge) : failure;
    }
  }
}
