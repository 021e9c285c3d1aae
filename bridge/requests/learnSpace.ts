import type { ChannelsOf } from '../contract';
import type { LearnSpaceStart } from '../learnSpace';

export interface LearnSpaceRequests {
  /** Starts the virtual classroom in the room that this web link leads to. */
  launch3DSpace(refId: string): LearnSpaceStart;
}

export const learnSpaceChannels = {
  launch3DSpace: 'learnSpace:launch3DSpace',
} as const satisfies ChannelsOf<LearnSpaceRequests>;
