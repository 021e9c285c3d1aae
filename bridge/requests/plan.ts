import type { ChannelsOf, Unbuilt } from '../contract';
import type { CoursePlan } from '../plan';

export interface PlanRequests {
  getSchedule(): CoursePlan;
  getFirstRun: Unbuilt;
  saveFirstRun: Unbuilt;
  discoverCurricula: Unbuilt;
  createLocalSetupCourse: Unbuilt;
  prepareCurriculum: Unbuilt;
  curriculumPdf: Unbuilt;
  cancelCurriculum: Unbuilt;
  confirmCurriculum: Unbuilt;
  activateCurriculum: Unbuilt;
  importSchedule: Unbuilt;
}

export const planChannels = {
  getSchedule: 'plan:getSchedule',
  getFirstRun: 'plan:getFirstRun',
  saveFirstRun: 'plan:saveFirstRun',
  discoverCurricula: 'plan:discoverCurricula',
  createLocalSetupCourse: 'plan:createLocalSetupCourse',
  prepareCurriculum: 'plan:prepareCurriculum',
  curriculumPdf: 'plan:curriculumPdf',
  cancelCurriculum: 'plan:cancelCurriculum',
  confirmCurriculum: 'plan:confirmCurriculum',
  activateCurriculum: 'plan:activateCurriculum',
  importSchedule: 'plan:importSchedule',
} as const satisfies ChannelsOf<PlanRequests>;
