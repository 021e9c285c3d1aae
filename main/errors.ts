import { errorReasons, type AppErrorReason, type ErrorCode } from '../bridge';

interface Details {
  readonly cause?: unknown;
  readonly reason?: AppErrorReason | undefined;
  /** The platform's own words for a refusal. */
  readonly ecampusMessage?: string | undefined;
}

/** Every failure that may reach the window. */
export class AppError extends Error {
  override readonly name: string = 'AppError';
  readonly code: ErrorCode;
  declare readonly reason?: AppErrorReason;
  declare readonly ecampusMessage?: string;

  constructor(code: ErrorCode, message: string, details: Details = {}) {
    super(message, details.cause === undefined ? undefined : { cause: details.cause });
    this.code = code;
    if (details.reason) this.reason = details.reason;
    if (details.ecampusMessage) this.ecampusMessage = details.ecampusMessage;
  }
}

export class SessionChangedError extends AppError {
  override readonly name = 'SessionChangedError';
  constructor() {
    super('session-changed', 'The zUdirav session changed while this was running.');
  }
}

export class SessionExpiredError extends AppError {
  override readonly name = 'SessionExpiredError';
  constructor() {
    super('session-expired', 'The zUdirav session expired while this was running.');
  }
}

/** Its message names something of the person's own: the window may know that, the log may not. */
export class NamingError extends Error {
  override readonly name = 'NamingError';
  constructor(
    message: string,
    readonly named: string,
  ) {
    super(message);
  }
}

export const errorCode = (value: unknown): ErrorCode => (value instanceof AppError ? value.code : 'unknown');

export const errorDetail = (value: unknown): string => (value instanceof Error ? value.message : String(value));

/** The file system's failures name paths, and with them the person's own files. */
function namedIn(failure: unknown): readonly string[] {
  if (!(failure instanceof Error)) return [];
  const { dest, named, path } = failure as Error & Partial<Record<'dest' | 'named' | 'path', unknown>>;
  const names = [path, dest, named].filter((name) => typeof name === 'string').filter((name) => name !== '');
  return [...names, ...namedIn(failure.cause)];
}

/** The same for the log, which learns nothing personal. */
export const loggedDetail = (value: unknown): string =>
  namedIn(value).reduce((text, name) => text.replaceAll(name, '…'), errorDetail(value));

/** The fields beside code and message, only where the failure has them. */
export function errorSpecifics(value: unknown): { reason?: AppErrorReason; ecampusMessage?: string } {
  if (!(value instanceof AppError)) return {};
  return {
    ...(value.reason ? { reason: value.reason } : {}),
    ...(value.ecampusMessage ? { ecampusMessage: value.ecampusMessage } : {}),
  };
}

export const isAppErrorReason = (value: unknown): value is AppErrorReason =>
  (errorReasons as readonly unknown[]).includes(value);

export const isUnconfirmed = (value: unknown): boolean => value instanceof AppError && value.reason === 'unconfirmed';

/** Once something has left for the platform it may have arrived, whatever failed behind it; only a refusal is certain. */
export const asUnconfirmed = (failure: unknown): unknown =>
  errorCode(failure) === 'refused' || isUnconfirmed(failure)
    ? failure
    : new AppError(errorCode(failure), errorDetail(failure), { cause: failure, reason: 'unconfirmed' });
