import type { ChannelsOf, Unbuilt } from '../contract';

export interface PracticeRequests {
  getPracticeInfo: Unbuilt;
  openPractice: Unbuilt;
  preparePractice: Unbuilt;
  cancelPracticePreparation: Unbuilt;
}

export const practiceChannels = {
  getPracticeInfo: 'practice:getPracticeInfo',
  openPractice: 'practice:openPractice',
  preparePractice: 'practice:preparePractice',
  cancelPracticePreparation: 'practice:cancelPracticePreparation',
} as const satisfies ChannelsOf<PracticeRequests>;
