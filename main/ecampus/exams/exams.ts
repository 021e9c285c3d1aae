import type { ExamRecord, ExamsProgress } from '../../../bridge/exams';
import type { IliasClient } from '../client';
import { currentLane, inLane, RequestLane } from '../lanes';
import { perClient } from '../memory';
import { IncompleteDiscoveryError } from './findExamFolders';
import type { AttemptStep } from './examStatus';
import { knownExams, type ExamsKeeper } from './knownExams';
import { readExams, type ExamsReading, type WholeReading } from './readExams';

interface Options {
  /** Where listings outlive the sign-in. */
  readonly keeper: ExamsKeeper;
  /** Fails when a course could not be read in which exams may be. */
  readonly requireAllFolders?: boolean | undefined;
  /** Also reads exams again that can no longer change. */
  readonly fresh?: boolean | undefined;
  readonly onProgress?: ((progress: ExamsProgress) => void) | undefined;
}

/** One reading for all who want the exams at the same time, as urgent as the most urgent of them. */
class SharedReading {
  readonly lane = new RequestLane();
  readonly strict: boolean;
  /** Somebody asked for it who shows the exams to the trainee. */
  forStudent = false;
  /** An exam has been begun or handed in since it began: it may have seen the exam before. */
  outdated = false;
  readonly result: Promise<WholeReading>;
  #progress: ExamsProgress | undefined;
  readonly #listeners = new Set<(progress: ExamsProgress) => void>();
  readonly #fresh = { asked: false, decided: false };

  constructor(client: IliasClient, { keeper, requireAllFolders = false }: Options) {
    this.strict = requireAllFolders;
    this.result = inLane(this.lane, () =>
      readExams(client, {
        keeper,
        strict: this.strict,
        onProgress: (progress) => {
          this.#progress = progress;
          for (const listener of this.#listeners) listener(progress);
        },
        wantsFresh: () => {
          this.#fresh.decided = true;
          return this.#fresh.asked;
        },
      }),
    );
  }

  /** Whether whoever wants settled exams read again comes too late for this reading. */
  get tooLateForFresh(): boolean {
    return this.#fresh.decided && !this.#fresh.asked;
  }

  async join({ requireAllFolders = false, fresh = false, onProgress }: Options): Promise<ExamsReading> {
    this.lane.share(currentLane());
    if (!requireAllFolders) this.forStudent = true;
    if (fresh) this.#fresh.asked = true;
    if (onProgress) {
      if (this.#progress) onProgress(this.#progress);
      this.#listeners.add(onProgress);
    }
    const { unread, ...reading } = await this.result;
    if (requireAllFolders && unread.length > 0) throw new IncompleteDiscoveryError(unread, true);
    return reading;
  }

  /** Settles with the reading, however it ends. */
  async ended(): Promise<void> {
    await this.result.catch(() => undefined);
  }
}

interface Readings {
  running?: SharedReading | undefined;
  /** The last one that missed no course. */
  complete?: ExamsReading & { readonly forStudent: boolean };
}

const readingsOf = perClient((): Readings => ({}));

function startReading(client: IliasClient, options: Options): SharedReading {
  const readings = readingsOf(client);
  const reading = new SharedReading(client, options);
  readings.running = reading;
  const end = (): void => {
    if (readings.running === reading) readings.running = undefined;
  };
  reading.result.then((read) => {
    if (read.foldersComplete && !reading.outdated) readings.complete = { ...read, forStudent: reading.forStudent };
    end();
  }, end);
  return reading;
}

/** The trainee's exams as they stand now. A reading that runs is joined; nobody starts a second one beside it. */
export async function getExamsReading(client: IliasClient, options: Options): Promise<ExamsReading> {
  for (;;) {
    client.assertAuthenticated();
    client.throwIfEnded();
    const running = readingsOf(client).running;
    if (running && (running.outdated || (options.fresh && running.tooLateForFresh))) {
      running.lane.share(currentLane());
      await running.ended();
      continue;
    }
    const reading = running ?? startReading(client, options);
    try {
      return await reading.join(options);
    } catch (failure) {
      // A reading that was stricter than this caller says nothing to it: the next one may bring what there is.
      const wasTooStrict = failure instanceof IncompleteDiscoveryError && failure.strictOnly;
      if (options.requireAllFolders || !reading.strict || !wasTooStrict) throw failure;
    }
  }
}

export const getExams = async (client: IliasClient, options: Options): Promise<readonly ExamRecord[]> =>
  (await getExamsReading(client, options)).exams;

/** What the trainee has just done with an exam. */
export interface ExamStep {
  readonly refId: string;
  readonly step: AttemptStep;
}

/**
 * An exam has been begun or handed in: whoever wants the exams from now on gets them from a reading of its own. What the
 * trainee has done counts at once, and is kept.
 */
export function outdateExamReadings(client: IliasClient, done?: ExamStep): void {
  const readings = readingsOf(client);
  const { running } = readings;
  if (running) running.outdated = true;
  delete readings.complete;
  if (!done) return;
  const at = Date.now();
  const note = (): void => {
    if (!client.signal?.aborted) void knownExams(client).noteAttempt(done.refId, done.step, at);
  };
  note();
  // That reading may have seen the exam before, and puts this in place of what is known.
  void running?.ended().then(note);
}

/** The last complete reading that the trainee caused, if it began so short a time ago. */
export function recentExams(client: IliasClient, maxAgeMs: number): ExamsReading | undefined {
  const { complete } = readingsOf(client);
  const isRecent = complete?.forStudent && Date.now() - complete.startedAt <= maxAgeMs;
  return isRecent ? complete : undefined;
}

/** Whether a reading has come to its end in this sign-in. */
export const examsListed = (client: IliasClient): boolean => knownExams(client).listed;

/** Makes known what an earlier sign-in of the account has listed. */
export async function knowKeptExams(client: IliasClient, keeper: ExamsKeeper): Promise<void> {
  await knownExams(client).ofAccount(client, keeper);
}

export const getExam = (client: IliasClient, refId: string): ExamRecord | undefined => knownExams(client).get(refId);

/**
 * Settles as soon as the exam is known. It makes the reading that runs as urgent as whoever waits; without one that
 * lists the exam it never settles.
 */
export async function whenExamListed(client: IliasClient, refId: string): Promise<void> {
  const known = knownExams(client);
  if (known.get(refId)) return;
  const running = readingsOf(client).running;
  const lane = currentLane();
  running?.lane.share(lane);
  await new Promise<void>((listed) => {
    const unfollow = known.follow(() => {
      if (!known.get(refId)) return;
      unfollow();
      running?.lane.unshare(lane);
      listed();
    });
    void running?.ended().then(() => {
      unfollow();
      running.lane.unshare(lane);
    });
  });
}
