/*
 * Tests the reading of groups and their members, first through a signed-in client against the
 * development servers, then on a small page written by hand, and last the check of addresses
 * alone. The servers are started once for the file, so the first test takes its added groups out
 * again.
 */
import { expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { readPage } from '../page';
import { isMemberListUrl, parseContactsList } from './groupPages';
import { fetchGroupMembers, fetchMailGroups } from './groups';

const servers = await serversForTests();

test('reads the groups beyond the first ten, and everyone in them', async () => {
  const { people, repository } = servers.world;
  const amira = people.named('azeidler');
  // Twelve new groups and the one she is already in make the 13 expected below, more than the ten
  // that a page shows unasked.
  const projects = Array.from({ length: 12 }, (_, at) =>
    repository.add({ kind: 'grp', title: `Projekt ${at}`, members: [amira] }),
  );
  const client = await signedInClient(servers);
  const { groups, address } = await fetchMailGroups(client);
  expect(groups).toHaveLength(13);
  const ofClass = groups.find(({ title }) => title === 'FISI 25-A');
  expect(ofClass).toMatchObject({ memberCount: 15 });

  // A missing class has already failed the test above; the empty list only satisfies the types.
  const members = ofClass ? await fetchGroupMembers(client, ofClass, address) : [];
  expect(members).toHaveLength(15);
  expect(members.filter(({ login }) => ['smueller', 'ahartwig'].includes(login))).toEqual([
    { id: '48225', login: 'ahartwig', name: 'ahartwig', hasPublicName: false, groups: ['FISI 25-A'] },
    { id: '48230', login: 'smueller', name: 'Sophie Müller', hasPublicName: true, groups: ['FISI 25-A'] },
  ]);
  for (const { refId } of projects) repository.remove(refId);
  client.stopKeepAlive();
});

test('reads a list of members however its columns stand', async () => {
  // The first cell holds the input and stands under the empty first head.
  const row = (id: string, ...cells: readonly string[]): string =>
    `<tr><td><input name="search_members[]" value="${id}"></td>${cells.map((cell) => `<td>${cell}</td>`).join('')}</tr>`;
  // "Wer" is no known word, so that column is recognised only by what its link sorts by.
  const page = await readPage(`<form><span class="ilTableFootLight">(1 - 3 von 35)</span>
    <a href="ilias.php?cmd=showMembers&amp;grp_cml_7_trows=20">20</a><a href="?grp_cml_7_trows=800&amp;cmd=showMembers">800</a>
    <table id="grp_cml_7"><thead><tr><th></th><th><a href="?x_table_nav=members_name:asc:0">Wer</a></th>
    <th>Kurs</th><th>Benutzername</th></tr></thead><tbody>
    ${row('1', 'Service, Kurs', 'A', 'kservice')}${row('2', 'Kurs,', 'A', 'kurs')}${row('1', 'Service, Kurs', 'B', 'kservice')}
    ${row('x', 'Niemand', 'A', 'niemand')}${row('3', '', '', '')}</tbody></table></form>`);
  const list = parseContactsList(page, 'https://zudirav.test');
  // Five rows leave two people: id 1 comes twice and is merged, `x` is no numeric id, and 3 has no
  // login.
  expect(list?.members.map(({ name, groups }) => [name, ...groups])).toEqual([
    ['Kurs Service', 'A', 'B'],
    ['Kurs', 'A'],
  ]);
  expect(list).toMatchObject({ total: 35, maxRowsUrl: 'https://zudirav.test/?grp_cml_7_trows=800&cmd=showMembers' });
});

/**
 * Accepted as it stands; the cases built from it each change one thing.
 */
const address = 'https://zudirav.test/ilias.php?cmd=showMembers&cmdClass=ilMailSearchGroupsGUI';
test.each([
  [address, true],
  [`${address}&rtoken=1`, false],
  [address.replace('showMembers', 'mail'), false],
  [address.replace('Groups', 'Users'), false],
  ['', false],
])('%j lists members: %s', (url, lists) => {
  expect(isMemberListUrl(url)).toBe(lists);
});
