import type { MailSummary } from '../../../bridge/mail';
import { fold, matchesAll } from '../../kit/texts/searchWords';
import type { MailboxState } from './mailboxState';

const folded = new WeakMap<MailSummary, string>();

/** What a search looks through: who the mail is from, and what about. */
export function searchText(mail: MailSummary): string {
  const known = folded.get(mail);
  if (known !== undefined) return known;
  const text = fold([mail.sender, mail.senderLogin, mail.subject].filter(Boolean).join('\n'));
  folded.set(mail, text);
  return text;
}

export const favouritesIn = ({ listing, favourites }: Pick<MailboxState, 'listing' | 'favourites'>) =>
  listing?.messages.filter(({ id }) => favourites.has(id)) ?? [];

/** The mails that the search and the filter leave over. */
export function visibleMails(
  state: Pick<MailboxState, 'listing' | 'favourites' | 'favouritesOnly'>,
  terms: readonly string[],
): readonly MailSummary[] {
  const messages = state.favouritesOnly ? favouritesIn(state) : (state.listing?.messages ?? []);
  return terms.length === 0 ? messages : messages.filter((mail) => matchesAll(searchText(mail), terms));
}
