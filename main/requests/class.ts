import type { WorkspaceRequests } from '../../bridge/requests/workspace';
import { displayNames, setDisplayName, type Profiles } from '../services/class/displayNames';
import { classNotices } from '../services/workspace/byFeature/classPage';
import type { WorkspaceData } from '../services/workspace/workspaceData';
import { clientOf, type SessionLease } from '../session';
import type { SecureJsonFile } from '../storage/secureJsonFile';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly workspace: WorkspaceData;
  readonly profiles: SecureJsonFile<Profiles>;
  /** Gets each reading of the class's page as it begins. */
  readonly onReading: (reading: Promise<unknown>) => void;
}

type Answered = Pick<
  WorkspaceRequests,
  'getClassNotices' | 'getDisplayName' | 'getOwnFirstName' | 'setDisplayName' | 'fetchImage'
>;

/** The platform's side of it loads with the first request. */
const loadClass = () => import('../ecampus/class');

export function classAnswers(
  { handleSession }: Pick<RequestWrappers, 'handleSession'>,
  { workspace, profiles, onReading }: Options,
): AnswersOf<Answered> {
  const namesOf = (lease: SessionLease) => ({
    file: profiles,
    identity: async () => (await loadClass()).getClassIdentity(clientOf(lease)),
  });
  const readNotices = async (lease: SessionLease) => {
    const notices = await (await loadClass()).getClassNotices(clientOf(lease));
    classNotices(workspace, lease, notices);
    return notices;
  };
  return {
    getClassNotices: handleSession((lease) => {
      const reading = readNotices(lease);
      onReading(reading);
      return reading;
    }),
    getDisplayName: handleSession((lease) => displayNames(namesOf(lease))),
    getOwnFirstName: handleSession(async (lease) => (await loadClass()).getOwnFirstName(clientOf(lease))),
    setDisplayName: handleSession((lease, _event, name) => {
      assertInput(typeof name === 'string' || name === null, 'The display name must be text.');
      return setDisplayName(name, { ...namesOf(lease), assertCurrent: () => lease.assertCurrent() });
    }),
    fetchImage: handleSession(async (lease, _event, userId) => {
      const isId = typeof userId === 'string' && /^\d{1,12}$/.test(userId);
      assertInput(isId, 'avatarId must be a numeric ILIAS usr_id.');
      const picture = await (await loadClass()).getUserPicture(clientOf(lease), userId);
      return picture ? `data:${picture.contentType};base64,${Buffer.from(picture.data).toString('base64')}` : null;
    }),
  };
}
