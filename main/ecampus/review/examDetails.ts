import type { ExamAttempt, ExamRecord } from '../../../bridge/exams';
import {
  attemptKey,
  isOutdated,
  type ExamAttemptKey,
  type ExamEvaluation,
  type KnownExamDetails,
  type QuestionSolution,
} from '../../../bridge/review';
import { AppError } from '../../errors';
import type { IliasClient } from '../client';
import { endsReading } from '../exams/findExamFolders';
import { knownExams } from '../exams/knownExams';
import { present, without } from '../questions/pageRules';
import { perClient } from '../memory';
import { SharedReads } from '../sharedRead';
import { lastQueryParam, queryParam } from '../urls';
import {
  parseEvaluationTable,
  presentationSolutionPage,
  type EvaluationAsRead,
  type RowAsRead,
} from './evaluationPage';
import { parseQuestionSolution } from './solutionPage';

/** Where the details of finished exams are kept. */
export interface ExamDetailsKeeper {
  get(attempt: ExamAttemptKey): Promise<KnownExamDetails | undefined>;
  saveEvaluation(evaluation: ExamEvaluation, options: { readonly keepSolutions: boolean }): Promise<boolean>;
  saveSolution(attempt: ExamAttemptKey, solution: QuestionSolution): Promise<boolean>;
  /** Until they can be read, or the evaluation is asked for anew. */
  saveUnreadable(attempt: ExamAttemptKey, questionIds: readonly string[]): Promise<boolean>;
}

interface Options {
  readonly keeper: ExamDetailsKeeper;
  /** Asks the platform also for what is known. */
  readonly refresh?: boolean | undefined;
}

type Evaluation = EvaluationAsRead & ExamAttemptKey;

/** The evaluations that were read since the exams were listed last, with where their answers are. */
class ReadEvaluations {
  #readings = 0;
  readonly #evaluations = new Map<string, Evaluation>();
  /** Attempts whose kept evaluation was looked up anew since then, whatever that brought. */
  readonly #doubted = new Set<string>();
  /** What the exams' list said of an attempt's points when its evaluation was read. */
  readonly #listedPoints = new Map<string, number | undefined>();
  readonly running = new SharedReads<Evaluation>();
  /** The answers that are on their way. */
  readonly solutions = new SharedReads<QuestionSolution>();

  constructor(private readonly client: IliasClient) {}

  /** A new listing leads to new pages: the addresses of the old ones may no longer hold. */
  get current(): Map<string, Evaluation> {
    const { readings } = knownExams(this.client);
    if (readings !== this.#readings) {
      this.#evaluations.clear();
      this.#doubted.clear();
    }
    this.#readings = readings;
    return this.#evaluations;
  }

  keep(evaluation: Evaluation, { points }: ExamAttempt): void {
    const id = attemptKey(evaluation);
    this.current.set(id, evaluation);
    this.#listedPoints.set(id, points);
  }

  /** Whether what is kept still holds. Not every exam's points add up: they only count once they have changed. */
  holds(kept: ExamEvaluation, attempt: ExamAttempt): boolean {
    const id = attemptKey(kept);
    const isUnchanged = this.#listedPoints.has(id) && this.#listedPoints.get(id) === attempt.points;
    return isUnchanged || addsUp(kept, attempt);
  }

  /** Answers true once for each listing. */
  mayDoubt(id: string): boolean {
    const isFirst = !this.current.has(id) && !this.#doubted.has(id);
    this.#doubted.add(id);
    return isFirst;
  }
}

const evaluationsOf = perClient((client) => new ReadEvaluations(client));

const failed = (message: string): AppError => new AppError('unknown', message);

/** What the exam is called in messages. */
const examName = ({ moduleCode, title }: ExamRecord): string => moduleCode ?? title;

/** The exam's results will not change any more; while an attempt runs, the platform may list that one too. */
const isFinal = ({ status, info }: ExamRecord): boolean =>
  ['passed', 'failed', 'closed'].includes(status) && info?.player !== 'resume';

interface ListedAttempt {
  readonly exam: ExamRecord;
  readonly attempt: ExamAttempt;
  readonly key: ExamAttemptKey;
}

/** Only attempts that the platform listed for whoever is signed in are shown, also those that are kept here. */
function listedAttempt(client: IliasClient, { refId, activeId, pass }: ExamAttemptKey): ListedAttempt {
  client.assertAuthenticated();
  const exam = knownExams(client).get(refId);
  const attempt = exam?.result?.attempts.find((each) => each.activeId === activeId && each.pass === pass);
  if (!exam || !attempt) throw failed('Unknown exam attempt. Refresh the exams and try again.');
  return { exam, attempt, key: { refId, activeId, pass } };
}

/** The evaluation without what only this process may know. */
const evaluationOf = ({ refId, activeId, pass, rows, ...end }: Evaluation): ExamEvaluation => ({
  refId,
  activeId,
  pass,
  ...end,
  rows: rows.map((row) => without(row, 'solutionUrl', 'solutionHtml')),
});

async function readEvaluation(
  client: IliasClient,
  { exam, attempt, key }: ListedAttempt,
  { keeper, refresh = false }: Options,
): Promise<Evaluation> {
  const name = examName(exam);
  const { detailsUrl } = attempt;
  if (detailsUrl === undefined) throw failed(`zUdirav shows no detailed results for ${name}.`);
  if (queryParam(detailsUrl, 'cmd') !== 'outUserPassDetails' || lastQueryParam(detailsUrl, 'ref_id') !== key.refId) {
    throw failed(`The details link of ${name} does not lead to its detailed results.`);
  }
  const page = await client.fetchIliasPage(detailsUrl, exam.resultsUrl);
  const read = parseEvaluationTable(page, { origin: client.baseUrl });
  if (!read) {
    throw failed(`zUdirav did not open the detailed results of ${name}. The test may not show them.`);
  }
  const isOther = (['refId', 'activeId', 'pass'] as const).some(
    (part) => read[part] !== undefined && read[part] !== key[part],
  );
  if (isOther) throw failed(`zUdirav opened the results of another attempt than Durchlauf ${key.pass + 1} of ${name}.`);

  const evaluation = { ...read, ...key };
  evaluationsOf(client).keep(evaluation, attempt);
  if (isFinal(exam)) {
    client.throwIfEnded();
    await keeper.saveEvaluation(evaluationOf(evaluation), { keepSolutions: !refresh });
  }
  return evaluation;
}

/** The evaluation with where its answers are, from the platform where it was not read since the last listing. */
async function evaluationWithAnswers(
  client: IliasClient,
  listed: ListedAttempt,
  options: Options,
): Promise<Evaluation> {
  const { current, running } = evaluationsOf(client);
  const id = attemptKey(listed.key);
  return current.get(id) ?? running.join(id, () => readEvaluation(client, listed, options));
}

/** The evaluation as it has been since the exams were listed last, also where an older one is kept. */
export const getCurrentEvaluation = async (
  client: IliasClient,
  attempt: ExamAttemptKey,
  { keeper }: Pick<Options, 'keeper'>,
): Promise<ExamEvaluation> =>
  evaluationOf(await evaluationWithAnswers(client, listedAttempt(client, attempt), { keeper }));

/** What each question of the attempt brought. */
export async function getExamEvaluationTable(
  client: IliasClient,
  attempt: ExamAttemptKey,
  options: Options,
): Promise<ExamEvaluation> {
  const listed = listedAttempt(client, attempt);
  if (options.refresh) return evaluationOf(await readEvaluation(client, listed, options));
  const read = evaluationsOf(client).current.get(attemptKey(attempt));
  if (read) return evaluationOf(read);
  const kept = (await options.keeper.get(attempt))?.evaluation;
  if (!kept) return evaluationOf(await evaluationWithAnswers(client, listed, options));
  return evaluationsOf(client).holds(kept, listed.attempt) ? kept : correctedEvaluation(client, listed, options, kept);
}

/** What a trainer has made of an evaluation that was kept before; the kept one where the platform does not say. */
async function correctedEvaluation(
  client: IliasClient,
  listed: ListedAttempt,
  options: Options,
  kept: ExamEvaluation,
): Promise<ExamEvaluation> {
  const evaluations = evaluationsOf(client);
  const id = attemptKey(listed.key);
  if (!evaluations.mayDoubt(id)) return kept;
  try {
    return evaluationOf(await evaluations.running.join(id, () => readEvaluation(client, listed, options)));
  } catch (failure) {
    if (endsReading(client, failure)) throw failure;
    return kept;
  }
}

/** Whether the rows make up the attempt's points. They no longer do once a trainer has corrected the exam. */
function addsUp({ rows }: ExamEvaluation, { points }: ExamAttempt): boolean {
  const sum = rows.reduce((all, { reachedPoints }) => all + reachedPoints, 0);
  // The platform rounds each of them to two decimals.
  return points === undefined || Math.abs(sum - points) < 0.005 * (rows.length + 1) + 1e-6;
}

/** The answers that can still be shown; of one that the platform no longer shows there is no newer one. */
function shownSolutions({ evaluation, solutions }: KnownExamDetails): KnownExamDetails['solutions'] {
  const shown = new Map(evaluation.rows.flatMap((row) => (row.hasSolution ? [[row.questionId, row]] : [])));
  const current = Object.entries(solutions).filter(([id, solution]) => {
    const row = shown.get(id);
    return !row || !isOutdated(solution, row);
  });
  return Object.fromEntries(current);
}

/** An answer that is kept can be seen, also where the platform no longer shows it. */
export const withKeptAnswers = (
  evaluation: ExamEvaluation,
  { solutions, unreadable }: Omit<KnownExamDetails, 'evaluation'>,
): KnownExamDetails => ({
  evaluation: {
    ...evaluation,
    rows: evaluation.rows.map((row) =>
      row.hasSolution || !Object.hasOwn(solutions, row.questionId)
        ? row
        : { ...row, hasSolution: true, onlyKept: true },
    ),
  },
  solutions,
  ...present({ unreadable }),
});

/** All that is known of the attempt without asking the platform; nothing where what is kept no longer holds. */
export async function getKnownExamDetails(
  client: IliasClient,
  attempt: ExamAttemptKey,
  { keeper }: Options,
): Promise<KnownExamDetails | undefined> {
  const listed = listedAttempt(client, attempt);
  const evaluations = evaluationsOf(client);
  const read = evaluations.current.get(attemptKey(attempt));
  const kept = await keeper.get(attempt);
  if (read) return withKeptAnswers(evaluationOf(read), kept ?? { solutions: {} });
  return kept && evaluations.holds(kept.evaluation, listed.attempt)
    ? withKeptAnswers(kept.evaluation, kept)
    : undefined;
}

/** The answers of the attempt that are kept on this computer, by question. */
export async function getStoredQuestionSolutions(
  client: IliasClient,
  attempt: ExamAttemptKey,
  { keeper }: Options,
): Promise<KnownExamDetails['solutions']> {
  listedAttempt(client, attempt);
  const kept = await keeper.get(attempt);
  return kept ? shownSolutions(kept) : {};
}

async function readSolution(
  client: IliasClient,
  { exam, attempt }: ListedAttempt,
  row: RowAsRead,
): Promise<QuestionSolution> {
  const title = `"${row.title}"`;
  if (row.solutionHtml !== undefined) {
    const { readPage } = await import('../page');
    const page = await readPage(presentationSolutionPage(row.title, row.maxPoints, row.solutionHtml));
    const solution = parseQuestionSolution(page);
    if (!solution) throw failed(`zUdirav did not show the answer to ${title}.`);
    return solution;
  }
  const { solutionUrl } = row;
  if (solutionUrl === undefined) throw failed(`zUdirav shows no answers for ${examName(exam)}.`);
  const isRight =
    queryParam(solutionUrl, 'cmd') === 'outCorrectSolution' && queryParam(solutionUrl, 'evaluation') === row.questionId;
  if (!isRight) throw failed(`The answer link of ${title} does not lead to its answer page.`);
  const solution = parseQuestionSolution(await client.fetchIliasPage(solutionUrl, attempt.detailsUrl));
  if (!solution) throw failed(`zUdirav did not open the answer to ${title}.`);
  return solution;
}

/** One question of the attempt with what was answered. */
export async function getQuestionSolution(
  client: IliasClient,
  attempt: ExamAttemptKey,
  questionId: string,
  { keeper, refresh = false }: Options,
): Promise<QuestionSolution> {
  const listed = listedAttempt(client, attempt);
  const kept = refresh ? undefined : (await getStoredQuestionSolutions(client, attempt, { keeper }))[questionId];
  if (kept) return kept;
  // The review may be loading all answers while practice prepares the same ones.
  const { solutions } = evaluationsOf(client);
  return solutions.join(`${attemptKey(attempt)} ${questionId}`, () =>
    readAndKeepSolution(client, listed, questionId, keeper),
  );
}

async function readAndKeepSolution(
  client: IliasClient,
  listed: ListedAttempt,
  questionId: string,
  keeper: ExamDetailsKeeper,
): Promise<QuestionSolution> {
  const { rows } = await evaluationWithAnswers(client, listed, { keeper });
  const row = rows.find((each) => each.questionId === questionId);
  if (!row) throw failed(`Question ${questionId} is not part of this attempt.`);
  const read = await readSolution(client, listed, row);
  if (read.questionId !== '' && read.questionId !== questionId) {
    throw failed(`zUdirav opened another question than "${row.title}".`);
  }
  const solution: QuestionSolution = {
    ...read,
    questionId,
    title: read.title || row.title,
    maxPoints: read.maxPoints ?? row.maxPoints,
    reachedPoints: row.reachedPoints,
  };
  if (isFinal(listed.exam)) {
    client.throwIfEnded();
    await keeper.saveSolution(listed.key, solution);
  }
  return solution;
}
