/*
 * Turns what a window sends into calls of the exam player service. The arguments arrive as unknown
 * values: their form is checked first, then the generation is held against the session lease, and
 * only then does the service get them. Page addresses are checked against the platform's origin
 * before an exam is opened from them or a window shows them. The results of the service go back as
 * they are.
 */
import type { LiveAnswer, NavigationTarget } from '../../bridge/player';
import type { PlayerRequests } from '../../bridge/requests/player';
import { findInfoUrl } from '../ecampus/exams/findInfoUrl';
import type { ExamPlayerService } from '../services/exams/examPlayerService';
import type { ExamReadings } from '../services/exams/examReadings';
import { fieldsOf, isWhole, textLike } from '../services/values';
import { clientOf, type SessionLease } from '../session';
import { assertEcampusPage, assertInput, assertPlayedRefId } from './guards';
import { listedExam } from './listedExam';
import { assertGeneration, type AnswersOf, type RequestWrappers } from './wrappers';

interface Options {
  readonly player: ExamPlayerService;
  readonly readings: ExamReadings;
  /** The platform's origin. */
  readonly origin: string;
  readonly openEcampusWindow: (url: string) => Promise<void>;
}

/**
 * The pattern covers the whole value: 'x y' fails for its space and for having 3 characters, while
 * a UUID with its 36 passes.
 */
const isToken = textLike(/^[A-Za-z\d-]{8,64}$/);
const isOptionKey = textLike(/^o[\da-f]{20}$/);
/**
 * A ceiling for what a window may ask for, not the length of an exam: 10,000 passes targetOf and
 * 10,001 does not.
 */
const mostQuestions = 10_000;

/**
 * The words in what begin the error message, so it tells which argument was wrong without
 * repeating its value.
 */
function tokenOf(value: unknown, what: 'The start' | 'The attempt' | 'The question'): string {
  assertInput(isToken(value), `${what} is not a token of the exam player.`);
  return value;
}

/**
 * The form comes before the generation, so a malformed attempt is reported as such even after the
 * session has changed.
 */
function attemptOf(lease: SessionLease, attemptId: unknown, generation: unknown): string {
  const attempt = tokenOf(attemptId, 'The attempt');
  assertGeneration(lease, generation);
  return attempt;
}

/**
 * Builds a new object from the known fields, so anything else that was sent goes no further: {
 * kind: 'next', position: 5 } becomes { kind: 'next' }. A value without fields falls through to
 * the error below.
 */
export function targetOf(value: unknown): NavigationTarget {
  const { kind, position } = fieldsOf(value) ?? {};
  if (kind === 'previous' || kind === 'next') return { kind };
  assertInput(
    kind === 'position' && isWhole(position) && position >= 1 && position <= mostQuestions,
    'Unknown navigation target.',
  );
  return { kind, position };
}

/**
 * No answer at all becomes null, whereas a single choice with nothing chosen stays an object whose
 * optionKey is null. A missing optionKey counts as the latter.
 */
export function answerOf(value: unknown): LiveAnswer {
  if (value === null || value === undefined) return null;
  const { kind, optionKey = null } = fieldsOf(value) ?? {};
  assertInput(
    kind === 'single-choice' && (optionKey === null || isOptionKey(optionKey)),
    'The answer is not one the exam player takes.',
  );
  return { kind, optionKey };
}

export const playerAnswers = (
  { handle, handleSession }: Pick<RequestWrappers, 'handle' | 'handleSession'>,
  { player, readings, origin, openEcampusWindow }: Options,
): AnswersOf<PlayerRequests> => ({
  openExamPlayer: handleSession((lease, _event, refId, generation) => {
    assertPlayedRefId(refId);
    assertGeneration(lease, generation);
    // The exam is looked up inside the callback, so the player decides when that happens. If it is
    // not listed or its address is refused, the callback rejects.
    return player.open(lease, refId, async () => {
      const exam = await listedExam(readings, lease, refId);
      assertEcampusPage(origin, exam.infoUrl);
      return { infoUrl: exam.infoUrl, findInfoUrl: () => findInfoUrl(clientOf(lease), exam) };
    });
  }),
  startExamAttempt: handleSession((lease, _event, launchToken, generation) => {
    const token = tokenOf(launchToken, 'The start');
    assertGeneration(lease, generation);
    return player.startAttempt(lease, token);
  }),
  navigateExam: handleSession((lease, _event, attemptId, generation, questionToken, target, answer) => {
    // Target, answer and question token are checked in this order, all before the attempt and the
    // generation, so the first bad one determines the error.
    const step = { target: targetOf(target), answer: answerOf(answer), token: tokenOf(questionToken, 'The question') };
    const attempt = attemptOf(lease, attemptId, generation);
    return player.navigate(lease, attempt, step);
  }),
  requestExamFinish: handleSession((lease, _event, attemptId, generation, questionToken, answer) => {
    const step = { answer: answerOf(answer), token: tokenOf(questionToken, 'The question') };
    const attempt = attemptOf(lease, attemptId, generation);
    return player.requestFinish(lease, attempt, step);
  }),
  confirmExamFinish: handleSession((lease, _event, attemptId, generation) =>
    player.confirmFinish(lease, attemptOf(lease, attemptId, generation)),
  ),
  cancelExamFinish: handleSession((lease, _event, attemptId, generation) =>
    player.cancelFinish(lease, attemptOf(lease, attemptId, generation)),
  ),
  getExamPlayerState: handleSession((lease, _event, attemptId, generation) =>
    player.state(lease, attemptOf(lease, attemptId, generation)),
  ),
  continueExamInEcampus: handleSession((lease, _event, attemptId, generation) =>
    player.continueInEcampus(lease, attemptOf(lease, attemptId, generation), async (url) => {
      // The address is known only when the player calls back; a refusal here throws before the
      // window is opened.
      assertEcampusPage(origin, url);
      await openEcampusWindow(url);
    }),
  ),
  closeExamPlayer: handle((_event, attemptId) => {
    // This handler asks for no lease and no generation, so it does not turn down a window that
    // closes its player after the session has changed.
    player.close(tokenOf(attemptId, 'The attempt'));
    return null;
  }),
});
