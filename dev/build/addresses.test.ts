/*
 * Checks that readAddresses takes a complete set of addresses and names exactly those that are
 * unfit. Each refused case changes one thing in a set that passes, apart from the empty one and
 * the local one.
 */
import { expect, test } from 'vitest';
import { localAddresses, readAddresses } from './addresses';

/**
 * The local addresses pass except for their keys, so two made-up ones of 44 characters take their
 * place.
 */
const forPeople = {
  ...localAddresses,
  updateKeys: { one: `${'A'.repeat(43)}=`, two: `${'B'.repeat(43)}=` },
};

test('a build for people takes complete addresses; only the community may be missing its link', () => {
  expect(readAddresses(forPeople)).toEqual(forPeople);
});

test.each([
  ['nothing at all', {}, Object.keys(localAddresses)],
  ['an address with a path', { ...forPeople, ecampus: 'https://zudirav.test/' }, ['ecampus']],
  ['an address without encryption', { ...forPeople, update: 'http://update.test' }, ['update']],
  ['the keys for development', localAddresses, ['updateKeys']],
  ['half a group', { ...forPeople, outlookWeb: { start: 'https://outlook.test/mail/' } }, ['outlookWeb']],
  ['no sign-in hosts', { ...forPeople, signInHosts: [] }, ['signInHosts']],
])('a build for people is refused with %s, and what is missing is named', (_, given, missing) => {
  // Stays empty if nothing is thrown; then no name is found and the case fails.
  let message = '';
  try {
    readAddresses(given);
  } catch (failure) {
    message = String(failure);
  }
  // Picks the names from the lines indented by two spaces. Their order counts too, so the rules
  // have to stand in the order of localAddresses.
  expect([...message.matchAll(/^ {2}(\w+):/gm)].map(([, name]) => name)).toEqual(missing);
});
