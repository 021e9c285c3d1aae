import type { SessionState } from '../session';
import type { ChannelsOf, Unbuilt } from '../contract';

export interface AppRequests {
  login(): null;
  getSession(): SessionState;
  getAppInfo: Unbuilt;
  getVersionPolicy: Unbuilt;
  checkForUpdates: Unbuilt;
  getUpdateState: Unbuilt;
  applyUpdate: Unbuilt;
  deferUpdate: Unbuilt;
  dismissUpdateFailure: Unbuilt;
  openExternal: Unbuilt;
  signOut: Unbuilt;
  deleteLocalData: Unbuilt;
  answerUnsavedWorkCheck: Unbuilt;
  setUnsavedWork: Unbuilt;
  setLanguage(language: 'de' | 'en'): null;
  setNativeTheme: Unbuilt;
  getWindowSizing: Unbuilt;
  changeWindowSizing: Unbuilt;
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
