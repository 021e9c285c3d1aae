import type { PreviewOf, PreviewReason } from '../../bridge/preview';

/** A file that is not shown, and why. It never leaves the preview builder. */
export class PreviewProblem extends Error {
  override readonly name = 'PreviewProblem';
  constructor(
    readonly reason: PreviewReason,
    message: string,
  ) {
    super(message);
  }
}

export const unsupported = (reason: PreviewReason): PreviewOf<'unsupported'> => ({ kind: 'unsupported', reason });
