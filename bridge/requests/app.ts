import type {
  AppInfo,
  ColourScheme,
  UnsavedWorkAnswer,
  UnsavedWorkCheck,
  VersionPolicyDecision,
  WindowSizingState,
} from '../app';
import type { ChannelsOf, Unbuilt } from '../contract';
import type { SessionState } from '../session';

export interface AppRequests {
  /** Answers once the person has signed in on the platform's own page. */
  login(): null;
  getSession(): SessionState;
  getAppInfo(): AppInfo;
  getVersionPolicy(): VersionPolicyDecision;
  checkForUpdates: Unbuilt;
  getUpdateState: Unbuilt;
  applyUpdate: Unbuilt;
  deferUpdate: Unbuilt;
  dismissUpdateFailure: Unbuilt;
  /** Opens an https address in the system's browser. */
  openExternal(url: string): null;
  signOut(): null;
  deleteLocalData(): null;
  answerUnsavedWorkCheck(id: UnsavedWorkCheck['id'], answer: UnsavedWorkAnswer): null;
  setUnsavedWork(unsaved: boolean): null;
  setLanguage(language: 'de' | 'en'): null;
  setNativeTheme(scheme: ColourScheme): null;
  getWindowSizing(): WindowSizingState;
  changeWindowSizing(action: 'toggle-fullscreen'): WindowSizingState;
  getPresence: Unbuilt;
  setPresenceEnabled: Unbuilt;
  getLearnSpaceStatus: Unbuilt;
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
