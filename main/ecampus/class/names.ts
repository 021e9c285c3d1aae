import type { MailContact } from '../../../bridge/contacts';
import type { ClassIdentity } from './identity';

/** What two spellings of a person's name have in common. */
export const nameKey = (text: string): string =>
  text
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .toLocaleLowerCase('de')
    .replace(/[\s.'_@+-]+/g, ' ')
    .trim();

const wordsOf = (text: string): readonly string[] =>
  text
    .normalize('NFC')
    .replace(/[^\p{L}\p{M}\p{N} .'_@+-]/gu, ' ')
    .split(' ')
    .filter((word) => word !== '');

const longestName = 64;

/** By which the class knows someone: "Merve Ç.", or the login of who shares no name. */
export function feedbackName({ name, login, hasPublicName }: MailContact): string {
  const [first, ...others] = hasPublicName ? wordsOf(name) : [];
  const initial = Array.from(others.at(-1) ?? '')[0]?.toLocaleUpperCase('de');
  const shown = first === undefined ? wordsOf(login).join(' ') : initial ? `${first} ${initial}.` : first;
  return shown.slice(0, longestName);
}

/** The classmate who goes by this name already. */
export function classmateNamed(name: string, { members, userId }: ClassIdentity): MailContact | undefined {
  const key = nameKey(name);
  if (key === '') return undefined;
  return members.find(
    (member) =>
      member.id !== userId && [member.login, member.name, feedbackName(member)].some((own) => nameKey(own) === key),
  );
}
