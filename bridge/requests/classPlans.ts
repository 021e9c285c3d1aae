import type { ClassPlanList, PlanJoinResult } from '../classPlans';
import type { ChannelsOf } from '../contract';

export interface ClassPlansRequests {
  listClassPlans(): ClassPlanList;
  /** Adds the plans to the trainee's library in simpleclub, one after another; answers when the run has ended. */
  joinClassPlans(planIds: readonly string[]): PlanJoinResult;
  stopClassPlans(): null;
}

export const classPlansChannels = {
  listClassPlans: 'classPlans:listClassPlans',
  joinClassPlans: 'classPlans:joinClassPlans',
  stopClassPlans: 'classPlans:stopClassPlans',
} as const satisfies ChannelsOf<ClassPlansRequests>;
