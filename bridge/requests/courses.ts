import type { ChannelsOf, Unbuilt } from '../contract';

export interface CoursesRequests {
  getDashboard: Unbuilt;
  getContents: Unbuilt;
  getCourseTree: Unbuilt;
  getCourseMembers: Unbuilt;
  getCourseMailRoles: Unbuilt;
  openFile: Unbuilt;
  downloadFile: Unbuilt;
  openDownloadedFile: Unbuilt;
  previewMaterial: Unbuilt;
  cancelPreview: Unbuilt;
  downloadFolder: Unbuilt;
  showDownloads: Unbuilt;
  openLink: Unbuilt;
}

export const coursesChannels = {
  getDashboard: 'courses:getDashboard',
  getContents: 'courses:getContents',
  getCourseTree: 'courses:getCourseTree',
  getCourseMembers: 'courses:getCourseMembers',
  getCourseMailRoles: 'courses:getCourseMailRoles',
  openFile: 'courses:openFile',
  downloadFile: 'courses:downloadFile',
  openDownloadedFile: 'courses:openDownloadedFile',
  previewMaterial: 'courses:previewMaterial',
  cancelPreview: 'courses:cancelPreview',
  downloadFolder: 'courses:downloadFolder',
  showDownloads: 'courses:showDownloads',
  openLink: 'courses:openLink',
} as const satisfies ChannelsOf<CoursesRequests>;
