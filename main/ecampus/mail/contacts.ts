import type { MailContact } from '../../../bridge/contacts';
import type { IliasClient } from '../client';
import { byName, fetchGroupMembers, fetchMailGroups } from './groups';

const maxMailGroups = 20;

/** Everyone in the person's groups. One group is read after the other, so that a mail can go out in between. */
export async function getContacts(client: IliasClient): Promise<readonly MailContact[]> {
  const { groups, address } = await fetchMailGroups(client);
  const contacts = new Map<string, MailContact>();
  for (const group of groups.slice(0, maxMailGroups)) {
    client.throwIfEnded();
    for (const member of await fetchGroupMembers(client, group, address)) {
      const known = contacts.get(member.id) ?? member;
      contacts.set(member.id, { ...known, groups: [...new Set([...known.groups, ...member.groups])] });
    }
  }
  return [...contacts.values()].sort(byName);
}
