import type { ChannelsOf } from '../contract';
import type {
  CoursePlan,
  CurriculumPlan,
  CurriculumPreview,
  CurriculumSearch,
  FirstRunState,
  SetupInfo,
} from '../plan';

export interface PlanRequests {
  getSchedule(): CoursePlan;
  getFirstRun(): SetupInfo;
  saveFirstRun(state: FirstRunState): FirstRunState;
  /** The person's courses on the platform; with a course, what could be its plan. An extended search reads all of it. */
  discoverCurricula(courseId?: string, extended?: boolean): CurriculumSearch;
  /** Makes a course of this name on this computer only. */
  createLocalSetupCourse(name: string): FirstRunState;
  /** Reads a plan for the course: from a document of the platform, or with null from a PDF that the person chooses. */
  prepareCurriculum(courseId: string, candidateId: string | null): CurriculumPreview | null;
  curriculumPdf(token: string): Uint8Array<ArrayBuffer>;
  cancelCurriculum(token: string): null;
  confirmCurriculum(token: string, replace: boolean, warningsRead: boolean): CurriculumPlan;
  /** Makes a confirmed plan the account's course plan. */
  activateCurriculum(courseId: string): null;
  /** Always refused: plans come through the setup. */
  importSchedule(): never;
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
