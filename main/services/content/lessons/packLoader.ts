/*
 * Loads day packs, from the kept copies if possible and otherwise from the server. Requests for
 * the same revision share one flight, which checks the kept bytes, fetches if needed, stores the
 * pack and remembers its report lines. A pack that doesn't match the catalog leads to one new
 * reading of the catalog and one more try. Failures are remembered per day together with their
 * revision, so that they lapse once the catalog names another.
 */
import { errorDetail } from '../../../errors';
import type { Log } from '../../../log';
import type { Era } from '../era';
import { ContentFetchError, contentProblemOf, type ContentProblem } from '../feed/contentFetchError';
import { verifyPackBytes, type DayPack } from './dayPack';
import { packParts } from './daySummary';
import type { KeptLessons } from './keptLessons';
import type { CatalogEntry } from './knownCatalog';
import type { LessonFiles } from './lessonFiles';

interface Options {
  readonly source: Pick<LessonFiles, 'fetchPack'>;
  readonly kept: KeptLessons;
  readonly era: Era;
  /** The day as the catalog has it now. */
  readonly entryOf: (key: string) => CatalogEntry | undefined;
  /** Reads the catalog anew, whatever is known of it. */
  readonly readCatalogAgain: () => Promise<unknown>;
  /** A pack was kept: there may be too many now. */
  readonly stored: () => Promise<void>;
  /**
   * Called after a pack was stored and after a failure was recorded.
   */
  readonly onChange: () => void;
  readonly log: Log;
}

export interface LoadedPack {
  readonly pack: DayPack;
  readonly revision: string;
}

/** Gets packs from this computer or from the server, each once at a time. A revision is the SHA-256 of a pack. */
export class PackLoader {
  /**
   * Keyed by revision, while the failures below are keyed by day and hold just the latest one of
   * each.
   */
  readonly #flights = new Map<string, Promise<LoadedPack>>();
  readonly #failures = new Map<string, { readonly revision: string; readonly problem: ContentProblem }>();
  /** Report lines of the packs that were loaded in this run, by revision. */
  readonly lines = new Map<string, readonly string[]>();

  constructor(private readonly options: Options) {}

  isLoading(revision: string): boolean {
    return this.#flights.has(revision);
  }

  /**
   * A failure counts only for the revision it happened with. If A failed and the catalog now names
   * B, there is no problem to report.
   */
  problemOf({ key, day }: CatalogEntry): ContentProblem | null {
    const failure = this.#failures.get(key);
    return failure?.revision === day.sha256 ? failure.problem : null;
  }

  /** The catalog is another one: what failed may be published anew. */
  dropOldFailures(): void {
    for (const [key, { revision }] of this.#failures)
      if (this.options.entryOf(key)?.day.sha256 !== revision) this.#failures.delete(key);
  }

  /**
   * Callers that ask while a revision is loading get the same promise, including its failure. A
   * later call starts anew.
   */
  load(entry: CatalogEntry): Promise<LoadedPack> {
    const { sha256 } = entry.day;
    const shared = this.#flights.get(sha256);
    if (shared) return shared;
    const isOver = this.options.era.begin();
    const flight = this.#readOrFetch(entry)
      .then((loaded) => {
        // The loaded revision can differ from the requested one after the catalog was read again,
        // so the lines go under the loaded one.
        if (!isOver()) this.lines.set(loaded.revision, loaded.pack.reportLines);
        return loaded;
      })
      .finally(() => {
        // After everything was forgotten, a newer flight may hold this place. Only the flight's
        // own entry may be removed.
        if (this.#flights.get(sha256) === flight) this.#flights.delete(sha256);
      });
    this.#flights.set(sha256, flight);
    return flight;
  }

  /**
   * Flights that are running aren't stopped by this. They are just no longer shared with new
   * callers.
   */
  forgetAll(): void {
    for (const known of [this.#flights, this.#failures, this.lines]) known.clear();
  }

  async #readOrFetch(entry: CatalogEntry): Promise<LoadedPack> {
    const { era, kept } = this.options;
    const { sha256 } = entry.day;
    const isOver = era.begin();
    if (kept.packs.has(sha256)) {
      // Kept bytes are checked against the catalog entry before use. A copy that is absent or
      // doesn't match is forgotten, and the pack is fetched as if it had never been kept.
      const pack = await this.#keptPack(entry);
      if (pack && !isOver()) kept.touch(sha256);
      if (!pack) await kept.forget(sha256);
      // The pack doesn't wait for this writing.
      if (!isOver()) void kept.write();
      if (pack) return { pack, revision: sha256 };
    }
    return this.#fetchVerified(entry);
  }

  async #keptPack({ code, day }: CatalogEntry): Promise<DayPack | undefined> {
    const bytes = await this.options.kept.read(day.sha256);
    try {
      return bytes && verifyPackBytes(bytes, code, day);
    } catch (failure) {
      const problem = contentProblemOf(failure);
      this.options.log(`A kept day pack is not its catalog entry's and is fetched again (${problem}).`);
      return undefined;
    }
  }

  /** The server may have a newer pack than the catalog that is known: then that is read again, once. */
  async #fetchVerified(entry: CatalogEntry, isRetry = false): Promise<LoadedPack> {
    const { entryOf, era, log, onChange, readCatalogAgain } = this.options;
    const isOver = era.begin();
    const { key, day } = entry;
    try {
      return await this.#fetch(entry);
    } catch (failure) {
      const problem = contentProblemOf(failure);
      // A wrong hash or size suggests that the server has moved on. Say the catalog names A but
      // the server sends B: the catalog is read again, and if it now names B, that is fetched with
      // the retry flag set. A second mismatch is recorded as a failure like any other, which keeps
      // this from looping.
      const isOther = problem === 'hash-mismatch' || problem === 'size-mismatch';
      if (isOther && !isRetry && !isOver()) {
        log(`A day pack did not match the catalog (${problem}); the catalog is read again once.`);
        await readCatalogAgain();
        const now = entryOf(key);
        if (now) return this.#fetchVerified(now, true);
        throw new ContentFetchError('missing', 'The day is no longer published.');
      }
      // A failure is recorded only while the catalog still names this revision. Otherwise it would
      // concern a pack that is no longer wanted.
      if (!isOver() && entryOf(key)?.day.sha256 === day.sha256) {
        this.#failures.set(key, { revision: day.sha256, problem });
        log(`A day pack could not be read (${problem}).`);
        onChange();
      }
      // Other errors are wrapped, so that callers get the problem along with the detail.
      throw failure instanceof ContentFetchError ? failure : new ContentFetchError(problem, errorDetail(failure));
    }
  }

  async #fetch({ key, code, day }: CatalogEntry): Promise<LoadedPack> {
    const { era, kept, onChange, source, stored } = this.options;
    const isOver = era.begin();
    const { pack, bytes } = await source.fetchPack(code, day, era.signal);
    // Checked before storing, since a pack that arrives after a deletion must not be kept again.
    if (isOver()) throw new ContentFetchError('unreachable', 'The learning content was deleted.');
    const { publishedAt, updatedAt } = pack;
    // The pack is returned even if it was not stored. Only a stored one leads to the check for too
    // many packs and to a change report.
    if (await kept.store(day.sha256, bytes, { key, publishedAt, updatedAt, parts: packParts(pack) })) {
      await stored();
      onChange();
    }
    // A success clears the day's earlier failure, whichever revision that was for.
    this.#failures.delete(key);
    return { pack, revision: day.sha256 };
  }
}
