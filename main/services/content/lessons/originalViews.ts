/*
 * Keeps the original lesson pages on this computer and decides which version of a page to show.
 * Loading restores the index and the manifest from the cache, and a sync then asks the server for
 * a newer manifest and gets the files that pages need. Opening a page uses the manifest's version,
 * or the last good one if that can't be had. A PDF is handed over as bytes, while an HTML page is
 * given as a URL whose requests are answered from the cache alone. All of this shares the known
 * entries and the index, and work begun before a deletion checks the era before it changes them.
 */
import type { LearnPart } from '../../../../bridge/navigation';
import type { SessionState } from '../../../../bridge/session';
import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import { Era } from '../era';
import { contentProblemOf, type ContentProblem } from '../feed/contentFetchError';
import { sha256Of } from '../feed/files';
import { FeedTimer } from '../feedTimer';
import type { LessonFiles } from './lessonFiles';
import type { FileOriginalViewCache } from './originalViewCache';
import { emptyViewIndex, readViewIndex, slotOf } from './originalViewIndex';
import {
  artifactOf,
  originalViewEntries,
  viewManifest,
  viewParts,
  type ViewArtifact,
  type ViewAsset,
  type ViewEntry,
} from './viewManifest';

interface Options {
  /**
   * The asset fetcher may be absent. Then assets that aren't kept yet stay missing, and their
   * pages are reported as incomplete.
   */
  readonly source: Pick<LessonFiles, 'fetchViewManifest' | 'fetchViewArtifact'> &
    Partial<Pick<LessonFiles, 'fetchViewAsset'>>;
  readonly cache: FileOriginalViewCache;
  readonly log?: Log;
  readonly now?: () => number;
}

/**
 * The current version has no problem and is not stale. A stale one carries the problem that kept
 * the current version away. A fallback is missing when no entry names the page, and unavailable
 * when neither version could be read.
 */
export type OriginalViewAnswer =
  | ({
      readonly kind: 'original';
      /** The last version that could be had is shown, because of this problem with the current one. */
      readonly stale: boolean;
      readonly problem: ContentProblem | null;
      /** How many files are missing that the page loads. */
      readonly incomplete?: { readonly missingAssets: number };
    } & ({ readonly format: 'pdf'; readonly data: Uint8Array } | { readonly format: 'html'; readonly url: string }))
  | { readonly kind: 'fallback'; readonly reason: 'missing'; readonly problem: null }
  | { readonly kind: 'fallback'; readonly reason: 'unavailable'; readonly problem: ContentProblem };

export interface ViewFile {
  readonly bytes: Uint8Array;
  readonly mime: string;
}

const firstSyncMs = 65_000;

/** Each day has an origin of its own, so that its pages share no storage with another's. */
export const originOf = (key: string): string => `day-${sha256Of(key).slice(0, 32)}`;

const isPinned = (bytes: Uint8Array, { sha256, size }: ViewArtifact | ViewAsset): boolean =>
  bytes.byteLength === size && sha256Of(bytes) === sha256;

/** The original pages of the lessons, as they were made for the class. */
export class OriginalViewLibrary {
  /**
   * The timer learns from the returned flag whether the look failed. A sync started elsewhere
   * reports its outcome too, through looked.
   */
  readonly #timer = new FeedTimer({
    firstMs: () => firstSyncMs,
    look: async () => {
      await this.sync();
      return this.#failed;
    },
  });
  /**
   * Work calls begin and gets a function that tells whether the era has ended since. Clearing ends
   * it, and the results of older work are then not kept.
   */
  readonly #era = new Era();
  /** The manifest's entries by their days' keys; none while there is no manifest. */
  #known: ReadonlyMap<string, ViewEntry> | undefined;
  /**
   * Replaced as a whole and never changed in place, since it starts out as the shared empty index.
   */
  #index = emptyViewIndex;
  #loading: Promise<void> | undefined;
  #syncing: Promise<void> | undefined;
  /**
   * Set once a sync has got past loading, even if it then fails. After that, opening a page no
   * longer waits for a sync of its own.
   */
  #attempted = false;
  /** The last look at the server. */
  #failed = false;

  constructor(private readonly options: Options) {}

  /** The origins whose pages may have stored something in the browser. */
  async storageHosts(): Promise<readonly string[]> {
    await this.load();
    // Pages that have left the manifest count as well, because they may have been shown from the
    // last good versions.
    const keys = [...(this.#known?.keys() ?? []), ...Object.values(this.#index.lastGood).map(({ key }) => key)];
    return [...new Set(keys.map(originOf))].toSorted();
  }

  /**
   * The era ends first, so that running work can't bring back what is deleted here. Loading counts
   * as done, which keeps the next call from reading the cache while it is being emptied. The next
   * opening may try a sync again.
   */
  async clear(): Promise<void> {
    this.#era.end(new Error('The canonical learning views were deleted.'));
    this.#known = undefined;
    this.#index = emptyViewIndex;
    this.#loading = Promise.resolve();
    this.#syncing = undefined;
    this.#attempted = false;
    await this.options.cache.clear();
  }

  load(): Promise<void> {
    // The promise is kept, so all callers share one reading of the cache. A failed reading is
    // logged and not repeated.
    return (this.#loading ??= this.#readCache());
  }

  follow(state: Pick<SessionState, 'status' | 'workspace'>): void {
    this.#timer.follow(state);
  }

  stop(): void {
    this.#timer.stop();
  }

  ensureManifest(): void {
    if (!this.#known && !this.#attempted) void this.sync();
  }

  sync(): Promise<void> {
    if (this.#syncing) return this.#syncing;
    const syncing = this.#runSync().finally(() => {
      // After a clear, a newer sync may be running. An older one must neither remove it nor report
      // to the timer.
      if (this.#syncing !== syncing) return;
      this.#syncing = undefined;
      this.#timer.looked(this.#failed);
    });
    this.#syncing = syncing;
    return syncing;
  }

  async open(key: string, part: LearnPart): Promise<OriginalViewAnswer> {
    await this.load();
    // Only the first opening without a manifest waits for the server. With a kept manifest, the
    // page is opened from that at once.
    if (!this.#known && !this.#attempted) await this.sync();
    const isOver = this.#era.begin();
    const artifact = artifactOf(this.#known?.get(key), part);
    // With no manifest at all, the lookup gives nothing either, and the answer is the same.
    if (!artifact) return { kind: 'fallback', reason: 'missing', problem: null };
    try {
      // A kept copy that matches needs no network. If the content is deleted meanwhile, the bytes
      // still answer this call but are not noted in the index.
      const bytes = (await this.#kept(artifact)) ?? (await this.#fetch(artifact));
      const now = this.#now();
      if (!isOver()) await this.#note(key, part, { artifact, storedAt: now, usedAt: now });
      return await this.#answer(key, part, artifact, bytes, null);
    } catch (failure) {
      const problem = contentProblemOf(failure);
      this.#log(`The canonical ${part} for ${key} could not be read (${problem}).`);
      // Suppose version A was opened before and the manifest now names B. If B can't be fetched, A
      // is shown as stale with B's problem. Its time of use is renewed, while its time of storage
      // stays.
      const last = this.#index.lastGood[slotOf(key, part)];
      const bytes = last && (await this.#kept(last.artifact));
      if (!bytes) return { kind: 'fallback', reason: 'unavailable', problem };
      await this.#note(key, part, { ...last, usedAt: this.#now() });
      return this.#answer(key, part, last.artifact, bytes, problem);
    }
  }

  /** A page or one of its files, for the scheme under which the pages are shown. */
  async readProtocol(origin: string, path: string): Promise<ViewFile | undefined> {
    await this.load();
    const [plain = ''] = path.split(/[?#]/);
    const part = viewParts.find((name) => plain === `/${name}.html`);
    if (part) {
      // The last version is the one that was opened; the manifest's may not be here.
      const pages = new Map([...this.#ownArtifacts(origin, part), ...this.#lastArtifacts(origin, part)]);
      // The map holds one page per day, and the last good one replaces the manifest's. Two pages
      // left mean that two days share this origin, and then neither is served. A PDF is not served
      // here either.
      const [page, another] = pages.values();
      return page?.kind === 'html' && !another ? this.#file(page) : undefined;
    }
    const relPath = plain.startsWith('/assets/') ? plain.slice('/assets/'.length) : '';
    // Paths outside the assets folder have become empty by now and end here too.
    if (!isPlainPath(relPath)) return undefined;
    // The files of the last good versions come first, since those pages were opened. A file that
    // isn't kept there is looked for among the manifest's.
    for (const artifacts of [this.#lastArtifacts, this.#ownArtifacts]) {
      // The methods were taken off the instance for the loop, so they need this passed along to
      // reach the private fields.
      const all = viewParts.flatMap((name) => artifacts.call(this, origin, name).map(([, artifact]) => artifact));
      // A path listed twice in one round is ambiguous and gives nothing in that round.
      const [asset, another] = all.flatMap(({ assets = [] }) => assets.filter((one) => one.relPath === relPath));
      const file = asset && !another ? await this.#file(asset) : undefined;
      if (file) return file;
    }
    return undefined;
  }

  #now(): number {
    return (this.options.now ?? Date.now)();
  }

  #log(text: string): void {
    this.options.log?.(text);
  }

  /** What the manifest has for days of this origin. */
  #ownArtifacts(origin: string, part: LearnPart): readonly (readonly [string, ViewArtifact])[] {
    return [...(this.#known ?? [])].flatMap(([key, entry]) => {
      const artifact = originOf(key) === origin && artifactOf(entry, part);
      return artifact ? [[key, artifact] as const] : [];
    });
  }

  #lastArtifacts(origin: string, part: LearnPart): readonly (readonly [string, ViewArtifact])[] {
    const all = Object.values(this.#index.lastGood);
    return all
      .filter((last) => last.part === part && originOf(last.key) === origin)
      .map(({ key, artifact }) => [key, artifact]);
  }

  async #readCache(): Promise<void> {
    const { cache } = this.options;
    const isOver = this.#era.begin();
    try {
      const index = readViewIndex(await cache.readIndex());
      if (isOver()) return;
      this.#index = index;
      const bytes = await cache.readManifest();
      // The manifest counts only if its hash is the one in the index. If the two were not written
      // together, it is ignored and the next sync asks for it in full.
      if (!bytes || isOver() || sha256Of(bytes) !== index.manifest?.sha256) return;
      this.#known = originalViewEntries(viewManifest.parse(bytes));
    } catch (failure) {
      this.#log(`The canonical learning-view cache could not be read: ${errorDetail(failure)}`);
    }
  }

  async #kept(file: ViewArtifact | ViewAsset): Promise<Uint8Array | undefined> {
    // Assets are found here as well, because the cache names both sorts of file by hash alone.
    // Size and hash are checked at each reading, so a damaged file counts as not kept.
    const bytes = await this.options.cache.readArtifact(file.sha256);
    return bytes && isPinned(bytes, file) ? bytes : undefined;
  }

  async #file(file: ViewArtifact | ViewAsset): Promise<ViewFile | undefined> {
    const bytes = await this.#kept(file);
    return bytes && { bytes, mime: file.mime };
  }

  async #fetch(artifact: ViewArtifact): Promise<Uint8Array> {
    const isOver = this.#era.begin();
    const bytes = await this.options.source.fetchViewArtifact(artifact, this.#era.signal);
    if (!isOver()) await this.options.cache.writeArtifact(artifact.sha256, bytes);
    return bytes;
  }

  async #note(
    key: string,
    part: LearnPart,
    last: { readonly artifact: ViewArtifact; readonly storedAt: number; readonly usedAt: number },
  ): Promise<void> {
    // The key and part are set last, so they always agree with the slot.
    const lastGood = { ...this.#index.lastGood, [slotOf(key, part)]: { ...last, key, part } };
    this.#index = { ...this.#index, lastGood };
    await this.options.cache.writeIndex(this.#index);
  }

  async #answer(
    key: string,
    part: LearnPart,
    { assets = [], kind }: ViewArtifact,
    data: Uint8Array,
    problem: ContentProblem | null,
  ): Promise<OriginalViewAnswer> {
    // Nothing is fetched here. If a page lists five assets and three are kept, it is shown with
    // two reported missing. If none is missing, the field is left out.
    const kept = await Promise.all(assets.map((asset) => this.#kept(asset)));
    const missingAssets = kept.filter((bytes) => !bytes).length;
    const about = {
      kind: 'original',
      stale: problem !== null,
      problem,
      ...(missingAssets > 0 && { incomplete: { missingAssets } }),
    } as const;
    return kind === 'pdf'
      ? { ...about, format: kind, data }
      : { ...about, format: kind, url: `tovilo-view://${originOf(key)}/${part}.html` };
  }

  async #runSync(): Promise<void> {
    const { cache, source } = this.options;
    const isOver = this.#era.begin();
    const { signal } = this.#era;
    // Loading has to come first: it restores the entries and the version that the request is built
    // from.
    await this.load();
    this.#attempted = true;
    try {
      // The known version is sent only if its entries are in memory. Otherwise an answer without a
      // manifest would leave nothing to show.
      const check = (this.#known && this.#index.manifest) ?? undefined;
      const answer = await source.fetchViewManifest(check, signal);
      if (isOver()) return;
      let manifest = check;
      if (answer.kind === 'manifest') {
        // The manifest is written before the index. If writing stops in between, the hashes differ
        // and the next start ignores the manifest.
        await cache.writeManifest(answer.bytes);
        if (isOver()) return;
        this.#known = originalViewEntries(answer.file);
        const { bytes, etag, lastModified } = answer;
        manifest = { sha256: sha256Of(bytes), etag, lastModified, checkedAt: null };
      }
      // Without a new manifest, the known version stays and only the time of the check is renewed.
      if (manifest) this.#index = { ...this.#index, manifest: { ...manifest, checkedAt: this.#now() } };
      // An asset that can't be fetched is logged there and doesn't make the sync a failure.
      await this.#keepAssets(isOver);
      if (!isOver()) await cache.writeIndex(this.#index);
      this.#failed = false;
    } catch (failure) {
      if (isOver()) return;
      this.#failed = true;
      this.#log(`The canonical learning-view manifest could not be read (${contentProblemOf(failure)}).`);
    }
  }

  /** Gets what the pages load, since they may reach nothing but what is kept here. */
  async #keepAssets(isOver: () => boolean): Promise<void> {
    const { cache, source } = this.options;
    // Goes through all assets at each sync, even if the manifest is unchanged, so files that were
    // missed before are tried again. They are fetched one after another.
    for (const [key, entry] of this.#known ?? [])
      for (const part of viewParts)
        for (const asset of artifactOf(entry, part)?.assets ?? []) {
          if (isOver() || (await this.#kept(asset))) continue;
          const where = `Asset ${asset.relPath} for ${key}/${part}`;
          try {
            const bytes = await source.fetchViewAsset?.(asset, this.#era.signal);
            if (!bytes || isOver()) continue;
            // The file is stored under the expected hash, so other bytes must not be written.
            if (isPinned(bytes, asset)) await cache.writeAsset(asset.sha256, bytes);
            else this.#log(`${where} failed integrity check.`);
          } catch (failure) {
            if (!isOver()) this.#log(`${where} could not be fetched (${contentProblemOf(failure)}).`);
          }
        }
  }
}

/** A path that says what it means: nothing in it is encoded or leads elsewhere. */
function isPlainPath(path: string): boolean {
  if (path === '' || path.startsWith('/') || path.includes('..') || path.includes('\\')) return false;
  try {
    // A path that decoding changes is refused: "a%20b.png" becomes "a b.png" and fails, while
    // "logo.png" passes. A broken escape such as "100%.png" throws and is refused below.
    return decodeURIComponent(path) === path;
  } catch {
    return false;
  }
}
