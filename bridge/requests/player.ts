import type { ChannelsOf, Unbuilt } from '../contract';

export interface PlayerRequests {
  openExamPlayer: Unbuilt;
  startExamAttempt: Unbuilt;
  navigateExam: Unbuilt;
  requestExamFinish: Unbuilt;
  confirmExamFinish: Unbuilt;
  cancelExamFinish: Unbuilt;
  getExamPlayerState: Unbuilt;
  continueExamInEcampus: Unbuilt;
  closeExamPlayer: Unbuilt;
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
