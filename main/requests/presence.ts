/*
 * Answers two requests about the presence switch, neither of which needs a session lease: one
 * reads its state, the other passes on a choice.
 */
import type { AppRequests } from '../../bridge/requests/app';
import type { PresenceSwitch } from '../services/class/presenceSwitch';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

export const presenceAnswers = (
  { handle }: Pick<RequestWrappers, 'handle'>,
  presence: PresenceSwitch,
): AnswersOf<Pick<AppRequests, 'getPresence' | 'setPresenceEnabled'>> => ({
  getPresence: handle(() => presence.state),
  setPresenceEnabled: handle((_event, enabled) => {
    // Values such as 1 or 'true' are refused, not converted.
    assertInput(typeof enabled === 'boolean', 'enabled must be true or false.');
    return presence.choose(enabled);
  }),
});
