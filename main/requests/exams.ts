import type { ExamsProgress } from '../../bridge/exams';
import type { ExamsRequests } from '../../bridge/requests/exams';
import { sendTo } from '../app/window/sendTo';
import { fetchExamImage } from '../ecampus/exams/examImage';
import { AppError } from '../errors';
import type { ExamReadings } from '../services/exams/examReadings';
import { clientOf } from '../session';
import { assertEcampusPage, assertInput, assertRefId } from './guards';
import { listedExam } from './listedExam';
import { progressRelay } from './progressRelay';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly readings: ExamReadings;
  /** The platform's origin. */
  readonly origin: string;
  readonly openEcampusWindow: (url: string) => Promise<void>;
}

type Answered = Pick<ExamsRequests, 'getExams' | 'openExam' | 'fetchExamImage'>;

export const examsAnswers = (
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { readings, origin, openEcampusWindow }: Options,
): AnswersOf<Answered> => ({
  getExams: handleSession(async (lease, { sender }, operationId, fresh) => {
    const onProgress = progressRelay<ExamsProgress>(lease, operationId, (progress) =>
      sendTo(sender, 'examsProgress', progress),
    );
    const { exams } = await readings.readExams(lease, { fresh: fresh === true, onProgress });
    return exams;
  }),
  openExam: handleSession(async (lease, _event, refId, page) => {
    assertRefId(refId);
    assertInput(page === 'info' || page === 'results', 'Unknown exam page.');
    const exam = await listedExam(readings, lease, refId);
    const url = page === 'info' ? exam.infoUrl : exam.resultsUrl;
    if (url === undefined) throw new AppError('not-found', 'zUdirav shows no results page for this exam yet.');
    assertEcampusPage(origin, url);
    lease.assertCurrent();
    await openEcampusWindow(url);
    return null;
  }),
  // The list of exams has no say in this: a running exam must not wait for it.
  fetchExamImage: handleSession((lease, _event, url) => {
    assertInput(typeof url === 'string', 'url must be a string.');
    return fetchExamImage(clientOf(lease), url);
  }),
});
