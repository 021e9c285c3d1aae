/*
 * Gathers what the app shows of a class: its group, notices, members, representatives and
 * buildings. getClassNotices finds the class through the identity or, failing that, through a
 * class code on the dashboard, then the ref id of its group, and then fetches the group's page,
 * from which notices, names and buildings are read. Members come from the identity where there is
 * one, otherwise from the gallery that the page leads to. Kept per client are the search for the
 * ref id and whether it has ever missed; the page is fetched at each call.
 */
import type { ClassMember, ClassNotices, ClassRepresentative } from '../../../bridge/class';
import { buildingKeyOf } from '../../../bridge/buildings';
import type { RepositoryItem } from '../../../bridge/courses';
import { errorCode, NamingError } from '../../errors';
import type { IliasClient } from '../client';
import { fetchRepositoryPage, memberGalleries } from '../courses/contents';
import { fetchDashboardCourses, iconType } from '../courses/dashboard';
import { parseRepositoryContents } from '../courses/folderPage';
import { parseMembersRoute } from '../courses/membersRoute';
import { byName } from '../mail/groups';
import { getCourseMembers } from '../members/members';
import { perClient } from '../memory';
import type { Page } from '../page';
import { KeptRead } from '../sharedRead';
import { displayTitle } from '../values';
import { getClassIdentity, type ClassIdentity } from './identity';
import { nameKey } from './names';
import { parseClassNotices } from './noticesPage';

interface Memory {
  /** Where the class's group lies among the courses. */
  group?: KeptRead<string>;
  /** An earlier search did not find it: the dashboard may have been read before it was there. */
  missed: boolean;
}

const memoryOf = perClient((): Memory => ({ missed: false }));

const titleKey = (title: string): string => displayTitle(title.normalize('NFC')).toLocaleLowerCase('de');
const hasRefId = ({ id }: { readonly id: string }): boolean => /^\d+$/.test(id);

async function findDashboardGroup(client: IliasClient, title: string, afresh: boolean): Promise<string> {
  // The flag is true until a search has missed and false from then on, so that a list read too
  // early does not settle the matter.
  const listed = (await fetchDashboardCourses(client, !afresh)).filter(
    (course) => hasRefId(course) && titleKey(course.title) === titleKey(title),
  );
  // Several entries can bear the same title, so one with the group icon goes first and the first
  // match is the fallback.
  const found = listed.find((course) => iconType(course) === 'grp') ?? listed[0];
  if (!found) throw new NamingError(`The dashboard does not list the group ${title}, so its page is unknown.`, title);
  return found.id;
}

/** "FIS_ABC-25.1": how the codes of classes are written. */
const classCode = /^[A-Z][A-Z0-9_]*-\d+(?:\.\d+)?$/;

/** The one group on the dashboard whose title is that of a class. */
async function classGroupFromDashboard(
  client: IliasClient,
): Promise<{ readonly id: string; readonly title: string } | undefined> {
  const [group, ...others] = (await fetchDashboardCourses(client, true)).filter(
    (course) => hasRefId(course) && iconType(course) === 'grp' && classCode.test(course.title.trim()),
  );
  // With two class codes on the dashboard nothing tells which is meant, so the answer is undefined
  // rather than a guess.
  return group && others.length === 0 ? { id: group.id, title: group.title.trim() } : undefined;
}

interface FoundClass {
  readonly title: string;
  /** Missing where the address book does not tell who belongs to the class. */
  readonly identity?: ClassIdentity;
  /** The class's group, where the dashboard has told which it is. */
  readonly refId?: string;
}

async function findClass(client: IliasClient): Promise<FoundClass> {
  try {
    const identity = await getClassIdentity(client);
    return { title: identity.group.title, identity };
  } catch (failure) {
    // The fallback must not cover up an ended sign-in or a cancelled call. After other failures
    // the dashboard is tried, and if it yields no single group, the first failure is what the
    // caller gets.
    if (['session-expired', 'cancelled'].includes(errorCode(failure))) throw failure;
    const group = await classGroupFromDashboard(client);
    if (!group) throw failure;
    return { title: group.title, refId: group.id };
  }
}

async function groupRefId(client: IliasClient, title: string): Promise<string> {
  const memory = memoryOf(client);
  // The arrow looks at memory.missed when the search runs, not when the KeptRead is made, so a
  // miss noted below reaches a later run.
  memory.group ??= new KeptRead(() => findDashboardGroup(client, title, memory.missed));
  try {
    return await memory.group.get();
  } catch (failure) {
    memory.missed = true;
    throw failure;
  }
}

/**
 * The map makes a new array, so sorting leaves the members of the kept identity in their own
 * order.
 */
const membersOf = ({ members, userId }: ClassIdentity): readonly ClassMember[] =>
  members.map((member) => ({ ...member, isSelf: member.id === userId })).sort(byName);

/** The members as the group's own page shows them, which names nobody's account. */
async function membersOfGallery(
  client: IliasClient,
  page: Page,
  { refId, title }: ClassNotices['group'],
): Promise<Pick<ClassNotices, 'members' | 'membersUnread'>> {
  const gallery = parseMembersRoute(page, client.baseUrl, refId);
  if (gallery === undefined) return { members: [] };
  memberGalleries(client).set(refId, gallery);
  try {
    const roster = await getCourseMembers(client, refId);
    // The prefix keeps a login from passing for an account number; getUserPicture, for one, takes
    // digits alone. Nothing here tells which entry is the account, so isSelf stays false.
    const members = roster.members.map(({ username, displayName }) => ({
      id: `login:${username}`,
      login: username,
      name: displayName ?? username,
      hasPublicName: displayName !== null,
      groups: [title],
      isSelf: false,
    }));
    return { members: members.sort(byName) };
  } catch {
    // The notices are worth showing without them.
    client.assertAuthenticated();
    // The flag tells a failed read from a page without a gallery, which gives an empty list and no
    // flag.
    return { members: [], membersUnread: true };
  }
}

/** Whose name a representative bears, where exactly one member does. */
export function classRepresentatives(
  names: readonly string[],
  members: readonly ClassMember[],
): readonly ClassRepresentative[] {
  return names.map((name) => {
    // nameKey drops accents and case, so "Merve Celik" on the page meets the member "Merve Çelik".
    // If two members share the key, the name stays without a member.
    const [member, ...others] = members.filter((one) => nameKey(one.name) === nameKey(name));
    return member && others.length === 0 ? { name, member, isSelf: member.isSelf } : { name, isSelf: false };
  });
}

/**
 * Of several items with the same key the first one stays, because ??= does not overwrite it.
 */
export function classBuildings(items: readonly RepositoryItem[]): ClassNotices['buildings'] {
  const buildings: { classroom?: string; tutor?: string } = {};
  for (const item of items) {
    const key = buildingKeyOf(item);
    if (key && hasRefId(item)) buildings[key] ??= item.id;
  }
  return buildings;
}

/** What the class's page says now, and who is in the class. */
export async function getClassNotices(client: IliasClient): Promise<ClassNotices> {
  client.assertAuthenticated();
  const { title, identity, refId: found } = await findClass(client);
  const refId = found ?? (await groupRefId(client, title));
  const page = await fetchRepositoryPage(client, refId);
  const { representatives, announcements } = parseClassNotices(page, client.baseUrl);
  const group = { refId, title };
  return {
    group,
    announcements,
    ...(identity ? { members: membersOf(identity) } : await membersOfGallery(client, page, group)),
    representatives: classRepresentatives(representatives, identity ? membersOf(identity) : []),
    buildings: classBuildings(parseRepositoryContents(page, client.baseUrl, refId)),
  };
}
