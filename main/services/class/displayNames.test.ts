import { expect, test } from 'vitest';
import type { MailContact } from '../../../bridge/contacts';
import type { ClassIdentity } from '../../ecampus/class/identity';
import { displayNames, readProfiles, setDisplayName, type Profiles } from './displayNames';

/**
 * Without a name of its own a member shows the login, and then counts as having no public name.
 */
const member = (id: string, login: string, name = login): MailContact => ({
  id,
  login,
  name,
  hasPublicName: name !== login,
  groups: ['FISI 25-A'],
});
const amira = member('1', 'azeidler', 'Amira Zeidler');
const identity: ClassIdentity = {
  userId: '1',
  member: amira,
  members: [amira, member('2', 'mcelik', 'Merve Çelik'), member('3', 'a.hartwig')],
  group: { id: '7', title: 'FISI 25-A' },
};

function profileFile(start?: Profiles) {
  let value = start;
  const file = {
    read: () => Promise.resolve(value),
    update: (change: (old: Profiles | undefined) => Profiles) => {
      value = change(value);
      return Promise.resolve(true);
    },
  };
  // The options go to the code under test, while now gives the stored value, which update
  // replaces.
  return {
    options: { file, identity: () => Promise.resolve(identity), assertCurrent: () => undefined },
    now: () => value,
  };
}

test('a wished name holds until it is taken back, and touches no other account', async () => {
  const { options, now } = profileFile({ displayNames: { '99': 'Jo' } });
  const saved = { avatarId: '1', eCampusName: 'Amira Z.', displayName: 'Ami', name: 'Ami' };
  expect(await setDisplayName('  Ami ', options)).toEqual({ saved: true, names: saved });
  expect(await displayNames(options)).toEqual(saved);
  // Wishing for the eCampus name itself takes the wish back: the entry is removed, and the one of
  // account 99 stays.
  expect(await setDisplayName('Amira Z.', options)).toMatchObject({ names: { displayName: null, name: 'Amira Z.' } });
  expect(now()).toEqual({ displayNames: { '99': 'Jo' } });
});

// Names count as taken despite differences in case, accents or punctuation, and also when they
// match a classmate's shortened name or login.
test.each([
  ['A'.repeat(33), 'length'],
  ['---', 'characters'],
  ['Ami<3', 'characters'],
  ['merve celik', 'taken'],
  ['Merve C', 'taken'],
  ['A-Hartwig', 'taken'],
])('%j is refused: %s', async (name, problem) => {
  const { options, now } = profileFile();
  expect(await setDisplayName(name, options)).toEqual({ saved: false, problem });
  expect(now()).toBeUndefined();
});

test('a name that a classmate has got since is kept but not used', async () => {
  const { options } = profileFile({ displayNames: { '1': 'MCelik' } });
  // The stored wish is still reported, but the name in use falls back to the eCampus one.
  expect(await displayNames(options)).toMatchObject({ displayName: 'MCelik', name: 'Amira Z.' });
});

test('of a stored file only names that are possible are taken', () => {
  // Spaces are trimmed and runs of them shortened; an entry with a bad key or value is dropped
  // without losing the others.
  expect(readProfiles({ displayNames: { '1': ' Ami  Z ', x: 'Y', '2': '<b>', '3': 4, '4': '' } })).toEqual({
    displayNames: { '1': 'Ami Z' },
  });
  expect(readProfiles({ displayNames: [] })).toBeUndefined();
});
