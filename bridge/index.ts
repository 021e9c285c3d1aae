export type { Api } from './api';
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
