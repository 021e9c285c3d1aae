import type { ChannelsOf, Unbuilt } from '../contract';

export interface LearnSpaceRequests {
  launch3DSpace: Unbuilt;
}

export const learnSpaceChannels = {
  launch3DSpace: 'learnSpace:launch3DSpace',
} as const satisfies ChannelsOf<LearnSpaceRequests>;
