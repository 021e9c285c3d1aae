/*
 * Measures what the kept evaluations of exams spare and what keeping them costs. Both rows store
 * them through cacheOnDisk in a real file in a temporary folder. The first opens a new cache and
 * signs in a new client for each look, so only what reached the disk can spare requests. The
 * second fills one cache with 60 evaluations of 40 answers each and then times the event loop's
 * longest stretch while a single answer is saved.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { ExamEvaluation, QuestionSolution } from '../../bridge/review';
import { getAccountId } from '../../main/ecampus/account/accountId';
import type { IliasClient } from '../../main/ecampus/client';
import { getExam, getExams } from '../../main/ecampus/exams/exams';
import { getExamEvaluationTable, getQuestionSolution } from '../../main/ecampus/review/examDetails';
import { ExamDetailsCache, readExamDetails } from '../../main/services/exams/examDetailsCache';
import { SecureJsonFile } from '../../main/storage/secureJsonFile';
import { SecureStorage } from '../../main/storage/secureStorage';
import { startServers, type Servers } from '../servers';
import { signedInClient } from '../servers/client';
import { reachServers } from '../servers/reach.cjs';
import { longestStretch } from './reader';
import type { Rows } from './rows';

const log = (): void => undefined;

/** A cache on disk; the operating system's part of the encryption is left out. */
async function cacheOnDisk() {
  // The folder's name is unique, so rows and runs never meet each other's files. Whoever calls
  // this has to call remove in the end.
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-review-'));
  const storage = new SecureStorage(
    {
      name: () => 'bench',
      isAvailable: () => Promise.resolve(true),
      encrypt: (text) => Promise.resolve(Buffer.from(text)),
      decrypt: (bytes) => Promise.resolve({ result: bytes.toString(), shouldReEncrypt: false }),
    },
    { log },
  );
  // Each call builds a new cache over the same path. Nothing that an earlier one held in memory
  // carries over, which is how a row plays a restart of the app.
  const open = (): ExamDetailsCache => {
    const filePath = path.join(folder, 'exam-details.json');
    return new ExamDetailsCache(new SecureJsonFile({ filePath, storage, parse: readExamDetails, log }));
  };
  return { open, remove: () => rm(folder, { recursive: true, force: true }) };
}

const answer = (questionId: string): QuestionSolution => ({
  type: 'multiple_choice',
  questionId,
  title: `Frage ${questionId}`,
  questionHtml: '<p>Welche dieser Aussagen treffen auf ein geswitchtes Netz mit mehreren VLANs zu?</p>'.repeat(2),
  hasImages: false,
  exactRows: true,
  options: Array.from({ length: 5 }, (_, at) => ({
    html: `Eine Aussage, die sich über eine ganze Zeile zieht und die Nummer ${at} trägt`,
    selected: at % 2 === 0,
    verdict: 'correct',
  })),
});

/**
 * The ids run from 1000 to 1039, so the answer 1003 that the last row saves is one of those saved
 * in its preparation.
 */
const questionIds = Array.from({ length: 40 }, (_, at) => String(1000 + at));

const evaluationOf = (refId: number): ExamEvaluation => ({
  refId: String(refId),
  activeId: '1',
  pass: 0,
  rows: questionIds.map((questionId, at) => ({
    position: at + 1,
    questionId,
    title: `Frage ${questionId}`,
    maxPoints: 2,
    reachedPoints: 2,
    percent: 100,
    hasSolution: true,
  })),
});

/** Signs in and lists the exams, as the app has done before anybody opens an evaluation. */
async function listed(servers: Servers): Promise<IliasClient> {
  const client = await signedInClient(servers);
  await getAccountId(client);
  // This keeper has nothing to give and stores nothing, so no list of exams passes through it from
  // one client to the next.
  await getExams(client, { keeper: { get: () => Promise.resolve(undefined), set: () => Promise.resolve(true) } });
  return client;
}

export const rows: Rows = {
  // An evaluation with its answers that was read before the app was started again.
  'review.again.requests': {
    unit: 'requests',
    runs: 3,
    prepare: async () => {
      const [servers, disk] = [await startServers(), await cacheOnDisk()];
      const leave = reachServers(servers);
      const { exams, people, repository } = servers.world;
      const folder = repository.inside(repository.titled('Prüfungen FISI 25-A').refId);
      const refId = folder.find(({ title }) => title.includes('LF09'))?.refId ?? '';
      const attempt = { refId, activeId: exams.participation(refId, people.named('azeidler')).activeId, pass: 1 };
      const look = async (client: IliasClient): Promise<void> => {
        // Opened anew for each look: a cache shared between looks could answer from memory and
        // hide what a restart costs.
        const keeper = disk.open();
        const { rows } = await getExamEvaluationTable(client, attempt, { keeper });
        for (const { questionId } of rows) await getQuestionSolution(client, attempt, questionId, { keeper });
      };
      const first = await listed(servers);
      // Without the exam there would be no evaluation to look at and the count would mean nothing.
      if (!getExam(first, refId)) throw new Error('There is no such exam.');
      // This look comes before any counting and goes through the same folder, so the rounds meet
      // an evaluation that has been read before.
      await look(first);
      first.stopKeepAlive();
      const value = async (): Promise<number> => {
        const client = await listed(servers);
        // Counted only after signing in and listing the exams, so those requests stay out of the
        // figure. With 30 arrivals before the look and 32 after it, the round gives 2.
        const before = servers.arrivals.length;
        await look(client);
        // A client left alive could add its own requests to the count of a later round.
        client.stopKeepAlive();
        return servers.arrivals.length - before;
      };
      const close = async (): Promise<void> => {
        leave();
        await servers.close();
        await disk.remove();
      };
      return { value, close };
    },
  },
  // How long nothing else happens while one answer is saved beside those of sixty exams.
  'review.keep': {
    unit: 'ms',
    runs: 15,
    prepare: async () => {
      const disk = await cacheOnDisk();
      const cache = disk.open();
      // The sixty exams are saved side by side, but within each one the evaluation goes first and
      // its answers follow, 2400 answers in all.
      const saves = Array.from({ length: 60 }, async (_, at) => {
        const evaluation = evaluationOf(at + 1);
        await cache.saveEvaluation(evaluation, { keepSolutions: true });
        await Promise.all(questionIds.map((id) => cache.saveSolution(evaluation, answer(id))));
      });
      // Saves still under way would fall into the first measured stretch.
      await Promise.all(saves);
      const value = (): Promise<number> =>
        longestStretch(async () => {
          // Exam 7 is among the ids 1 to 60 filled above, so this saves into a full cache and adds
          // no exam.
          await cache.saveSolution(evaluationOf(7), answer('1003'));
        });
      return { value, close: disk.remove };
    },
  },
};
