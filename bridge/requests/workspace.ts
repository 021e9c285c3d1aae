import type { ChannelsOf, Unbuilt } from '../contract';

export interface WorkspaceRequests {
  getSnapshots: Unbuilt;
  checkNow: Unbuilt;
  retryMaterials: Unbuilt;
  openTarget: Unbuilt;
  markTargetSeen: Unbuilt;
  markAllSeen: Unbuilt;
  setOnboarding: Unbuilt;
  getDailyPreferences: Unbuilt;
  setDailyPreferences: Unbuilt;
  getDailyWeather: Unbuilt;
  cancelDailyWeather: Unbuilt;
  getClassNotices: Unbuilt;
  getLearningTime: Unbuilt;
  setLearningContext: Unbuilt;
  setLocalAttendance: Unbuilt;
  getDisplayName: Unbuilt;
  getOwnFirstName: Unbuilt;
  setDisplayName: Unbuilt;
  fetchImage: Unbuilt;
  getDailyFeedback: Unbuilt;
  getFeedbackStatus: Unbuilt;
  submitFeedback: Unbuilt;
  deleteFeedback: Unbuilt;
}

export const workspaceChannels = {
  getSnapshots: 'workspace:getSnapshots',
  checkNow: 'workspace:checkNow',
  retryMaterials: 'workspace:retryMaterials',
  openTarget: 'workspace:openTarget',
  markTargetSeen: 'workspace:markTargetSeen',
  markAllSeen: 'workspace:markAllSeen',
  setOnboarding: 'workspace:setOnboarding',
  getDailyPreferences: 'workspace:getDailyPreferences',
  setDailyPreferences: 'workspace:setDailyPreferences',
  getDailyWeather: 'workspace:getDailyWeather',
  cancelDailyWeather: 'workspace:cancelDailyWeather',
  getClassNotices: 'workspace:getClassNotices',
  getLearningTime: 'workspace:getLearningTime',
  setLearningContext: 'workspace:setLearningContext',
  setLocalAttendance: 'workspace:setLocalAttendance',
  getDisplayName: 'workspace:getDisplayName',
  getOwnFirstName: 'workspace:getOwnFirstName',
  setDisplayName: 'workspace:setDisplayName',
  fetchImage: 'workspace:fetchImage',
  getDailyFeedback: 'workspace:getDailyFeedback',
  getFeedbackStatus: 'workspace:getFeedbackStatus',
  submitFeedback: 'workspace:submitFeedback',
  deleteFeedback: 'workspace:deleteFeedback',
} as const satisfies ChannelsOf<WorkspaceRequests>;
