import type { MailContact } from '../../../bridge/contacts';
import { NamingError } from '../../errors';
import type { IliasClient } from '../client';
import { fetchRoutePage, knownRouteQuery } from '../routePages';
import { isMemberListUrl, parseContactsList, parseMailGroups, type MailGroup, type MemberList } from './groupPages';

const collator = new Intl.Collator('de', { sensitivity: 'base' });

type Named = Pick<MailContact, 'name' | 'login'>;

/** The order of people in a list: by name, whatever its accents, then by login. */
export const byName = (one: Named, other: Named): number =>
  collator.compare(one.name, other.name) || (one.login < other.login ? -1 : 1);

export interface MailGroups {
  readonly groups: readonly MailGroup[];
  /** The page that lists them; the ways to their members begin there. */
  readonly address: string;
}

/** The groups whose members the signed-in person can write to, in the platform's order. */
export async function fetchMailGroups(client: IliasClient): Promise<MailGroups> {
  client.assertAuthenticated();
  // Unless it is asked for all rows, the page shows ten.
  const address = (query: string): string =>
    `${client.baseUrl}/ilias.php?cmd=showMyGroups&search_grp_trows=800&${query}`;
  const found = await fetchRoutePage(client, 'mailGroups', {
    address,
    read: (page, query): MailGroups | undefined => {
      const groups = parseMailGroups(page, client.baseUrl);
      return groups && { groups, address: address(query) };
    },
  });
  if (found) return found;
  throw new Error('zUdirav did not open the contacts. Mail may not be available for this account.');
}

/** Everyone in a group that `fetchMailGroups` listed on the page at `listAddress`. */
export async function fetchGroupMembers(
  client: IliasClient,
  { id, title, membersUrl = '' }: MailGroup,
  listAddress: string,
): Promise<readonly MailContact[]> {
  client.assertAuthenticated();
  const read = async (address: string, referer: string): Promise<MemberList | undefined> =>
    parseContactsList(await client.fetchIliasPage(address, referer), client.baseUrl);

  const route = knownRouteQuery(client, 'mailGroups') ?? '';
  const built = `${client.baseUrl}/ilias.php?search_grp=${id}&view=mygroups&cmd=showMembers&${route}`;
  const address = isMemberListUrl(membersUrl) ? membersUrl : built;
  const shown = await read(address, listAddress);
  const isPart = shown !== undefined && shown.members.length < shown.total;
  const all = isPart && isMemberListUrl(shown.maxRowsUrl ?? '') ? await read(shown.maxRowsUrl ?? '', address) : shown;
  if (!all) {
    const called = title || `group ${id}`;
    throw new NamingError(`zUdirav did not show the members of ${called}.`, called);
  }
  return all.members;
}
