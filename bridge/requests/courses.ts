import type { ChannelsOf } from '../contract';
import type { ContainerContents, CourseTree, DashboardCourse } from '../courses';
import type { FolderDownloadResult, OpenedFile, SavedFile } from '../downloads';
import type { CourseMailRoles, CourseRosterAnswer } from '../members';
import type { FilePreview } from '../preview';

export interface CoursesRequests {
  getDashboard(): readonly DashboardCourse[];
  getContents(refId: string): ContainerContents;
  /** From memory, without asking the platform. */
  getCourseTree(): CourseTree;
  /** From memory where it was read in this sign-in, unless it is to be read again. */
  getCourseMembers(refId: string, refresh: boolean): CourseRosterAnswer;
  getCourseMailRoles(refId: string): CourseMailRoles;
  openFile(refId: string): OpenedFile;
  downloadFile(refId: string): SavedFile;
  openDownloadedFile(token: string): OpenedFile;
  /** The operation's id lets cancelPreview end this one request. */
  previewMaterial(refId: string, operationId: string, generation: number): FilePreview;
  cancelPreview(operationId: string): null;
  /** The folder by its ref id, or by an address of the platform that names one. Its progress comes as `downloadProgress`. */
  downloadFolder(folder: string, operationId: string): FolderDownloadResult;
  showDownloads(): null;
  openLink(refId: string): null;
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
