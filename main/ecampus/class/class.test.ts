/*
 * Runs the reading of a class against local test servers, then checks the parsers beneath it on
 * small pieces of HTML. The first part follows a signed-in client through notices, members,
 * pictures and the first name, and uses injected faults and the list of arrived requests to show
 * what is remembered and what is asked again. All tests share one set of servers and one world, so
 * groups, unlisted accounts and recorded requests outlast the test that made them; order matters
 * where a test counts requests or picks a person.
 */
import { expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { readPage } from '../page';
import { getClassIdentity, getClassNotices, getOwnFirstName, getUserPicture } from '.';
import { parseOwnFirstName } from './firstName';
import { classGroupOf } from './identity';
import { feedbackName, nameKey } from './names';
import { parseClassNotices } from './noticesPage';

const servers = await serversForTests();
const { world } = servers;

test('reads the class with its members, representatives, notices and buildings, and once more with one request', async () => {
  const client = await signedInClient(servers);
  const notices = await getClassNotices(client);
  expect(notices.group).toEqual({ refId: world.repository.titled('FISI 25-A').refId, title: 'FISI 25-A' });
  // Representatives are written as names in the notices; the login shows that each was matched to
  // a member of the class.
  expect(notices.representatives.map(({ name, member, isSelf }) => [name, member?.login, isSelf])).toEqual([
    ['Merve Çelik', 'mcelik', false],
    ['Daniel Richter', 'drichter', false],
  ]);
  expect(notices.announcements).toHaveLength(3);
  expect(notices.announcements[1]).toBe(
    '<div>Berichtshefte gebt ihr jede Woche bis Freitag ab.</div><div>Bei Fragen hilft die Kursbetreuung.</div>',
  );
  expect(notices.members.filter(({ isSelf }) => isSelf).map(({ login }) => login)).toEqual(['azeidler']);
  // Sorted by name: the one who hides hers stands under her login.
  expect(notices.members.slice(0, 3).map(({ name }) => name)).toEqual(['ahartwig', 'Amira Zeidler', 'Daniel Richter']);
  expect(notices.buildings).toEqual({
    classroom: world.repository.titled('Unterrichtsgebäude FISI 25-A').refId,
    tutor: expect.stringMatching(/^\d+$/) as string,
  });

  // Counting from here isolates the second reading: the class and its members are already known,
  // so one request has to be enough.
  const before = servers.arrivals.length;
  await getClassNotices(client);
  expect(servers.arrivals.length - before).toBe(1);
  client.stopKeepAlive();
});

test('finds a class that the address book does not tell of by its code, with the members of its gallery', async () => {
  const carla = world.people.named('cbauer');
  const group = world.repository.add({
    kind: 'grp',
    title: 'FIS_US-86.1',
    members: [carla, world.people.named('rjansen')],
  });
  // From now on the address book leaves this account out, for later tests as well. The class can
  // then be found just by the code in its group's title.
  world.contacts.unlisted.add('cbauer');
  const client = await signedInClient(servers, 'cbauer');
  await expect(getClassIdentity(client)).rejects.toThrow('does not list this account among the members of FIAE 25-B');
  // The gallery fails for one reading: the notices still arrive, with an empty member list that is
  // marked as unread. The next reading must try the gallery again and not keep the empty list.
  servers.faults.errorPage('ilusersgallerygui');
  expect(await getClassNotices(client)).toMatchObject({ members: [], membersUnread: true });
  const { group: found, members, membersUnread } = await getClassNotices(client);
  expect(found).toEqual({ refId: group.refId, title: 'FIS_US-86.1' });
  expect(membersUnread).toBeUndefined();
  // Members from the gallery get an id made of their login, and none is marked as oneself, not
  // even the account that is signed in.
  expect(members.map(({ id, name, isSelf }) => [id, name, isSelf])).toEqual([
    ['login:cbauer', 'Carla Bauer', false],
    ['login:rjansen', 'Rieke Jansen', false],
  ]);
  client.stopKeepAlive();
});

test('a class that was found by its code while the address book did not open gives way to the right one', async () => {
  // The previous test took cbauer out of the address book, so this one needs someone else from the
  // same class.
  const ben = world.people.classes.fiae.find(({ login }) => login !== 'cbauer') ?? expect.fail();
  const code = world.repository.add({ kind: 'grp', title: 'FIS_US-87.1', members: [ben] });
  const client = await signedInClient(servers, ben.login);
  // The fault covers the first reading, which falls back to the code. That result must not be
  // kept, or the second reading would never reach the class in the address book.
  servers.faults.errorPage('cmd=showMyGroups');
  const classNow = async () => (await getClassNotices(client)).group;
  expect(await classNow()).toEqual({ refId: code.refId, title: 'FIS_US-87.1' });
  expect(await classNow()).toEqual({ refId: world.repository.titled('FIAE 25-B').refId, title: 'FIAE 25-B' });
  client.stopKeepAlive();
});

test('says that someone without a group has no class that is known', async () => {
  const client = await signedInClient(servers, 'kursbetreuung');
  await expect(getClassNotices(client)).rejects.toThrow('its class is unknown');
  client.stopKeepAlive();
});

test('shows pictures of the class only, and only where the platform guards them', async () => {
  const client = await signedInClient(servers);
  // Cleared in place, because the servers go on writing to this same array.
  servers.arrivals.length = 0;
  const asked = () =>
    servers.arrivals.filter(({ url }) => url.includes('usr_images')).map(({ url }) => /usr_(\d+)/.exec(url)?.[1]);
  // This person yields no picture without a single request, not even the one for usr_0.
  expect(await getUserPicture(client, '48225')).toBeUndefined();
  expect(asked()).toEqual([]);
  expect(await getUserPicture(client, '48217')).toMatchObject({ contentType: 'image/jpeg' });
  expect(await getUserPicture(client, '48230')).toBeUndefined();
  expect(await getUserPicture(client, '48213')).toBeUndefined();
  // The picture of user 0 is asked for first and once: its answer tells whether the platform
  // guards pictures, and it serves for the later ones.
  expect(asked()).toEqual(['0', '48217', '48230', '48213']);
  await getUserPicture(client, '48217');
  // The count stays at four, so a picture that was read once is served again without a request.
  expect(asked()).toHaveLength(4);
  await expect(getUserPicture(client, '49103')).rejects.toThrow('Only pictures of your class are read.');
  client.stopKeepAlive();

  const other = await signedInClient(servers);
  // With a 404 for usr_0 the guard is not shown to work, so the member's own picture must not be
  // requested at all.
  servers.faults.status('usr_0.jpg', 404);
  expect(await getUserPicture(other, '48217')).toBeUndefined();
  expect(asked().slice(4)).toEqual(['0']);
  other.stopKeepAlive();
});

test.each([
  ['the error page', (asked: string) => servers.faults.errorPage(asked)],
  ['a server in trouble', (asked: string) => servers.faults.status(asked, 503)],
])('a picture in whose place %s answered is shown when it is next asked for', async (_, fail) => {
  const client = await signedInClient(servers);
  // Two requests lead to the picture, and each fails once in turn. Both calls must reject rather
  // than return undefined, which would mean that there is no picture.
  for (const asked of ['usr_0.jpg', 'usr_48217.jpg']) {
    fail(asked);
    await expect(getUserPicture(client, '48217')).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  }
  expect(await getUserPicture(client, '48217')).toMatchObject({ contentType: 'image/jpeg' });
  client.stopKeepAlive();
});

test('a 500 in place of the answer whether pictures are guarded counts only when it stays', async () => {
  const client = await signedInClient(servers);
  servers.faults.status('usr_0.jpg', 500);
  // A single 500 rejects this call but leaves the question open, so the next call asks again and
  // succeeds.
  await expect(getUserPicture(client, '48217')).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  expect(await getUserPicture(client, '48217')).toMatchObject({ contentType: 'image/jpeg' });
  client.stopKeepAlive();

  const other = await signedInClient(servers);
  servers.arrivals.length = 0;
  servers.faults.status('usr_0.jpg', 500, 99);
  for (let times = 0; times < 9; times++) await getUserPicture(other, '48217').catch(() => undefined);
  // Nine calls cause just four requests: a failure that persists is eventually taken as the
  // answer, and later calls no longer ask.
  expect(servers.arrivals.filter(({ url }) => url.includes('usr_0.jpg'))).toHaveLength(4);
  servers.faults.clear();
  other.stopKeepAlive();
});

test('greets people by the first name in their profile', async () => {
  const client = await signedInClient(servers);
  // The failed profile must not be remembered as a missing name; the second call has to read it
  // anew.
  servers.faults.errorPage('jumpToProfile');
  await expect(getOwnFirstName(client)).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  expect(await getOwnFirstName(client)).toBe('Amira');
  client.stopKeepAlive();
  const profile = (value: string) =>
    readPage(`<form id="form_pd"><input id="firstname" name="firstname" value="${value}"></form>`);
  // Spaces are trimmed and collapsed, while a name with a digit is refused and gives null.
  expect(parseOwnFirstName(await profile(' A.  B. '))).toBe('A. B.');
  expect(parseOwnFirstName(await profile('Anna 2'))).toBeNull();
});

const section = (style: string, content: string): string => `<div class="ilc_section_${style}">${content}</div>`;
/**
 * The section after the centre column holds an "x" that must never appear among the announcements,
 * so the parser has to stay within the column.
 */
const noticesOf = async (html: string) =>
  parseClassNotices(
    await readPage(`<div id="il_center_col">${html}</div>${section('Mnemonic', 'x')}`),
    'https://zudirav.test',
  );

// The names may follow the heading on its line or on lines below, split by commas, "und", slashes
// or semicolons. "Aydin, Cem" on a line of its own stays one name, repeats in other letter case
// are dropped, and a sentence that merely mentions the Kursvertretung yields nobody.
test.each([
  ['Kursvertretung: Anna Vogt,<br>– Ben Öz<br>Raum: 2.14<br>Karl Mai', ['Anna Vogt', 'Ben Öz']],
  ['<p>Kurssprecher</p><p>Anna\n  Vogt</p><ul><li>ANNA VOGT</li><li>Meldet euch bei Fragen!</li></ul>', ['Anna Vogt']],
  [
    'Kursvertretung: Anna Vogt und Ben Öz<br>Cem Aydin / Dana Roth; Emil Kurz',
    ['Anna Vogt', 'Ben Öz', 'Cem Aydin', 'Dana Roth', 'Emil Kurz'],
  ],
  [
    'Kursvertretung: Anna Vogt, Ben Öz<br>Aydin, Cem<br>Bitte meldet euch bei Fragen und Problemen bei beiden',
    ['Anna Vogt', 'Ben Öz', 'Aydin, Cem'],
  ],
  ['Die Kursvertretung wählt ihr am Montag<br>Anna Vogt', []],
])('reads the representatives of %j', async (html, names) => {
  expect((await noticesOf(section('Confirmation', html))).representatives).toEqual(names);
});

// A rule or a line of dashes separates announcements, while nested sections stay in theirs.
// Scripts vanish and runs of blank lines shrink to one. Links into the platform become absolute
// data-link values, foreign addresses are written out as text, and a javascript link keeps nothing
// but its words.
test.each([
  ['<p>Eins</p><p>Zwei</p><p>-----</p><p>Drei</p>', ['<div>Eins</div><div>Zwei</div>', '<div>Drei</div>']],
  ['Eins<hr>– – –<br>Zwei', ['<div>Eins</div>', '<div>Zwei</div>']],
  [`Außen ${section('Mnemonic', 'innen')}`, ['<div>Außen</div><div>innen</div>']],
  [
    '<span class="ilc_text_inline_Important">Heute </span>frei<script>x</script>',
    ['<div><strong>Heute </strong>frei</div>'],
  ],
  ['a<br><br> <br><br>b', ['<div>a<br><br>b</div>']],
  [
    'Meldet euch <a href="goto.php?target=crs_7&amp;x=1"><b>hier</b></a> an, <a href="javascript:x()">da</a>',
    ['<div>Meldet euch <span data-link="https://zudirav.test/goto.php?target=crs_7&amp;x=1">hier</span> an, da</div>'],
  ],
  [
    'Fragt <a href="mailto:k.brandt@zuz.test?subject=Plan">Frau Brandt</a>, <a href="http://a.test/">http://a.test</a> oder <a href="http://b.test/x?y=1">hier</a>',
    ['<div>Fragt Frau Brandt (k.brandt@zuz.test), http://a.test oder hier (http://b.test/x?y=1)</div>'],
  ],
  ['<img src="data/a.png" alt="Plan">', ['<div><span data-image="">Plan</span></div>']],
])('reads the notices of %j', async (html, texts) => {
  expect((await noticesOf(section('Mnemonic', html))).announcements).toEqual(texts);
});

test('takes the largest group for the class, and of equal ones the oldest', () => {
  // Ids 9 and 12 tie at 25 members and the lower number wins; compared as text, "12" would come
  // before "9". A group without a count does not win although its id is the lowest.
  const groups = [
    { id: '9', title: 'Klasse', memberCount: 25 },
    { id: '12', title: 'Kurs', memberCount: 25 },
    { id: '1', title: 'Ohne Zahl' },
  ];
  expect(classGroupOf(groups)?.id).toBe('9');
  expect(classGroupOf([])).toBeUndefined();
});

// A public name is cut to the first given name and the initial of the last one, so the middle name
// disappears. A single name stays whole, and a login is not split at its dot.
test.each([
  [{ name: 'Anna Lena Vogt', hasPublicName: true }, 'Anna V.'],
  [{ name: 'Anna', hasPublicName: true }, 'Anna'],
  [{ name: 'a.vogt', hasPublicName: false }, 'a.vogt'],
])('the class knows %j as %s', (person, name) => {
  expect(feedbackName({ id: '1', login: 'a.vogt', groups: [], ...person })).toBe(name);
});

test('compares names without accents, dots and hyphens', () => {
  // Case, repeated spaces, the cedilla and the separators dot, hyphen and underscore must all fall
  // away, so that differently written names still meet.
  expect(nameKey('  Merve  ÇELIK-Öz ')).toBe(nameKey('merve.celik_oz'));
});
