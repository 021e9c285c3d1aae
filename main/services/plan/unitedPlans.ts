import { united } from '../../storage/united';
import type { AccountSetup, CourseSetupData, SchedulesFile } from './readPlan';

/** The plans of both; a setup that the newer file has not ended is as it was before. */
const unitedSetup = (earlier: AccountSetup, newer: AccountSetup): AccountSetup => ({
  state: ['completed', 'skipped'].includes(newer.state.status) ? newer.state : earlier.state,
  plans: { ...earlier.plans, ...newer.plans },
  activeCourse: newer.activeCourse ?? earlier.activeCourse,
});

export const unitedSetups = (earlier: CourseSetupData, newer: CourseSetupData): CourseSetupData => ({
  format: 1,
  accounts: united(earlier.accounts, newer.accounts, unitedSetup),
});

export const unitedSchedules = (earlier: SchedulesFile, newer: SchedulesFile): SchedulesFile => ({
  ...earlier,
  ...newer,
  plans: united(earlier.plans, newer.plans),
});
