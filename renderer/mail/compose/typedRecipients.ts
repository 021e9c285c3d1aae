import { isMailLogin, type MailContact } from '../../../bridge/contacts';
import { fold, matchesAll, queryTerms } from '../../kit/texts/searchWords';
import { isRole, withRecipients, type Recipient } from '../../workspace/recipients';

const mostSuggestions = 8;

interface Searched {
  /** Name, login and groups. */
  readonly text: string;
  /** The words of name and login. */
  readonly words: readonly string[];
}

const searched = new WeakMap<MailContact, Searched>();

/** A contact as a search reads it; a long address book is only folded once. */
function searchedOf(contact: MailContact): Searched {
  const known = searched.get(contact);
  if (known) return known;
  const { name, login, groups } = contact;
  const text = fold([name, login, ...groups].join('\n'));
  const made = { text, words: queryTerms(`${name} ${login}`) };
  searched.set(contact, made);
  return made;
}

/**
 * Who in the address book may be meant: first the one whose whole login it is, who may also be chosen already, then those
 * whose name or login begins like the first word.
 */
export function suggestionsFor(
  book: readonly MailContact[],
  chosen: readonly Recipient[],
  text: string,
): readonly MailContact[] {
  const terms = queryTerms(text);
  const [first] = terms;
  if (first === undefined) return [];
  const taken = new Set(chosen.flatMap((one) => (isRole(one) ? [] : [one.toLowerCase()])));
  const found = book.filter(
    (contact) => matchesAll(searchedOf(contact).text, terms) && !taken.has(contact.login.toLowerCase()),
  );
  const begins = (contact: MailContact): boolean => searchedOf(contact).words.some((word) => word.startsWith(first));
  const exact = contactOf(book, text.trim());
  const others = found.filter((contact) => contact !== exact);
  return [...(exact ? [exact] : []), ...others.filter(begins), ...others.filter((contact) => !begins(contact))].slice(
    0,
    mostSuggestions,
  );
}

export const splitRecipients = (text: string): readonly string[] =>
  text
    .split(/[,;\n]/)
    .map((piece) => piece.trim())
    .filter((piece) => piece !== '');

export const contactOf = (book: readonly MailContact[], login: string): MailContact | undefined =>
  book.find((contact) => contact.login.toLowerCase() === login.toLowerCase());

/** Why a text that was never made a recipient cannot be one. */
export interface TypedProblem {
  readonly key: 'compose.notALogin' | 'compose.notALoginPick' | 'compose.pickSuggestion';
  readonly text: string;
}

/** Whether a text that looks like a login may as well be the name of somebody in the address book. */
const mayBeName = (book: readonly MailContact[], piece: string): boolean =>
  !contactOf(book, piece) && suggestionsFor(book, [], piece).length > 0;

/**
 * Takes the logins out of a text; the rest stays in it. Whoever ends a single word that they typed has seen who else it may
 * mean; among several, or when it was pasted, nobody has.
 */
export function takeLogins(
  book: readonly MailContact[],
  recipients: readonly Recipient[],
  text: string,
  isPasted: boolean,
): { readonly recipients: readonly Recipient[]; readonly text: string; readonly problem: TypedProblem | undefined } {
  const pieces = splitRecipients(text);
  const isSeen = pieces.length === 1 && !isPasted;
  const isTaken = (piece: string): boolean => isMailLogin(piece) && (isSeen || !mayBeName(book, piece));
  const left = pieces.filter((piece) => !isTaken(piece));
  const [first] = left;
  return {
    recipients: withRecipients(recipients, pieces.filter(isTaken)),
    text: left.join(', '),
    problem:
      first === undefined
        ? undefined
        : { key: isMailLogin(first) ? 'compose.pickSuggestion' : 'compose.notALogin', text: first },
  };
}

/** What still stands in a field when the mail goes: logins, or something that may mean several people. */
export function resolvePending(
  book: readonly MailContact[],
  recipients: readonly Recipient[],
  text: string,
): readonly Recipient[] | TypedProblem {
  const pieces = splitRecipients(text);
  for (const piece of pieces) {
    if (!isMailLogin(piece)) return { key: 'compose.notALoginPick', text: piece };
    if (mayBeName(book, piece)) return { key: 'compose.pickSuggestion', text: piece };
  }
  return withRecipients(recipients, pieces);
}
