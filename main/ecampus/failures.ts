import { AxiosError, isAxiosError } from 'axios';
import { AppError } from '../errors';

/** The request was wrong in itself: a fault of ours, not of the platform or the connection. */
const refusedRequests: ReadonlySet<string> = new Set([
  AxiosError.ERR_BAD_OPTION,
  AxiosError.ERR_BAD_OPTION_VALUE,
  AxiosError.ERR_INVALID_URL,
  AxiosError.ERR_NOT_SUPPORT,
  AxiosError.ERR_DEPRECATED,
]);

/** The platform answered, but not so that it could be used. */
const unusableAnswers: ReadonlySet<string> = new Set([
  AxiosError.ERR_BAD_RESPONSE,
  AxiosError.ERR_FR_TOO_MANY_REDIRECTS,
]);

function statusFailure(status: number, cause: unknown): AppError {
  const message = `zUdirav answered with HTTP ${status}.`;
  if (status === 404 || status === 410) return new AppError('not-found', message, { cause });
  if (status === 401 || status === 403) return new AppError('forbidden', message, { cause });
  return new AppError('ecampus-unavailable', message, { cause });
}

/** The failure to raise for one of the HTTP client. */
export function transportFailure(failure: unknown): unknown {
  if (!isAxiosError(failure)) return failure;
  const { config, response } = failure;
  // Also an answer that broke off has a status, a good one.
  if (response && !config?.validateStatus?.(response.status)) return statusFailure(response.status, failure);
  const code = failure.code ?? '';
  const message = failure.message || code || 'request failed';
  if (code === AxiosError.ERR_CANCELED) return new AppError('cancelled', message, { cause: failure });
  if (refusedRequests.has(code)) return failure;
  if (response || unusableAnswers.has(code)) return new AppError('ecampus-unavailable', message, { cause: failure });
  return new AppError('offline', `zUdirav could not be reached (${message}).`, { cause: failure });
}

/** The failure to raise when a body breaks off on its way: streams break with errors of their own. */
export function bodyFailure(failure: unknown): unknown {
  if (failure instanceof AppError || isAxiosError(failure)) return transportFailure(failure);
  const message = failure instanceof Error && failure.message ? failure.message : 'the answer broke off';
  return new AppError('ecampus-unavailable', message, { cause: failure });
}
