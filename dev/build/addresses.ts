import { readFileSync } from 'node:fs';
import type { Addresses } from '../../main/addresses';

/** The local servers' names; they lead to loopback while developing and testing. */
const local: Addresses = {
  ecampus: 'https://zudirav.test',
  update: 'https://update.test',
  content: 'https://content.test',
  presence: 'https://presence.test',
  weather: 'https://weather.test',
  website: 'https://tovilo.test',
  signInHosts: ['login.test'],
  updateKeys: {},
  community: '',
};

const mayBeEmpty = new Set<string>(['community']);

/** The addresses of a build for people, from the JSON file that TOVILO_ADDRESSES names; refuses when one is missing. */
function forPeople(): Addresses {
  const file = process.env['TOVILO_ADDRESSES'];
  if (!file) throw new Error('A build for people needs TOVILO_ADDRESSES, the path of a JSON file with its addresses.');
  const given = JSON.parse(readFileSync(file, 'utf8')) as Partial<Addresses>;
  const missing = Object.keys(local).filter((name) => {
    const value = given[name as keyof Addresses];
    if (value === undefined) return true;
    return !mayBeEmpty.has(name) && (typeof value === 'string' ? value === '' : Object.keys(value).length === 0);
  });
  if (missing.length > 0) throw new Error(`${file} lacks: ${missing.join(', ')}`);
  return given as Addresses;
}

export const addressesFor = (people: boolean): Addresses => (people ? forPeople() : local);
