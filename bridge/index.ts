export type { Api } from './api';
export {
  colourSchemes,
  unsavedWorkAnswers,
  type AppInfo,
  type ColourScheme,
  type LeaveAction,
  type UnsavedWorkAnswer,
  type UnsavedWorkCheck,
  type VersionPolicyDecision,
  type WindowSizingState,
} from './app';
export { notificationChannels, type NotificationName, type Notifications } from './notifications';
export { requestChannels, type RequestName, type Requests } from './requests';
export {
  errorCodes,
  errorReasons,
  type AppErrorReason,
  type ErrorCode,
  type IpcFailure,
  type IpcResult,
} from './result';
export type { SessionState, SessionStatus } from './session';
