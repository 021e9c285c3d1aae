import type {
  AppInfo,
  ColourScheme,
  UnsavedWorkAnswer,
  UnsavedWorkCheck,
  VersionPolicyDecision,
  WindowSizingState,
} from '../app';
import type { ChannelsOf } from '../contract';
import type { LearnSpaceStatus } from '../learnSpace';
import type { PresenceState } from '../presence';
import type { SessionState } from '../session';
import type { UpdateCheckResult, UpdateState } from '../updates';

export interface AppRequests {
  /** Answers once the person has signed in on the platform's own page. */
  login(): null;
  getSession(): SessionState;
  getAppInfo(): AppInfo;
  getVersionPolicy(): VersionPolicyDecision;
  checkForUpdates(): UpdateCheckResult;
  getUpdateState(): UpdateState;
  /** Whether the installer runs now. */
  applyUpdate(): { readonly restarting: boolean };
  deferUpdate(): null;
  dismissUpdateFailure(): null;
  /** Opens an https address in the system's browser. */
  openExternal(url: string): null;
  /** Opens a link of the class's notices: pages of the platform in a window of their own, where one is signed in. */
  openNoticeLink(url: string): null;
  signOut(): null;
  deleteLocalData(): null;
  answerUnsavedWorkCheck(id: UnsavedWorkCheck['id'], answer: UnsavedWorkAnswer): null;
  setUnsavedWork(unsaved: boolean): null;
  setLanguage(language: 'de' | 'en'): null;
  setNativeTheme(scheme: ColourScheme): null;
  getWindowSizing(): WindowSizingState;
  changeWindowSizing(action: 'toggle-fullscreen'): WindowSizingState;
  getPresence(): PresenceState;
  setPresenceEnabled(enabled: boolean): PresenceState;
  getLearnSpaceStatus(): LearnSpaceStatus;
}

export const appChannels = {
  login: 'app:login',
  getSession: 'app:getSession',
  getAppInfo: 'app:getAppInfo',
  getVersionPolicy: 'app:getVersionPolicy',
  checkForUpdates: 'app:checkForUpdates',
  getUpdateState: 'app:getUpdateState',
  applyUpdate: 'app:applyUpdate',
  deferUpdate: 'app:deferUpdate',
  dismissUpdateFailure: 'app:dismissUpdateFailure',
  openExternal: 'app:openExternal',
  openNoticeLink: 'app:openNoticeLink',
  signOut: 'app:signOut',
  deleteLocalData: 'app:deleteLocalData',
  answerUnsavedWorkCheck: 'app:answerUnsavedWorkCheck',
  setUnsavedWork: 'app:setUnsavedWork',
  setLanguage: 'app:setLanguage',
  setNativeTheme: 'app:setNativeTheme',
  getWindowSizing: 'app:getWindowSizing',
  changeWindowSizing: 'app:changeWindowSizing',
  getPresence: 'app:getPresence',
  setPresenceEnabled: 'app:setPresenceEnabled',
  getLearnSpaceStatus: 'app:getLearnSpaceStatus',
} as const satisfies ChannelsOf<AppRequests>;
