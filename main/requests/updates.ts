import type { AppRequests } from '../../bridge/requests/app';
import { idleUpdate } from '../../bridge/updates';
import type { AnswersOf, RequestWrappers } from './wrappers';

type Answered = Pick<AppRequests, 'checkForUpdates' | 'getUpdateState'>;

/** The app does not bring itself up to date yet, and says so. */
export const updateAnswers = (
  { handle }: Pick<RequestWrappers, 'handle'>,
  { packaged }: { readonly packaged: boolean },
): AnswersOf<Answered> => ({
  getUpdateState: handle(() => idleUpdate),
  checkForUpdates: handle(() => ({ status: 'disabled', reason: packaged ? 'inactive' : 'development' }) as const),
});
