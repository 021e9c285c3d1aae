import type { ChannelsOf, Unbuilt } from '../contract';

export interface ClassPlansRequests {
  listClassPlans: Unbuilt;
  joinClassPlans: Unbuilt;
  stopClassPlans: Unbuilt;
}

export const classPlansChannels = {
  listClassPlans: 'classPlans:listClassPlans',
  joinClassPlans: 'classPlans:joinClassPlans',
  stopClassPlans: 'classPlans:stopClassPlans',
} as const satisfies ChannelsOf<ClassPlansRequests>;
