import { afterEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { readPage } from '../page';
import { parseMemberGallery } from './galleryPage';
import { getCourseMailRoles, getCourseMembers, offersMemberMail } from './members';
import { roleMailboxOf } from './roleMailbox';
import { isAdvertisedMailRole, parseCourseMailRoles } from './rolePage';

const servers = await serversForTests();
const { world } = servers;
const course = world.repository.titled('Wirtschaft und Soziales');
const courseRoles = world.members.rolesOf(course);

afterEach(() => {
  world.members.twoButtons = false;
  world.members.cardsOnPage = 800;
  world.members.showsInstead = undefined;
  world.members.setRoles(course, courseRoles);
});

test.each([false, true])('reads members and roles, with a second button in the toolbar: %s', async (twoButtons) => {
  world.members.twoButtons = twoButtons;
  const client = await signedInClient(servers);
  const { members, complete } = await getCourseMembers(client, course.refId);
  expect(complete).toBe(true);
  expect(members).toHaveLength(21);
  expect(members.find(({ username }) => username === 'ahartwig')).toEqual({
    key: 'ahartwig',
    displayName: null,
    username: 'ahartwig',
    privacyRestricted: true,
    canMail: true,
  });
  expect(offersMemberMail(client, course.refId)).toBe(true);
  const { roles, withheld } = await getCourseMailRoles(client, course.refId);
  expect(withheld).toBe(0);
  expect(roles.map(({ label }) => label)).toEqual(['Alle Mitglieder', 'Alle Tutoren', 'Alle Administratoren']);
  expect(roles[0]?.address).toBe('Kursmitglied <#member@[Wirtschaft und Soziales]>');
  expect(roles.every(isAdvertisedMailRole)).toBe(true);
  expect(isAdvertisedMailRole({ ...roles[0] })).toBe(false);
  client.stopKeepAlive();
});

test('withholds roles that cannot be told apart or addressed', async () => {
  world.members.setRoles(course, [
    { label: 'Alle', address: '#all' },
    { label: 'alle', address: '#everyone' },
    { label: 'Verteiler', address: '#il_ml_12' },
    { label: 'Tutoren', address: 'Tutoren <#tutor@[Recht]>' },
  ]);
  const client = await signedInClient(servers);
  await getCourseMembers(client, course.refId);
  const { roles, withheld } = await getCourseMailRoles(client, course.refId);
  expect([roles.map(({ label }) => label), withheld]).toEqual([['Tutoren'], 3]);
  client.stopKeepAlive();
});

test('says when a list goes on, when nobody is listed, and when something else is shown', async () => {
  const client = await signedInClient(servers);
  world.members.cardsOnPage = 10;
  const { members, complete } = await getCourseMembers(client, course.refId);
  expect([members.length, complete]).toEqual([10, false]);
  world.members.cardsOnPage = 0;
  expect(await getCourseMembers(client, course.refId)).toEqual({ members: [], complete: true });

  world.members.showsInstead = '7';
  await expect(getCourseMembers(client, course.refId)).rejects.toMatchObject({ code: 'forbidden' });
  expect(offersMemberMail(client, course.refId)).toBe(false);
  await expect(getCourseMailRoles(client, course.refId)).rejects.toMatchObject({ reason: 'role-mail-unavailable' });
  const folder = world.repository.titled('Linux');
  await expect(getCourseMembers(client, folder.refId)).rejects.toMatchObject({ reason: 'members-unavailable' });
  client.stopKeepAlive();
});

const tab =
  '<ul id="ilTab"><li id="tab_members" class="active"><a href="ilias.php?ref_id=7&amp;cmdClass=ilusersgallerygui&amp;cmdNode=a:b&amp;baseClass=ilRepositoryGUI">';
const card = (name: string, login: string, label = 'Benutzername'): string =>
  `<div class="il-card thumbnail"><div class="caption card-title">${name}</div>
   <div class="caption"><dl><dt>${label}:</dt><dd>${login}</dd></dl></div></div>`;

test.each([
  [card('Anna', 'a.vogt') + card('Ben', 'ben öz'), ['a.vogt true', 'ben öz false']],
  [card('Anna', 'avogt') + card('Anna', 'AVOGT'), 'duplicate-username'],
  [card('Anna', ''), 'malformed-card'],
  [card('Anna', 'avogt', 'Ort'), 'malformed-card'],
])('of the cards %j takes %j', async (cards, outcome) => {
  const page = await readPage(`${tab}</a></li></ul><div id="il_center_col"><div class="il-deck">${cards}</div></div>`);
  const roster = parseMemberGallery(page, 'https://zudirav.test', '7');
  const read = 'members' in roster ? roster.members.map((one) => `${one.username} ${one.canMail}`) : roster.kind;
  expect(read).toEqual(outcome);
});

const newerForm = (...fields: readonly string[]): string =>
  `<form action="ilias.php?ref_id=7&amp;cmdClass=ilmailmembersearchgui&amp;cmd=post&amp;cmdNode=a:b&amp;baseClass=ilRepositoryGUI&amp;fallbackCmd=nextMailForm">
   <fieldset data-il-ui-component="group-field-input"><input type="radio" value="mail_member_roles">${fields.join('')}</fieldset></form>`;
const role = (label: string, address: string, more = ''): string =>
  `<fieldset data-il-ui-component="checkbox-field-input"><label>${label}</label><input type="checkbox"${more}>
   <div class="c-input__help-byline">${address}</div></fieldset>`;

test('reads the newer form of the platform, and doubts what it could not escape', async () => {
  const page = await readPage(
    newerForm(
      role('Alle Mitglieder', '#member@[Mathe]'),
      role('Alle Tutoren', 'Kurstutor <#tutor@[Recht <LF 9>]>'),
      role('Alle Administratoren', '#admin', ' disabled'),
    ),
  );
  expect(parseCourseMailRoles(page, 'https://zudirav.test', '7')).toEqual({
    roles: [{ label: 'Alle Mitglieder', address: '#member@[Mathe]' }],
    withheld: 2,
  });
  expect(parseCourseMailRoles(page, 'https://zudirav.test', '8')).toBe('other-object');
});

test.each([
  [' #member@[Datenbanken LF 5] ', true],
  ['Kursmitglied <#member@[Datenbanken LF 5]>', true],
  ['"#il crs"@zudirav', true],
  ['#il_ml_7', false],
  ['Liste <"#il_ml_7">', false],
  ['member', false],
  ['#member, #tutor', false],
  ['Kurs <#member> <#tutor>', false],
  [`#${'a'.repeat(512)}`, false],
])('%j is the mailbox of a role: %s', (text, isMailbox) => {
  expect(roleMailboxOf(text)).toBe(isMailbox ? text.trim() : undefined);
});
