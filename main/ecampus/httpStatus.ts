import { AppError } from '../errors';

// Apart from the other failures, which bring the HTTP client with them: the start of the app reads this file.

const property = (value: unknown, name: string): unknown =>
  typeof value === 'object' && value !== null ? Reflect.get(value, name) : undefined;

/** The HTTP status behind a failure, where the platform answered with one. */
export function statusOf(failure: unknown): number | undefined {
  const cause = failure instanceof AppError ? failure.cause : failure;
  const status = property(property(cause, 'response'), 'status');
  return typeof status === 'number' ? status : undefined;
}
