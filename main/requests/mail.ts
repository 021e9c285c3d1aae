import type { MailRequests } from '../../bridge/requests/mail';
import { isFavoriteId } from '../services/workspace/readRecord';
import { mailFavorites, setMailFavorite } from '../services/workspace/byFeature/mail';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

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
