import type { MemberRoster } from '../../../bridge/members';
import { AppError } from '../../errors';
import { isErrorPage } from '../answers';
import type { IliasClient } from '../client';
import { getContainerContents, memberGalleries } from '../courses/contents';
import { refIdOf } from '../courses/objectLinks';
import { perClient } from '../memory';
import { parseMemberGallery, type GalleryProblem } from './galleryPage';
import { memberMailUrlOf, parseCourseMailRoles, parseMemberMailRoute, type RoleList } from './rolePage';

/** The address of each course's "Mail an Mitglieder", as its member list last showed it, by ref id. */
const memberMailPages = perClient(() => new Map<string, string>());

/** Whether the course's roles can be written to, as far as its member list was read. */
export const offersMemberMail = (client: IliasClient, refId: string): boolean => memberMailPages(client).has(refId);

function assertRefId(refId: string): void {
  if (!/^\d+$/.test(refId)) throw new AppError('invalid-input', 'refId must be a numeric ILIAS ref_id.');
}

const anotherPage = (what: string, refId: string, shown = 'page'): AppError =>
  new AppError('forbidden', `zUdirav did not show ${what} of ref_id ${refId}; it showed another ${shown}.`);

const noMembers = (refId: string): AppError =>
  new AppError('not-found', `The page of ref_id ${refId} advertises no member gallery.`, {
    reason: 'members-unavailable',
  });

const problemTexts: Readonly<Record<Exclude<GalleryProblem['kind'], 'other-object'>, string>> = {
  'not-gallery': 'the members tab is not the active one',
  'unexpected-structure': 'neither its cards nor its empty panel',
  'malformed-card': 'a card without exactly one usable login',
  'duplicate-username': 'a login on two cards',
};

/** Who is in a course or group, as its member list shows them. */
export async function getCourseMembers(client: IliasClient, refId: string): Promise<MemberRoster> {
  client.assertAuthenticated();
  assertRefId(refId);
  const galleries = memberGalleries(client);
  // The course's own page tells the way.
  if (!galleries.has(refId)) await getContainerContents(client, refId);
  const address = galleries.get(refId);
  if (address === undefined) throw noMembers(refId);
  if (!client.isEcampusUrl(address)) {
    throw new AppError('forbidden', 'Refusing to read a member gallery outside zUdirav.');
  }
  const page = await client.requestPage({ url: address });
  const answered = refIdOf(page.url);
  const roster: MemberRoster | GalleryProblem =
    answered !== undefined && answered !== refId
      ? { kind: 'other-object' }
      : parseMemberGallery(page, client.baseUrl, refId);

  const route = 'members' in roster ? parseMemberMailRoute(page, client.baseUrl, refId) : undefined;
  if (route === undefined) memberMailPages(client).delete(refId);
  else memberMailPages(client).set(refId, route);
  if ('members' in roster) return roster;

  if (roster.kind === 'other-object') throw anotherPage('the members', refId);
  if (roster.kind === 'not-gallery' && !roster.advertised) {
    galleries.delete(refId);
    // The error page does not tell whether there are members: the next try asks the course's own page.
    if (!isErrorPage(page)) throw noMembers(refId);
  }
  throw new AppError(
    'ecampus-unavailable',
    `The member gallery of ref_id ${refId} is not as expected (${problemTexts[roster.kind]}).`,
  );
}

const oddRolePage = (refId: string): AppError =>
  new AppError('ecampus-unavailable', `"Mail an Mitglieder" of ref_id ${refId} is not as expected.`);

const noRoles = (refId: string): AppError =>
  new AppError('not-found', `The members of ref_id ${refId} offer no "Mail an Mitglieder" to roles.`, {
    reason: 'role-mail-unavailable',
  });

/** The roles of a course that can be written to; its members must have been read before. */
export async function getCourseMailRoles(client: IliasClient, refId: string): Promise<RoleList> {
  client.assertAuthenticated();
  assertRefId(refId);
  const address = memberMailPages(client).get(refId);
  if (address === undefined) throw noRoles(refId);
  if (!client.isEcampusUrl(address)) {
    throw new AppError('forbidden', 'Refusing to read "Mail an Mitglieder" outside zUdirav.');
  }
  const page = await client.requestPage({ url: address });
  const answered = refIdOf(page.url);
  if (answered !== undefined && answered !== refId) throw anotherPage('"Mail an Mitglieder"', refId);
  const isThere = memberMailUrlOf(page.url, client.baseUrl, refId) !== undefined;
  const list = isThere ? parseCourseMailRoles(page, client.baseUrl, refId) : 'not-role-page';
  switch (list) {
    case 'other-object':
      throw anotherPage('"Mail an Mitglieder"', refId, 'object');
    case 'unexpected-structure':
      throw oddRolePage(refId);
    case 'not-role-page':
    case 'no-role-mode':
      memberMailPages(client).delete(refId);
      throw isErrorPage(page) ? oddRolePage(refId) : noRoles(refId);
    default:
      return list;
  }
}
