/*
 * Decides which mails of a folder are listed, in what order, and which part of them is on the
 * page. The filter is kept for the sign-in, while order and row count come from the folder's view.
 * Filtering and sorting come before the cut, so a caller gets the whole result for counting beside
 * the rows to draw.
 */
import type { Mail, MailFilter, MailFolder } from '../../life/mailboxes';
import type { Visit } from '../visit';
import { signInOf } from './addresses';
import { recipientNames, senderName } from './names';

export const namesRecipients = ({ kind }: MailFolder): boolean => kind === 'sent' || kind === 'drafts';

/**
 * Keys are compared as strings. Times are therefore padded to 16 digits: unpadded, 1000 would sort
 * before 999.
 */
const sortKeys = {
  send_time: ({ at }: Mail) => String(at.getTime()).padStart(16, '0'),
  m_subject: ({ subject }: Mail) => subject.toLowerCase(),
  from: (mail: Mail) => senderName(mail).toLowerCase(),
  rcp_to: ({ to }: Mail) => recipientNames(to).toLowerCase(),
};

/**
 * The Swedish format yields 2024-03-05, which sorts by day as a string. Days are those of Berlin:
 * 23:30 UTC on 4 March counts as 5 March.
 */
const dayOf = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short' });
/**
 * Turns 05.03.2024 into 2024-03-05, the shape dayOf gives; day and month need two digits to
 * compare rightly.
 */
const typedDay = (text: string): string => text.split('.').reverse().join('-');

/**
 * Both ends of the period are inclusive, and an empty end leaves that side open.
 */
function isListed({ read, subject, at }: Mail, { text = '', onlyUnread = false, start, end }: MailFilter): boolean {
  const day = start || end ? dayOf.format(at) : '';
  const isInPeriod = (!start || day >= typedDay(start)) && (!end || day <= typedDay(end));
  return (!onlyUnread || !read) && isInPeriod && subject.toLowerCase().includes(text.toLowerCase());
}

/** What the folder's listing holds for this person now: filtered, sorted, and cut to so many rows. */
export function listedMails(
  visit: Visit,
  folder: MailFolder,
  offset = 0,
): { readonly all: readonly Mail[]; readonly shown: readonly Mail[] } {
  const { mailboxes } = visit.world;
  const { rows, sortedBy, ascending } = mailboxes.viewOf(folder);
  const filter = mailboxes.filterOf(signInOf(visit));
  const key = sortKeys[sortedBy];
  const all = mailboxes
    .in(folder)
    .filter((mail) => isListed(mail, filter))
    .toSorted((one, other) => (key(one) < key(other) ? -1 : 1) * (ascending ? 1 : -1));
  return { all, shown: all.slice(offset, offset + rows) };
}
