import { randomBytes } from 'node:crypto';
import {
  practiceAttemptOf,
  practiceSummaryOf,
  type PracticeInfo,
  type PracticeProgress,
  type PracticeRecord,
} from '../../../bridge/practice';
import { examsListed, getExam } from '../../ecampus/exams/exams';
import {
  getCurrentEvaluation,
  getExamEvaluationTable,
  getKnownExamDetails,
  type ExamDetailsKeeper,
} from '../../ecampus/review/examDetails';
import { AppError, errorCode } from '../../errors';
import type { Log } from '../../log';
import type { SessionLease } from '../../session';
import type { ExamReadings } from '../exams/examReadings';
import { readAnswer } from './answerPages';
import { Preparation } from './preparation';
import { practiceIds, type IdOf } from './practiceIds';
import { buildPracticeExam, practiceInfoOf, practiceNeeds } from './practiceSet';

interface Options {
  readonly details: ExamDetailsKeeper;
  readonly readings: Pick<ExamReadings, 'knownExam' | 'listedExams'>;
  readonly log: Log;
  readonly secret?: Uint8Array;
}

interface Wanted {
  readonly operationId: string;
  readonly onProgress: (progress: PracticeProgress) => void;
}

const notToPractise = (): AppError =>
  new AppError('not-found', 'This exam is not one to practise.', { reason: 'practice-unavailable' });
const unprepared = (message: string): AppError => new AppError('not-found', message, { reason: 'practice-unprepared' });

/**
 * Makes finished exams to be practised from what the platform showed of them. It only ever reads there, and what it has
 * read is kept: a preparation that was stopped goes on where it ended.
 */
export class PracticeService {
  readonly #idOf: IdOf;
  readonly #preparations = new Map<string, Preparation>();

  constructor(private readonly options: Options) {
    this.#idOf = practiceIds(options.secret ?? randomBytes(32));
  }

  // Neither of these two asks the platform for anything, except whose account it is right after a sign-in.

  async info(lease: SessionLease, refId: string): Promise<PracticeInfo> {
    const { client } = lease;
    if (!client) return { kind: 'unavailable' };
    const { details: keeper, readings } = this.options;
    const exam = await readings.knownExam(client, refId);
    // An exam that is not known yet may still come.
    if (!exam && !examsListed(client)) return { kind: 'prepare' };
    const attempt = exam && practiceAttemptOf(exam);
    const details = attempt && (await getKnownExamDetails(client, attempt, { keeper }));
    lease.assertCurrent();
    return practiceInfoOf(exam, details, this.#idOf);
  }

  async open(lease: SessionLease, refId: string): Promise<PracticeRecord> {
    const { client } = lease;
    if (!client) throw notToPractise();
    const { details: keeper, log, readings } = this.options;
    const exam = await readings.knownExam(client, refId);
    if (!exam && !examsListed(client)) throw unprepared('The exams of this sign-in are not listed yet.');
    const attempt = exam && practiceAttemptOf(exam);
    if (!attempt) throw notToPractise();
    const details = await getKnownExamDetails(client, attempt, { keeper });
    lease.assertCurrent();
    const practice = buildPracticeExam(exam, attempt, details, this.#idOf);
    if (!practice) throw unprepared('The practice is not prepared.');
    const { questionCount, usable } = practiceSummaryOf(practice);
    if (usable === 0) throw new AppError('not-found', 'No question can be practised.', { reason: 'practice-empty' });
    log(`opened questions=${questionCount} supported=${usable}`);
    return practice;
  }

  /** Reads what is missing. Whoever wants the same exam meanwhile waits for the same reading. */
  prepare(lease: SessionLease, refId: string, { operationId, onProgress }: Wanted): Promise<PracticeInfo> {
    const key = `${lease.generation}:${refId}`;
    const preparation = this.#preparations.get(key) ?? new Preparation();
    this.#preparations.set(key, preparation);
    return preparation.join(operationId, onProgress, () =>
      this.#read(lease, refId, preparation).finally(() => this.#forget(preparation)),
    );
  }

  /** Stops the preparation that this operation waits for; answers whether there was one. */
  cancel(operationId: unknown): boolean {
    const wanted = [...this.#preparations.values()].find((preparation) => preparation.isWantedBy(operationId));
    if (!wanted) return false;
    wanted.stop();
    // The next one who wants the exam must not wait for a reading that was stopped.
    this.#forget(wanted);
    return true;
  }

  #forget(preparation: Preparation): void {
    for (const [key, each] of this.#preparations) if (each === preparation) this.#preparations.delete(key);
  }

  async #read(lease: SessionLease, refId: string, preparation: Preparation): Promise<PracticeInfo> {
    const { details: keeper, log, readings } = this.options;
    let reads = 0;
    const proceed = (): void => {
      lease.assertCurrent();
      preparation.assertWanted();
    };
    try {
      const client = await readings.listedExams(lease, refId);
      proceed();
      const exam = getExam(client, refId);
      const attempt = exam && practiceAttemptOf(exam);
      if (!attempt) throw notToPractise();

      let details = await getKnownExamDetails(client, attempt, { keeper });
      proceed();
      // The second time it is asked for in any case: what is kept does not hold, and was looked up in vain before.
      for (const refresh of [false, true]) {
        if (details) break;
        preparation.tell({ phase: 'table', done: 0, total: 0 });
        await getExamEvaluationTable(client, attempt, { keeper, refresh });
        reads++;
        proceed();
        details = await getKnownExamDetails(client, attempt, { keeper });
      }
      const { questions, refresh } = practiceNeeds(details);
      const total = questions.length + refresh.length;
      preparation.tell({ phase: 'questions', done: 0, total });
      // The answers' addresses stand there: without them, no answer page is to blame.
      if (total > 0) await getCurrentEvaluation(client, attempt, { keeper });
      const failures = new Map<string, unknown>();
      for (const [at, questionId] of [...questions, ...refresh].entries()) {
        proceed();
        const failure = await readAnswer(client, attempt, questionId, { keeper, refresh: at >= questions.length });
        if (failure !== undefined) failures.set(questionId, failure);
        reads++;
        preparation.tell({ phase: 'questions', done: at + 1, total });
      }
      proceed();
      details = await getKnownExamDetails(client, attempt, { keeper });
      if (failures.size > 0) {
        // Where not one can be read, more is wrong than a page.
        if (Object.keys(details?.solutions ?? {}).length === 0) throw [...failures.values()][0];
        await keeper.saveUnreadable(attempt, [...failures.keys()]);
        details = await getKnownExamDetails(client, attempt, { keeper });
      }
      const info = practiceInfoOf(exam, details, this.#idOf);
      lease.assertCurrent();
      if (info.kind === 'ready' || info.kind === 'none') {
        const { questionCount, usable } = info.summary;
        log(`prepared questions=${questionCount} supported=${usable} reads=${reads}`);
      } else log(`preparation incomplete reads=${reads}`);
      return info;
    } catch (failure) {
      const code = errorCode(failure);
      log(`preparation ${code === 'cancelled' ? 'cancelled' : `failed category=${code}`} reads=${reads}`);
      throw failure;
    }
  }
}
