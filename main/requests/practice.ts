import type { PracticeProgress } from '../../bridge/practice';
import type { PracticeRequests } from '../../bridge/requests/practice';
import { sendTo } from '../app/window/sendTo';
import type { ExamReadings } from '../services/exams/examReadings';
import type { PracticeService } from '../services/practice/practiceService';
import { assertOperationId, assertPlayedRefId } from './guards';
import { progressRelay } from './progressRelay';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly practice: PracticeService;
  readonly readings: Pick<ExamReadings, 'listedExams'>;
}

export const practiceAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { practice, readings }: Options,
): AnswersOf<PracticeRequests> => ({
  getPracticeInfo: handleSession((lease, _event, refId) => {
    assertPlayedRefId(refId);
    return practice.info(lease, refId);
  }),
  openPractice: handleSession((lease, _event, refId) => {
    assertPlayedRefId(refId);
    return practice.open(lease, refId);
  }),
  preparePractice: handleSession((lease, { sender }, refId, operationId) => {
    const onProgress = progressRelay<PracticeProgress>(lease, operationId, (progress) =>
      sendTo(sender, 'practiceProgress', progress),
    );
    assertOperationId(operationId);
    assertPlayedRefId(refId);
    const listedExams = () => readings.listedExams(lease, refId);
    return practice.prepare(lease, refId, { operationId, listedExams, onProgress });
  }),
  cancelPracticePreparation: handle((_event, operationId) => {
    practice.cancel(operationId);
    return null;
  }),
});
