import type { ExamInfo, ExamRecord } from '../../../bridge/exams';
import { errorDetail } from '../../errors';
import { todayInBerlin } from '../berlin';
import type { IliasClient } from '../client';
import { assertPageOf } from '../courses/containerPage';
import type { Page } from '../page';
import { isRepeated, withStatus } from './examStatus';
import { endsReading } from './findExamFolders';
import { isBetweenAttempts, isRefusal, parseExamInfo } from './infoPage';
import { knownExams } from './knownExams';
import { present, without } from '../questions/pageRules';
import { parseExamResults } from './resultsPage';

/** The platform answers another page with status 200 where a test is gone or closed. */
async function fetchTestPage(client: IliasClient, refId: string, url: string, referer?: string): Promise<Page> {
  const page = await client.fetchIliasPage(url, referer);
  assertPageOf(page, refId);
  return page;
}

export const withoutPeriod = (info: ExamInfo): ExamInfo => without(info, 'start', 'startLabel', 'end', 'endLabel');

/** A test may be opened days before its exam, while nobody can take it yet: that period is not the exam's time. */
function withoutEarlyPeriod(info: ExamInfo, { examDate = '' }: ExamRecord, now: number): ExamInfo {
  const hasBegun = info.start !== undefined && Date.parse(info.start) <= now;
  const isEarly = hasBegun && isRefusal(info.message) && examDate > todayInBerlin(now);
  return isEarly ? withoutPeriod(info) : info;
}

/**
 * Once a test has ended, its page no longer says that the only attempt was made, nor that one was running until then. Of
 * one that is offline it may say nothing at all.
 */
function withAttemptsBefore(shown: ExamInfo, before: ExamInfo = {}): ExamInfo {
  if (shown.player) return shown;
  const wasRunning = before.player === 'resume' && shown.availability === 'ended';
  const attemptsMade = before.attemptsMade ?? (wasRunning ? 1 : undefined);
  const maxAttempts = isRefusal(shown.message) ? before.maxAttempts : undefined;
  return { ...present({ attemptsMade, maxAttempts }), ...shown };
}

/** The exam as its pages show it now; with the reason where they could not be read. */
async function readExam(client: IliasClient, listed: ExamRecord, now: number): Promise<ExamRecord> {
  const { baseUrl } = client;
  let exam = listed;
  try {
    const shown = parseExamInfo(await fetchTestPage(client, exam.refId, exam.infoUrl), baseUrl);
    const known = knownExams(client).get(exam.refId);
    const before = known && !isRepeated(known, exam, now) ? known.info : undefined;
    const info = withoutEarlyPeriod(withAttemptsBefore(shown, before), exam, now);
    const { resultsUrl } = info;
    exam = withStatus(
      { ...without(exam, 'result', 'resultsUrl'), info, ...(resultsUrl === undefined ? {} : { resultsUrl }) },
      now,
    );
    const mayHaveResults = exam.status !== 'upcoming' || isBetweenAttempts(info.message);
    if (mayHaveResults && resultsUrl !== undefined) {
      client.throwIfEnded();
      const page = await fetchTestPage(client, exam.refId, resultsUrl, exam.infoUrl);
      const result = parseExamResults(page, baseUrl);
      // A running attempt is judged from its first moment on: as failed, until enough answers are right.
      const isEarly = info.player === 'resume' && (result.passed === false || !info.attemptsMade);
      exam = withStatus({ ...exam, result: isEarly ? without(result, 'passed', 'grade', 'message') : result }, now);
    }
    return { ...without(exam, 'error'), readAt: Date.now() };
  } catch (failure) {
    if (endsReading(client, failure)) throw failure;
    return withStatus({ ...exam, error: errorDetail(failure) }, now);
  }
}

const atTheSameTime = 3;

/** Reads the exams' pages, some side by side so that the queue always has a next one, and hands each on as it comes. */
export async function readExamPages(
  client: IliasClient,
  exams: readonly ExamRecord[],
  now: number,
  onRead: (exam: ExamRecord) => void,
): Promise<void> {
  const waiting = [...exams];
  let stopped = false;
  const work = async (): Promise<void> => {
    for (let exam = waiting.shift(); exam && !stopped; exam = waiting.shift()) {
      client.throwIfEnded();
      onRead(await readExam(client, exam, now));
    }
  };
  const workers = Array.from({ length: Math.min(atTheSameTime, exams.length) }, () =>
    work().catch((failure: unknown) => {
      stopped = true;
      throw failure;
    }),
  );
  const failed = (await Promise.allSettled(workers)).find((worker) => worker.status === 'rejected');
  if (failed) throw failed.reason;
}
