/** What kind of failure it was. */
export const errorCodes = [
  'session-expired',
  'session-changed',
  'offline',
  'ecampus-unavailable',
  'refused',
  'invalid-input',
  'not-found',
  'forbidden',
  'cancelled',
  'account-mismatch',
  'update-required',
  'unknown',
] as const;
export type ErrorCode = (typeof errorCodes)[number];

/** What exactly went wrong, where the code alone would not help the person. */
export const errorReasons = [
  'outlook-reconnect',
  'outlook-consent',
  'unconfirmed',
  'not-kept',
  'report-changed',
  'report-closed',
  'mail-attachments-too-large',
  'schedule-too-large',
  'schedule-not-pdf',
  'schedule-unreadable',
  'schedule-timeout',
  'schedule-not-a-plan',
  'learnspace-missing',
  'zuz-chat-unavailable',
  'zuz-chat-consent',
  'zuz-chat-signin',
  'zuz-chat-busy',
  'zuz-chat-too-long',
  'zuz-chat-interrupted',
  'zuz-chat-files-off',
  'zuz-chat-file-type',
  'zuz-chat-file-mismatch',
  'zuz-chat-file-too-large',
  'zuz-chat-file-empty',
  'zuz-chat-files-too-large',
  'zuz-chat-files-many',
  'zuz-chat-file-gone',
  'zuz-chat-file-changed',
  'zuz-chat-file-unreadable',
  'zuz-chat-file-not-file',
  'exam-busy',
  'exam-stale',
  'practice-unavailable',
  'practice-unprepared',
  'practice-empty',
  'members-unavailable',
  'role-mail-unavailable',
  'role-recipient-expired',
  'role-recipient-unresolved',
  'berichtsheft-download-unavailable',
  'berichtsheft-download-unexpected',
  'berichtsheft-download-too-large',
] as const;
export type AppErrorReason = (typeof errorReasons)[number];

export interface IpcFailure {
  readonly ok: false;
  readonly code: ErrorCode;
  /** For logs; the window chooses its own text by reason and code. */
  readonly error: string;
  readonly reason?: AppErrorReason;
  /** The platform's own words. */
  readonly ecampusMessage?: string;
}

/** The envelope of every answer. */
export type IpcResult<Data> = { readonly ok: true; readonly data: Data } | IpcFailure;
