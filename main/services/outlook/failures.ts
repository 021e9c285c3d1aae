/*
 * Turns a key of the table of texts into an error that carries both a code for the program and the
 * words for the window. Callers throw it and later recognise it by its key, not by its wording.
 */
import type { ErrorCode } from '../../../bridge';
import type { Text } from '../../../texts/form';
import { outlookFailures } from '../../../texts/outlookFailures';
import { AppError } from '../../errors';

export type OutlookFailure = keyof typeof outlookFailures;

/** A failure whose words the window shows as they come: whoever answers it puts them in its language. */
export class OutlookError extends AppError {
  override readonly name = 'OutlookError';

  constructor(
    code: ErrorCode,
    readonly failure: OutlookFailure,
    details?: ConstructorParameters<typeof AppError>[2],
  ) {
    // The first entry serves as the plain error message; text hands over the whole set.
    super(code, outlookFailures[failure][0], details);
  }

  get text(): Text {
    return outlookFailures[this.failure];
  }
}

export const bad = (failure: OutlookFailure): OutlookError => new OutlookError('invalid-input', failure);

export const isOutlookFailure = (thrown: unknown, ...failures: readonly OutlookFailure[]): boolean =>
  thrown instanceof OutlookError && failures.includes(thrown.failure);
