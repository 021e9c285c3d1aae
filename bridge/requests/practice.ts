import type { ChannelsOf } from '../contract';
import type { PracticeInfo, PracticeRecord } from '../practice';

export interface PracticeRequests {
  getPracticeInfo(refId: string): PracticeInfo;
  openPractice(refId: string): PracticeRecord;
  /** Reads from the platform what the practice still lacks; its progress comes as `practiceProgress`. */
  preparePractice(refId: string, operationId: string): PracticeInfo;
  cancelPracticePreparation(operationId: string): null;
}

export const practiceChannels = {
  getPracticeInfo: 'practice:getPracticeInfo',
  openPractice: 'practice:openPractice',
  preparePractice: 'practice:preparePractice',
  cancelPracticePreparation: 'practice:cancelPracticePreparation',
} as const satisfies ChannelsOf<PracticeRequests>;
