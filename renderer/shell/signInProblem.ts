import type { IpcFailure } from '../../bridge';
import { errorText } from '../kit/texts/errorText';
import { translate } from '../kit/texts/texts';

/** What to say about a sign-in that failed; nothing when the person gave it up. */
export function signInProblem(failure: IpcFailure): string | null {
  switch (failure.code) {
    case 'cancelled':
    case 'session-changed':
      return null;
    case 'session-expired':
      return translate('session.notTaken');
    case 'account-mismatch':
      return translate('session.accountMismatch');
    case 'update-required':
      return translate('errors.updateRequired');
    case 'offline':
    case 'ecampus-unavailable':
      return errorText(failure);
    default:
      return translate('session.failed');
  }
}
