/** Why a file of the content server could not be had. */
export type ContentProblem =
  | 'malformed'
  | 'unsupported-schema'
  | 'too-large'
  | 'size-mismatch'
  | 'hash-mismatch'
  | 'metadata-mismatch'
  | 'timeout'
  | 'unreachable'
  | 'auth-required'
  | 'forbidden'
  | 'missing'
  | 'redirect';

/**
 * Gives the reason twice: problem for code to branch on, message as text to show or log.
 */
export class ContentFetchError extends Error {
  override readonly name = 'ContentFetchError';
  constructor(
    readonly problem: ContentProblem,
    message: string,
  ) {
    super(message);
  }
}

/**
 * A failure of another class, even a TypeError, counts as 'unreachable'.
 */
export const contentProblemOf = (failure: unknown): ContentProblem =>
  failure instanceof ContentFetchError ? failure.problem : 'unreachable';
