import type { ChannelsOf } from '../contract';
import type { ExamLaunchResult, ExamPlayerState, LiveAnswer, NavigationTarget } from '../player';

/**
 * Taking an exam. A step fails with the reason "exam-busy" while another one runs, and with "exam-stale" when what it
 * names is no longer on screen; nothing is sent then.
 */
export interface PlayerRequests {
  /** Goes on with an attempt that runs; a new one begins only with `startExamAttempt`. */
  openExamPlayer(refId: string, generation: number): ExamLaunchResult;
  startExamAttempt(launchToken: string, generation: number): ExamLaunchResult;
  navigateExam(
    attemptId: string,
    generation: number,
    questionToken: string,
    target: NavigationTarget,
    answer: LiveAnswer,
  ): ExamPlayerState;
  /** The platform may ask for a confirmation, or hand in at once. */
  requestExamFinish(attemptId: string, generation: number, questionToken: string, answer: LiveAnswer): ExamPlayerState;
  confirmExamFinish(attemptId: string, generation: number): ExamPlayerState;
  cancelExamFinish(attemptId: string, generation: number): ExamPlayerState;
  /** Asks nothing of the platform. */
  getExamPlayerState(attemptId: string, generation: number): ExamPlayerState;
  /** Opens the attempt in a window of the platform. */
  continueExamInEcampus(attemptId: string, generation: number): ExamPlayerState;
  /** The attempt itself goes on at the platform. */
  closeExamPlayer(attemptId: string): null;
}

export const playerChannels = {
  openExamPlayer: 'player:openExamPlayer',
  startExamAttempt: 'player:startExamAttempt',
  navigateExam: 'player:navigateExam',
  requestExamFinish: 'player:requestExamFinish',
  confirmExamFinish: 'player:confirmExamFinish',
  cancelExamFinish: 'player:cancelExamFinish',
  getExamPlayerState: 'player:getExamPlayerState',
  continueExamInEcampus: 'player:continueExamInEcampus',
  closeExamPlayer: 'player:closeExamPlayer',
} as const satisfies ChannelsOf<PlayerRequests>;
