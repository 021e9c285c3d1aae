import type { RosterMember } from '../../bridge/members';
import { fold, matchesAll, queryTerms } from '../kit/texts/searchWords';
import type { Person } from '../workspace/handovers';

/** Those whose name or login holds every word of the query. */
export function filterMembers(members: readonly RosterMember[], query: string): readonly RosterMember[] {
  const terms = queryTerms(query);
  if (terms.length === 0) return members;
  return members.filter(({ displayName, username }) => matchesAll(fold(`${displayName ?? ''}\n${username}`), terms));
}

export const shownName = ({ displayName, username }: RosterMember): string => displayName ?? `@${username}`;

/** The member as someone to write to; nothing when the platform takes no mail for them. */
export const messageRecipient = ({ canMail, displayName, username }: RosterMember): Person | undefined =>
  canMail ? { name: displayName ?? username, login: username } : undefined;
