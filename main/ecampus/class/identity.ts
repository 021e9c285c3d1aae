/*
 * Works out which class the signed-in account belongs to, from the groups of the platform's mail
 * pages. getClassIdentity checks the sign-in and then hands out the read kept for that client. The
 * read goes step by step: account id, groups, the chosen group, its members, the account's own
 * entry among them. If no group or no own entry is found, it rejects rather than give half an
 * identity.
 */
import type { MailContact } from '../../../bridge/contacts';
import { getAccountId } from '../account/accountId';
import { NamingError } from '../../errors';
import type { IliasClient } from '../client';
import type { MailGroup } from '../mail/groupPages';
import { fetchGroupMembers, fetchMailGroups } from '../mail/groups';
import { perClient } from '../memory';
import { KeptRead } from '../sharedRead';

/** Which class the signed-in account belongs to, and who else does. */
export interface ClassIdentity {
  readonly userId: string;
  /** The account itself. */
  readonly member: MailContact;
  readonly members: readonly MailContact[];
  readonly group: Pick<MailGroup, 'id' | 'title' | 'memberCount'>;
}

const identities = perClient((client) => new KeptRead(() => readClassIdentity(client)));

/** Read once for each sign-in. */
export function getClassIdentity(client: IliasClient): Promise<ClassIdentity> {
  client.assertAuthenticated();
  return identities(client).get();
}

/** No page says which group is the class: it is the largest one, and of equal ones the oldest. */
export function classGroupOf(groups: readonly MailGroup[]): MailGroup | undefined {
  // Sorting works in place, so it is done on a copy. Groups 7, 12 and 9 with 24, 30 and 30 members
  // give 9; a missing count ranks as 0.
  const [largest] = [...groups].sort(
    (one, other) => (other.memberCount ?? 0) - (one.memberCount ?? 0) || Number(one.id) - Number(other.id),
  );
  return largest;
}

async function readClassIdentity(client: IliasClient): Promise<ClassIdentity> {
  const userId = await getAccountId(client);
  const { groups, address } = await fetchMailGroups(client);
  const group = classGroupOf(groups);
  if (!group) throw new Error('zUdirav lists no group for this account, so its class is unknown.');
  const members = await fetchGroupMembers(client, group, address);
  const member = members.find(({ id }) => id === userId);
  const { id, title, memberCount } = group;
  if (!member) {
    const called = title || `group ${id}`;
    throw new NamingError(`zUdirav does not list this account among the members of ${called}.`, called);
  }
  return { userId, member, members, group: { id, title, ...(memberCount !== undefined && { memberCount }) } };
}
