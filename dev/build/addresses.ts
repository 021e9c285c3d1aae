/*
 * Gives a build its addresses: the fixed local ones for development and tests, or those of a JSON
 * file for people. addressesFor chooses between them, and readAddresses holds each value against
 * the rule of the same name, gathering what fails so that one attempt shows it all. The rules are
 * type guards listed by the fields of Addresses, so a new required field does not compile until it
 * has a rule and a meaning to show.
 */
import { readFileSync } from 'node:fs';
import type { Addresses } from '../../main/addresses';
import { developmentKeys } from './updateKeys';

/** The local servers' names; they lead to loopback while developing and testing. */
export const localAddresses: Addresses = {
  ecampus: 'https://zudirav.test',
  update: 'https://update.test',
  content: 'https://content.test',
  presence: 'https://presence.test',
  weather: 'https://weather.test',
  website: 'https://tovilo.test',
  signInHosts: ['login.test'],
  simpleclub: {
    app: 'https://simpleclub.test',
    signIn: 'https://login.simpleclub.test',
    cookieDomain: 'simpleclub.test',
  },
  techChat: 'https://techchat.test/chatbot-iframe/technik-hilfe',
  outlookWeb: {
    start: 'https://outlook.test/mail/',
    mailHosts: ['outlook.test', 'office.outlook.test'],
    signInHosts: ['login.outlook.test', 'login.test'],
  },
  outlook: { graph: 'https://graph.test', signIn: 'https://microsoft.test', account: 'https://microsoft.test/' },
  microsoftDomains: ['outlook.test'],
  updateKeys: Object.fromEntries(developmentKeys.map(({ id, publicKey }) => [id, publicKey])),
  community: '',
};

const isOrigin = (value: unknown): value is string =>
  typeof value === 'string' && URL.canParse(value) && new URL(value).origin === value && value.startsWith('https:');

const isPage = (value: unknown): value is string =>
  typeof value === 'string' && URL.canParse(value) && new URL(value).href === value && value.startsWith('https:');

/**
 * A bare name with at least one dot: "login.test" passes, while "localhost", "login.test:8080" and
 * anything with a scheme fail.
 */
const isHost = (value: unknown): value is string => typeof value === 'string' && /^[\w-]+(\.[\w-]+)+$/.test(value);

/**
 * The length is asked for because every is true for an empty list.
 */
const isHostList = (value: unknown): value is readonly string[] =>
  Array.isArray(value) && value.length > 0 && value.every(isHost);

/** A group of addresses, each of which has its own rule. */
const groupOf =
  <Group extends object>(rules: { readonly [Name in keyof Group]: (value: unknown) => value is Group[Name] }) =>
  (value: unknown): value is Group =>
    typeof value === 'object' &&
    value !== null &&
    Object.entries<(value: unknown) => boolean>(rules).every(([name, fits]) =>
      fits((value as Readonly<Record<string, unknown>>)[name]),
    );

function isKeyList(value: unknown): value is Readonly<Record<string, string>> {
  // The type of null is "object" too, and Object.values would throw on it.
  if (typeof value !== 'object' || value === null) return false;
  const keys: readonly unknown[] = Object.values(value);
  // The development keys are known by the key itself and not by its id, so giving one another id
  // does not let it through.
  const ours: readonly unknown[] = developmentKeys.map(({ publicKey }) => publicKey);
  // There must be exactly two keys. The ids are free, and of a key's form only the length is
  // looked at.
  return keys.length === 2 && keys.every((key) => typeof key === 'string' && key.length === 44 && !ours.includes(key));
}

/**
 * A missing field is refused even though an empty text passes: whoever makes the build has to say
 * that there is no link.
 */
const isLink = (value: unknown): value is string => value === '' || (typeof value === 'string' && URL.canParse(value));

/** What each address must be, in words for whoever makes a build, and how that is told. */
const rules: { readonly [Name in keyof Addresses]: readonly [string, (value: unknown) => value is Addresses[Name]] } = {
  ecampus: ['the https origin of zUdirav', isOrigin],
  update: ['the https origin of the update server', isOrigin],
  content: ['the https origin of the content server', isOrigin],
  presence: ['the https origin of the presence server', isOrigin],
  weather: ['the https origin of the weather server', isOrigin],
  website: ["the https origin of the maker's web site", isOrigin],
  signInHosts: ["the hosts of the platform's sign-in service", isHostList],
  simpleclub: [
    'the https origins of simpleclub\'s web app ("app") and sign-in ("signIn"), and the domain of their cookies ("cookieDomain")',
    groupOf<Addresses['simpleclub']>({ app: isOrigin, signIn: isOrigin, cookieDomain: isHost }),
  ],
  techChat: ["the https address of the tech chatbot's page itself: its view follows no redirect", isPage],
  outlookWeb: [
    'the https address of the first page of Outlook on the web ("start"), and its "mailHosts" and "signInHosts"',
    groupOf<Addresses['outlookWeb']>({ start: isPage, mailHosts: isHostList, signInHosts: isHostList }),
  ],
  outlook: [
    'the https origins of Microsoft Graph ("graph") and of Microsoft\'s sign-in for apps ("signIn"), and the address of the page where people see their account ("account")',
    groupOf<Addresses['outlook']>({ graph: isOrigin, signIn: isOrigin, account: isPage }),
  ],
  microsoftDomains: ["the domains of Microsoft's sign-in and Office services", isHostList],
  updateKeys: ['two public update keys by id, other than those for development', isKeyList],
  community: ['the invitation to the community, or an empty text', isLink],
};

/** Reads the addresses of a build for people; what is missing or unfit is named, all at once. */
export function readAddresses(given: { readonly [Name in keyof Addresses]?: unknown }): Addresses {
  // Seen as a plain record, so that values can be looked up by the names that Object.entries gives
  // as strings.
  const values: Readonly<Record<string, unknown>> = given;
  // A name that is not in the file gives undefined, which every rule refuses, so missing and unfit
  // values take the same path. With only "ecampus" ending in a slash, the list holds that one
  // line.
  const problems = Object.entries(rules)
    .filter(([name, [, fits]]) => !fits(values[name]))
    .map(([name, [meaning]]) => `  ${name}: ${meaning}`);
  if (problems.length > 0)
    throw new Error(
      `A build for people takes its addresses from the JSON file that TOVILO_ADDRESSES names. Missing or unfit:\n${problems.join('\n')}`,
    );
  // The cast rests on the rules above, which have passed for every field. The object is returned
  // as it came, so fields without a rule stay in it unnoticed.
  return given as unknown as Addresses;
}

/** The addresses that a build carries; one for people takes them from the JSON file that TOVILO_ADDRESSES names. */
export function addressesFor(people: boolean): Addresses {
  // A development build never looks at the variable, so a value left in the environment does not
  // change it.
  if (!people) return localAddresses;
  const file = process.env['TOVILO_ADDRESSES'];
  // Without a file the empty object goes through the same rules, and the message names every
  // address that is needed. A file that cannot be read or is not JSON throws before any rule is
  // asked.
  return readAddresses(file ? (JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>) : {});
}
