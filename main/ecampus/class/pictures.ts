import { AppError } from '../../errors';
import { answerTarget, isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { perClient } from '../memory';
import { KeptRead } from '../sharedRead';
import { getClassIdentity } from './identity';

export interface UserPicture {
  readonly contentType: 'image/jpeg';
  readonly data: Uint8Array;
}

/** "refused" is the placeholder that the platform sends for pictures that are not shared. */
type Answer = UserPicture | 'refused' | undefined;

const mostBytes = 1024 * 1024;
const jpeg = [0xff, 0xd8, 0xff];
const png = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const beginsWith = (data: Uint8Array, bytes: readonly number[]): boolean =>
  bytes.every((byte, at) => data[at] === byte);

const memoryOf = perClient((client) => {
  let doubts = 3;
  return {
    pictures: new Map<string, KeptRead<UserPicture | undefined>>(),
    /**
     * Nobody has the number 0: a platform that guards pictures refuses that one too. A 500 hides everybody's picture, so
     * it has to stay.
     */
    guard: new KeptRead(async () => (await fetchUserPicture(client, '0', doubts-- > 0 ? 499 : 500)) === 'refused'),
  };
});

async function fetchUserPicture(client: IliasClient, userId: string, highestStatus = 500): Promise<Answer> {
  const answer = await client.requestBytes({
    url: `${client.baseUrl}/data/${encodeURIComponent(client.clientId)}/usr_images/usr_${userId}.jpg`,
    headers: { Accept: 'image/avif,image/webp,image/apng,image/*,*/*;q=0.8' },
    maxRedirects: 0,
    // Newer platforms answer 500 for somebody without a picture; what is above is trouble on the way there.
    accepts: (status) => status <= highestStatus,
    maxBytes: mostBytes,
  });
  // Taken for an answer, it would hide pictures for as long as the sign-in.
  if (isErrorPage({ url: answerTarget(answer) })) {
    throw new AppError('ecampus-unavailable', 'zUdirav sent its error page instead of the picture.');
  }
  const { status, body } = answer;
  if (status !== 200) return undefined;
  if (beginsWith(body, jpeg)) return { contentType: 'image/jpeg', data: body };
  return beginsWith(body, png) ? 'refused' : undefined;
}

async function readUserPicture(client: IliasClient, userId: string): Promise<UserPicture | undefined> {
  const { userId: own, members } = await getClassIdentity(client);
  if (userId !== own) {
    const member = members.find(({ id }) => id === userId);
    if (!member) throw new Error('Only pictures of your class are read.');
    // Where everybody's picture lies open, the app does not look at what a person has not shared.
    if (!member.hasPublicName || !(await memoryOf(client).guard.get())) return undefined;
  }
  const answer = await fetchUserPicture(client, userId);
  return answer === 'refused' ? undefined : answer;
}

/** The picture of someone in the class, or the person's own; nothing where there is none for them to see. */
export async function getUserPicture(client: IliasClient, userId: string): Promise<UserPicture | undefined> {
  client.assertAuthenticated();
  if (!/^\d+$/.test(userId)) throw new Error('userId must be a numeric ILIAS usr_id.');
  const { pictures } = memoryOf(client);
  const picture = pictures.get(userId) ?? new KeptRead(() => readUserPicture(client, userId));
  pictures.set(userId, picture);
  return picture.get();
}
