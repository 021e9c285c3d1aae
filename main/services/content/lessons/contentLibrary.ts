/*
 * Holds the known catalog in memory, compares it with the server's and loads day packs when they
 * are asked for. load() reads the cache once; sync() waits for that, fetches the catalog and
 * replaces #known when its SHA-256 differs. pack() finds a key in #known and leaves the rest to
 * the PackLoader, and summaries and trainers are derived from what it returns. The loader and
 * KeptLessons share one Era with this class, by which work begun before clear() can tell that its
 * result no longer counts.
 */
import type { SessionState } from '../../../../bridge/session';
import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import { Era } from '../era';
import { ContentFetchError, contentProblemOf, type ContentProblem } from '../feed/contentFetchError';
import { sha256Of } from '../feed/files';
import { FeedTimer } from '../feedTimer';
import { isRecent } from '../keptVersion';
import { parseCatalogBytes } from './catalog';
import type { FileContentCache } from './contentCache';
import type { PackParts } from './contentIndex';
import type { DayPack } from './dayPack';
import { packParts, summaryOfPack, type DaySummary } from './daySummary';
import { KeptLessons } from './keptLessons';
import { knownOf, planModuleIs, type CatalogEntry, type KnownCatalog } from './knownCatalog';
import type { LessonFiles } from './lessonFiles';
import { nativeTrainerOfPack, trainerInfoOfPack, type NativeTrainer, type TrainerInfo } from './nativeTrainer';
import { PackLoader, type LoadedPack } from './packLoader';

interface Options {
  readonly source: Pick<LessonFiles, 'fetchCatalog' | 'fetchPack'>;
  readonly cache: FileContentCache;
  readonly log?: Log;
  readonly onChange?: () => void;
  readonly now?: () => number;
  readonly maxCacheBytes?: number;
}

interface SyncResult {
  readonly changed: boolean;
  readonly problem?: ContentProblem;
}

export interface LearningFeedStatus {
  /** Whether a catalog is known. */
  readonly catalog: boolean;
  /**
   * The first 16 characters of the catalog's SHA-256; a LibraryDay's revision is the full SHA-256
   * of its pack.
   */
  readonly revision: string | null;
  readonly updatedAt: string | null;
  readonly syncing: boolean;
  /**
   * The last check that succeeded, taken from the kept index, so it can stem from an earlier run.
   * `attemptedAt` is the last try of this run, whether it succeeded or failed.
   */
  readonly checkedAt: number | null;
  readonly attemptedAt: number | null;
  readonly problem: ContentProblem | null;
}

export interface LibraryDay {
  readonly key: string;
  readonly code: string;
  readonly moduleName: string;
  readonly day: number;
  readonly date: string;
  readonly title: string;
  readonly revision: string;
  readonly updatedAt: string;
  readonly publishedAt: string | null;
  readonly cached: boolean;
  readonly problem: ContentProblem | null;
  readonly reportLines: readonly string[] | null;
  /**
   * Both true while the pack isn't kept, since nothing is known against either part yet.
   */
  readonly parts: PackParts;
}

interface Unavailable {
  readonly kind: 'unavailable';
  readonly problem: ContentProblem;
}
interface Summarized {
  readonly kind: 'summary';
  readonly summary: DaySummary;
  readonly revision: string;
}
interface Trained<Trainer> {
  readonly kind: 'trainer';
  readonly trainer: Trainer;
  readonly revision: string;
}

const minute = 60_000;
const firstSyncMs = minute;
const laterSyncMs = 180 * minute;
const freshForMs = 10 * minute;
const shortestGapMs = minute;
const packsAhead = 4;
const packsToFill = 14;
const defaultCacheBytes = 96 * 1024 * 1024;

/**
 * The lessons of the modules, day by day, as the content server publishes them. No screen of this version shows them: it
 * only deletes what earlier ones stored.
 */
export class ContentLibrary {
  readonly #timer = new FeedTimer({
    // With a catalog checked 5 minutes ago the first look waits three hours; with one checked 20
    // minutes ago, or none, it waits one minute.
    firstMs: () => (this.#isFresh() ? laterSyncMs : firstSyncMs),
    look: () => this.#look(),
  });
  readonly #era = new Era();
  readonly #kept: KeptLessons;
  readonly #packs: PackLoader;
  #known: KnownCatalog | undefined;
  /**
   * Stays set after the reading has ended, so that later calls of load() share the one result.
   */
  #loading: Promise<void> | undefined;
  #syncing: Promise<SyncResult> | undefined;
  #attemptedAt: number | null = null;
  #problem: ContentProblem | null = null;
  /** The catalog was compared with the server's a moment ago, or in this run. */
  #confirmed = false;

  constructor(private readonly options: Options) {
    const log = (text: string): void => this.#log(text);
    this.#kept = new KeptLessons({
      cache: options.cache,
      era: this.#era,
      now: () => this.#now(),
      maxCacheBytes: options.maxCacheBytes ?? defaultCacheBytes,
      // #packs is assigned further down, so this may run only once the constructor is through with
      // it.
      onForget: (revision) => this.#packs.lines.delete(revision),
      log,
    });
    this.#packs = new PackLoader({
      source: options.source,
      kept: this.#kept,
      era: this.#era,
      entryOf: (key) => this.#known?.entries.get(key),
      // Leaves out the kept validators, so the catalog is asked for anew. If a sync is already
      // under way, that one is joined instead, even when it does send them.
      readCatalogAgain: () => this.sync({ unconditional: true }),
      stored: () => this.#evict(),
      onChange: () => this.#changed(),
      log,
    });
  }

  load(): Promise<void> {
    return (this.#loading ??= this.#readCache());
  }

  status(): LearningFeedStatus {
    return {
      catalog: this.#known !== undefined,
      revision: this.#known?.sha256.slice(0, 16) ?? null,
      updatedAt: this.#known?.catalog.updatedAt ?? null,
      syncing: this.#syncing !== undefined,
      checkedAt: this.#kept.catalog?.checkedAt ?? null,
      attemptedAt: this.#attemptedAt,
      problem: this.#problem,
    };
  }

  /**
   * Put together from memory alone, without reading a file. `cached` means that the index has an
   * entry for the pack.
   */
  days(): readonly LibraryDay[] {
    const { packs } = this.#kept;
    return this.#entries().map((entry) => {
      const { key, code, moduleName, day } = entry;
      const { date, title, sha256: revision, updatedAt } = day;
      const kept = packs.get(revision);
      return {
        key,
        code,
        moduleName,
        day: day.day,
        date,
        title,
        revision,
        updatedAt,
        publishedAt: kept?.publishedAt ?? null,
        cached: kept !== undefined,
        problem: this.#packs.problemOf(entry),
        reportLines: this.#packs.lines.get(revision) ?? null,
        parts: kept?.parts ?? { summary: true, trainer: true },
      };
    });
  }

  /** All days that there are; nothing while that may be out of date. */
  baseline(): { readonly catalogUpdatedAt: string; readonly keys: readonly string[] } | null {
    // A catalog from the cache may be old, so it doesn't count until a sync succeeds or its last
    // check proves recent. A sync that fails later doesn't take the confirmation back.
    if (!this.#known || !this.#confirmed) return null;
    return { catalogUpdatedAt: this.#known.catalog.updatedAt, keys: [...this.#known.entries.keys()] };
  }

  has(key: string): boolean {
    return this.#known?.entries.has(key) ?? false;
  }

  follow(state: Pick<SessionState, 'status' | 'workspace'>): void {
    this.#timer.follow(state);
  }

  stop(): void {
    this.#timer.stop();
  }

  /**
   * Starts a sync only if none was tried in this run. After a failed one it does nothing; trying
   * again is left to the timer and refresh().
   */
  ensureCatalog(): void {
    if (!this.#known && !this.#syncing && this.#attemptedAt === null) void this.sync();
  }

  whenIdle(): Promise<void> {
    return this.options.cache.settle();
  }

  async refresh(): Promise<{ readonly refreshed: true } | { readonly refreshed: false; readonly reason: 'recent' }> {
    // Failed attempts count too: after one at 0 ms, a call at 30 000 ms is refused and one at 60
    // 000 ms goes ahead. While a sync is running, the call joins it instead of being refused.
    if (!this.#syncing && isRecent(this.#attemptedAt, shortestGapMs, this.#now()))
      return { refreshed: false, reason: 'recent' };
    await this.sync();
    // Says that a sync has run, not that it succeeded; a failure shows in status().
    return { refreshed: true };
  }

  /**
   * One sync at a time: callers that come while it runs get the same promise, and their
   * `unconditional` has no effect.
   */
  sync({ unconditional = false } = {}): Promise<SyncResult> {
    if (this.#syncing) return this.#syncing;
    const syncing = this.#runSync(unconditional).finally(() => {
      // clear() may have dropped this sync and a newer one may have taken its place, which must
      // stay registered.
      if (this.#syncing === syncing) this.#syncing = undefined;
      this.#changed();
    });
    this.#syncing = syncing;
    this.#changed();
    return syncing;
  }

  async pack(key: string): Promise<LoadedPack> {
    await this.load();
    const entry = this.#known?.entries.get(key);
    // No sync is started here, so a key is missing as well when no catalog has been had yet.
    if (!entry) throw new ContentFetchError('missing', 'The catalog lists no such day.');
    return this.#packs.load(entry);
  }

  async summary(key: string): Promise<Summarized | Unavailable> {
    const read = await this.#read(key, 'summary');
    if (read.kind === 'unavailable') return read;
    return { kind: 'summary', summary: summaryOfPack(read.pack), revision: read.revision };
  }

  async trainerInfo(key: string): Promise<Trained<TrainerInfo> | Unavailable> {
    const read = await this.#read(key, 'trainer');
    if (read.kind === 'unavailable') return read;
    return { kind: 'trainer', trainer: trainerInfoOfPack(read.pack), revision: read.revision };
  }

  async nativeTrainer(key: string): Promise<Trained<NativeTrainer> | Unavailable> {
    const read = await this.#read(key, 'trainer');
    if (read.kind === 'unavailable') return read;
    return { kind: 'trainer', trainer: nativeTrainerOfPack(read.pack), revision: read.revision };
  }

  /** The summaries of some days; where a day has several modules, the course plan's counts. */
  async fillSummaries(
    dates: readonly string[],
    moduleOn: (date: string) => string | undefined = () => undefined,
  ): Promise<{
    readonly summaries: ReadonlyMap<string, readonly DaySummary[]>;
    readonly failed: ReadonlySet<string>;
  }> {
    await this.load();
    const summaries = new Map<string, readonly DaySummary[]>();
    const failed = new Set<string>();
    // The budget is for the whole call, not for one date. From 14, a date with 10 entries leaves
    // 4; a date with 5 then fails without using any, and a later one with 3 still loads and leaves
    // 1. Packs that are already kept count too.
    let left = packsToFill;
    for (const date of dates) {
      const all = this.#entries().filter(({ day }) => day.date === date);
      const planned = all.filter(({ code }) => planModuleIs(moduleOn(date) ?? '', code));
      // The plan decides only when it matches exactly one of the day's modules. With no match or
      // several, all of them are taken.
      const entries = planned.length === 1 ? planned : all;
      const packs = entries.length > left ? undefined : await this.#loadAll(entries);
      // A date without entries yields an empty list and ends up in neither result.
      if (packs === undefined) failed.add(date);
      else if (packs.length > 0) summaries.set(date, packs.map(summaryOfPack));
      if (entries.length <= left) left -= entries.length;
    }
    return { summaries, failed };
  }

  /** Forgets everything and removes the folder; what is under way leaves nothing behind. */
  async clear(): Promise<void> {
    // Has to come first: from here on, work under way finds its era over and doesn't put back what
    // is reset below.
    this.#era.end(new ContentFetchError('unreachable', 'The learning content was deleted.'));
    this.#known = undefined;
    // Already resolved, so that a later load() doesn't read the folder again.
    this.#loading = Promise.resolve();
    this.#syncing = undefined;
    this.#attemptedAt = null;
    this.#problem = null;
    this.#confirmed = false;
    this.#kept.forgetAll();
    this.#packs.forgetAll();
    await this.options.cache.clear();
    this.#changed();
  }

  #now(): number {
    return (this.options.now ?? Date.now)();
  }

  #log(text: string): void {
    this.options.log?.(text);
  }

  #changed(): void {
    this.options.onChange?.();
  }

  #isFresh(): boolean {
    return this.#known !== undefined && isRecent(this.#kept.catalog?.checkedAt, freshForMs, this.#now());
  }

  #entries(): readonly CatalogEntry[] {
    return [...(this.#known?.entries.values() ?? [])];
  }

  #evict(): Promise<void> {
    // Undefined without a catalog, which differs from an empty set: it isn't known then which
    // packs are still published.
    return this.#kept.evict({
      published: this.#known && new Set(this.#entries().map(({ day }) => day.sha256)),
      inUse: (revision) => this.#packs.isLoading(revision),
    });
  }

  /**
   * Failures are logged and not passed on, so sync() and pack() can wait for it and go on with no
   * catalog.
   */
  async #readCache(): Promise<void> {
    const isOver = this.#era.begin();
    try {
      const bytes = await this.#kept.load();
      if (isOver()) return;
      this.#known = bytes && this.#keptCatalog(bytes);
      // Without a usable catalog, what was noted of its version is dropped as well.
      if (!this.#known) this.#kept.note(null);
      this.#confirmed = this.#isFresh();
      await this.#evict();
    } catch (failure) {
      this.#log(`The learning content's cache could not be read: ${errorDetail(failure)}`);
    }
    this.#changed();
  }

  #keptCatalog(bytes: Uint8Array): KnownCatalog | undefined {
    try {
      return knownOf(parseCatalogBytes(bytes), sha256Of(bytes));
    } catch (failure) {
      this.#log(`The kept catalog is not used (${contentProblemOf(failure)}).`);
      return undefined;
    }
  }

  async #runSync(unconditional: boolean): Promise<SyncResult> {
    const isOver = this.#era.begin();
    // Read before the first wait, together with `isOver`, so that both belong to the era in which
    // this sync began.
    const { signal } = this.#era;
    await this.load();
    this.#attemptedAt = this.#now();
    // The validators go along only while the catalog itself is held. Otherwise an answer that
    // nothing has changed would leave the library with no catalog at all.
    const check = (this.#known && this.#kept.catalog) ?? undefined;
    try {
      const answer = await this.options.source.fetchCatalog(unconditional ? undefined : check, signal);
      if (isOver()) return { changed: false };
      // The bytes decide: a catalog that is served again unchanged doesn't count as new.
      const isNew = answer.kind === 'catalog' && sha256Of(answer.bytes) !== this.#known?.sha256;
      if (isNew) {
        await this.options.cache.writeCatalog(answer.bytes);
        // Asked again because clear() may have come during the write; setting #known now would
        // bring the deleted catalog back.
        if (isOver()) return { changed: false };
        this.#known = knownOf(answer.file, sha256Of(answer.bytes));
        this.#packs.dropOldFailures();
      }
      if (!this.#known) return { changed: false };
      // An answer without a catalog leaves the earlier validators in force, and just the time of
      // the check moves on.
      const { etag = null, lastModified = null } = answer.kind === 'catalog' ? answer : (check ?? {});
      this.#kept.note({ sha256: this.#known.sha256, etag, lastModified, checkedAt: this.#now() });
      this.#problem = null;
      this.#confirmed = true;
      await (isNew ? this.#evict() : this.#kept.write());
      return { changed: isNew };
    } catch (failure) {
      if (isOver()) return { changed: false };
      const problem = contentProblemOf(failure);
      // #known and #confirmed stay as they are, so the days already known remain available after a
      // failure.
      this.#problem = problem;
      this.#log(`The learning content's catalog could not be read (${problem}): ${errorDetail(failure)}`);
      return { changed: false, problem };
    }
  }

  async #look(): Promise<boolean> {
    // Taken before the sync replaces it; #prefetch needs both catalogs to tell which days have
    // changed.
    const previous = this.#known;
    const { changed, problem } = await this.sync();
    // Not waited for, so the timer gets its answer without the packs. The result is true when the
    // sync had a problem.
    if (changed) void this.#prefetch(previous);
    return problem !== undefined;
  }

  /** Loads a few packs before somebody asks for them: changed days first, then the latest. */
  async #prefetch(previous: KnownCatalog | undefined): Promise<void> {
    const known = this.#known;
    const { packs } = this.#kept;
    // 1 for a day that the previous catalog had, 0 for a new one. The sort puts the 1s first, then
    // the latest `updatedAt`, then the latest date. Days whose pack is unchanged since that
    // catalog are left out even if it isn't kept.
    const isOld = ({ key }: CatalogEntry): number => Number(previous?.entries.has(key) ?? false);
    const wanted = this.#entries()
      .filter(({ key, day }) => !packs.has(day.sha256) && previous?.entries.get(key)?.day.sha256 !== day.sha256)
      .toSorted(
        (one, other) =>
          isOld(other) - isOld(one) ||
          other.day.updatedAt.localeCompare(one.day.updatedAt) ||
          other.day.date.localeCompare(one.day.date),
      );
    for (const entry of wanted.slice(0, packsAhead)) {
      // The loads run one after another, and the rest is given up once a sync or clear() has
      // replaced the catalog they were chosen from.
      if (this.#known !== known) return;
      await this.#packs.load(entry).catch(() => undefined);
    }
  }

  /** All of them, or nothing when one can't be had. */
  async #loadAll(entries: readonly CatalogEntry[]): Promise<readonly DayPack[] | undefined> {
    try {
      // The first failure settles the result, but the other loads run on.
      const loaded = await Promise.all(entries.map((entry) => this.#packs.load(entry)));
      return loaded.map(({ pack }) => pack);
    } catch {
      return undefined;
    }
  }

  /** The day's pack, if it holds anything for this part. */
  async #read(key: string, part: keyof PackParts): Promise<(LoadedPack & { readonly kind: 'pack' }) | Unavailable> {
    try {
      const loaded = await this.pack(key);
      // A pack that loaded well but holds nothing for the part is answered as missing, like a day
      // that isn't listed.
      return packParts(loaded.pack)[part] ? { kind: 'pack', ...loaded } : { kind: 'unavailable', problem: 'missing' };
    } catch (failure) {
      // Failures of the feed become an answer; anything else is unexpected and goes on to the
      // caller.
      if (failure instanceof ContentFetchError) return { kind: 'unavailable', problem: failure.problem };
      throw failure;
    }
  }
}
