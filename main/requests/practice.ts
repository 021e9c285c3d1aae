/*
 * Checks what a window sends about practising and hands it to the practice service. Asking,
 * opening and preparing run with a session lease, while cancelling needs none. A preparation
 * reports its progress to the window that asked for it.
 */
import type { PracticeProgress } from '../../bridge/practice';
import type { PracticeRequests } from '../../bridge/requests/practice';
import { sendTo } from '../app/window/sendTo';
import type { PracticeService } from '../services/practice/practiceService';
import { assertOperationId, assertPlayedRefId } from './guards';
import { progressRelay } from './progressRelay';
import type { AnswersOf, RequestWrappers } from './wrappers';

export const practiceAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  practice: PracticeService,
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
    // The service is given the operation id because cancelPracticePreparation later names the
    // preparation by this id alone.
    return practice.prepare(lease, refId, { operationId, onProgress });
  }),
  cancelPracticePreparation: handle((_event, operationId) => {
    // The window gets null whether or not a preparation with this id is running.
    practice.cancel(operationId);
    return null;
  }),
});
