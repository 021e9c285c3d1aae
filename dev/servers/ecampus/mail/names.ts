import type { Mail } from '../../life/mailboxes';
import { fullName, type Person } from '../../life/people';

/** People who hide their names stand there with the login alone. */
export const senderName = ({ from, fromSystem }: Mail): string => {
  if (fromSystem) return '';
  return from.hidesName ? from.login : `${fullName(from)} (${from.login})`;
};

const recipientName = (person: Person): string =>
  person.hidesName ? person.login : `${fullName(person)} [${person.login}]`;

export const recipientNames = (people: readonly Person[]): string =>
  people.length === 0 ? 'Nicht vorhanden' : people.map(recipientName).join(', ');

/** The print view names recipients by their logins. */
export const recipientLogins = (people: readonly Person[]): string => people.map(({ login }) => login).join(', ');
