import type { MailRequests } from '../../bridge/requests/mail';
import { isFavoriteId } from '../services/workspace/readRecord';
import { mailFavorites, setMailFavorite } from '../services/workspace/byFeature/mail';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { assertInput, isDigits } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

export function assertMailId(value: unknown): asserts value is string {
  assertInput(isDigits(value), 'mailId must be a numeric ILIAS mail_id.');
}

const mostMails = 800;

/** Each id once, in the order in which they came. */
export function mailIdList(value: unknown): readonly string[] {
  assertInput(
    Array.isArray(value) && value.length >= 1 && value.length <= mostMails,
    'mailIds must be a list of 1 to 800 mail_ids.',
  );
  const ids = new Set<string>();
  for (const id of value as readonly unknown[]) {
    assertMailId(id);
    ids.add(id);
  }
  return [...ids];
}

export const mailFavoriteAnswers = (
  { handleAccount }: Pick<RequestWrappers, 'handleAccount'>,
  workspace: WorkspaceData,
): AnswersOf<Pick<MailRequests, 'getMailFavorites' | 'setMailFavorite'>> => ({
  getMailFavorites: handleAccount((_account, lease) => mailFavorites(workspace, lease)),
  setMailFavorite: handleAccount((_account, lease, _event, id, on) => {
    assertInput(isFavoriteId(id) && typeof on === 'boolean', 'Invalid mail favorite.');
    return setMailFavorite(workspace, lease, id, on);
  }),
});
