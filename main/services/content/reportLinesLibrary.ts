/*
 * Holds the latest report lines in memory, backed by a store on disk and a content server. A
 * question first loads what the store kept, then runs a check if the last one is too old; a timer
 * runs the same check by itself. Callers share one load and one check at a time, and new lines go
 * to memory first and to the store after. Clearing ends the era, by which work begun earlier
 * learns that it must change nothing any more.
 */
import type { SessionState } from '../../../bridge/session';
import { errorDetail } from '../../errors';
import type { Log } from '../../log';
import type { ContentClient } from './contentClient';
import { Era } from './era';
import { contentProblemOf, type ContentProblem } from './feed/contentFetchError';
import { sha256Of } from './feed/files';
import { parseReportLinesBytes, type ReportLinesFile } from './feed/reportLines';
import { FeedTimer } from './feedTimer';
import { isRecent } from './keptVersion';
import { readReportLinesIndex, type FileReportLinesStore, type ReportLinesIndex } from './reportLinesStore';

interface Options {
  readonly source: Pick<ContentClient, 'fetchReportLines'>;
  readonly store: Pick<FileReportLinesStore, 'readIndex' | 'readLines' | 'writeIndex' | 'writeLines' | 'clear'>;
  /** The classes that are offered any. */
  readonly classes: readonly string[];
  readonly log: Log;
  readonly now?: () => number;
}

const firstCheckMs = 45_000;
const freshForMs = 10 * 60_000;
const shortestGapMs = 60_000;
const longestWaitMs = 4000;

/** What the class did, as proposals for its reports: kept on this computer, and looked after every few hours. */
export class ReportLinesLibrary {
  readonly #timer = new FeedTimer({ firstMs: () => firstCheckMs, look: () => this.#look() });
  /**
   * Set together with the index and with no await between, so the index describes these very
   * lines.
   */
  #file: ReportLinesFile | undefined;
  /** What is known of it. */
  #index: ReportLinesIndex | undefined;
  /**
   * Kept after it has settled, so the store is read once, however many ask.
   */
  #loading: Promise<void> | undefined;
  #checking: Promise<ContentProblem | null> | undefined;
  #attemptedAt: number | null = null;
  readonly #era = new Era();

  constructor(private readonly options: Options) {}

  follow(state: Pick<SessionState, 'status' | 'workspace'>): void {
    this.#timer.follow(state);
  }

  stop(): void {
    this.#timer.stop();
  }

  /** Asks the server first, but not again and again, and nobody waits long for it. */
  async lines(): Promise<ReportLinesFile | undefined> {
    await this.#load();
    const firstAreComing = this.#checking !== undefined && this.#file === undefined;
    // Within a minute of an attempt, the lines in memory are answered as they are. Only a caller
    // who would get nothing at all joins the running check.
    if (!this.#isFresh() && (firstAreComing || !isRecent(this.#attemptedAt, shortestGapMs, this.#now()))) {
      // Once this wins, the check goes on, and its lines serve a later caller. unref keeps the
      // wait from holding the process open.
      const longEnough = new Promise((resolve) => void setTimeout(resolve, longestWaitMs).unref());
      await Promise.race([this.check(), longEnough]);
    }
    return this.#file;
  }

  /** Only what is on this computer. */
  async cachedLines(): Promise<ReportLinesFile | undefined> {
    await this.#load();
    return this.#file;
  }

  /** Answers what went wrong. */
  check(): Promise<ContentProblem | null> {
    if (this.#checking) return this.#checking;
    const checking = this.#runCheck().finally(() => {
      // After a deletion a new check may already stand here, which an older one must not remove
      // when it ends.
      if (this.#checking === checking) this.#checking = undefined;
    });
    this.#checking = checking;
    return checking;
  }

  async clear(): Promise<void> {
    this.#era.end(new Error('The Berichtsheft lines were cleared.'));
    this.#loading = Promise.resolve();
    this.#checking = undefined;
    this.#file = undefined;
    this.#index = undefined;
    this.#attemptedAt = null;
    await this.options.store.clear();
  }

  #now(): number {
    return (this.options.now ?? Date.now)();
  }

  #isFresh(): boolean {
    return isRecent(this.#index?.checkedAt, freshForMs, this.#now());
  }

  #isOffered(file: ReportLinesFile): boolean {
    return this.options.classes.includes(file.class);
  }

  #load(): Promise<void> {
    return (this.#loading ??= this.#readKept());
  }

  async #readKept(): Promise<void> {
    const { log, store } = this.options;
    const isOver = this.#era.begin();
    try {
      const index = readReportLinesIndex(await store.readIndex());
      const bytes = await store.readLines();
      // A hash that does not fit means the file was changed, or a write ended before its index;
      // both count as nothing kept.
      if (isOver() || !bytes || sha256Of(bytes) !== index?.sha256) return;
      const file = parseReportLinesBytes(bytes);
      if (!this.#isOffered(file)) return;
      this.#file = file;
      this.#index = index;
    } catch (failure) {
      log(`The Berichtsheft lines kept could not be read: ${errorDetail(failure)}`);
    }
  }

  async #look(): Promise<boolean> {
    await this.#load();
    if (this.#isFresh()) return false;
    const problem = await this.check();
    // Lines that are missing on the server are no failure, so the timer does not come back sooner
    // for them.
    return problem !== null && problem !== 'missing';
  }

  async #runCheck(): Promise<ContentProblem | null> {
    const { log, source, store } = this.options;
    // Taken before the first await, so a deletion during the load ends this check, too.
    const { signal } = this.#era;
    const isOver = this.#era.begin();
    await this.#load();
    if (isOver()) return null;
    const index = this.#index;
    this.#attemptedAt = this.#now();
    try {
      const answer = await source.fetchReportLines(index, signal);
      if (isOver()) return null;
      if (answer.kind === 'not-modified') {
        this.#index = index && { ...index, checkedAt: this.#now() };
        if (this.#index) await this.#keep(store.writeIndex(this.#index));
        return null;
      }
      const { file, bytes, etag, lastModified } = answer;
      // Refused before anything is replaced: the older lines and the time of their check stay.
      if (!this.#isOffered(file)) {
        log('The lines served are of a class this Tovilo hands none out for.');
        return 'malformed';
      }
      this.#file = file;
      this.#index = { format: 1, sha256: sha256Of(bytes), etag, lastModified, checkedAt: this.#now() };
      await this.#keep(store.writeLines(bytes, this.#index));
      return null;
    } catch (failure) {
      // A deletion aborts the request; that is neither logged nor answered as a problem.
      if (isOver()) return null;
      const problem = contentProblemOf(failure);
      log(`The Berichtsheft lines could not be read (${problem}).`);
      return problem;
    }
  }

  async #keep(writing: Promise<void>): Promise<void> {
    // A failed write costs only the kept copy: the lines stay in memory and the check still
    // answers null.
    await writing.catch((failure: unknown) =>
      this.options.log(`The Berichtsheft lines could not be kept: ${errorDetail(failure)}`),
    );
  }
}
