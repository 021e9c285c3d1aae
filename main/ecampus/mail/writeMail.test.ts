import { afterEach, beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { html, pageResponse } from '../../../dev/servers/html';
import type { Mail, MailFolderKind } from '../../../dev/servers/life/mailboxes';
import { makeWorld } from '../../../dev/servers/world';
import type { IliasClient } from '../client';
import { getCourseMailRoles, getCourseMembers } from '../members/members';
import { getInbox } from './listFolder';
import { mailPayload } from './outgoing';
import { getMailDetail } from './readMail';
import { noteOpenedPage } from './openedDraft';
import { saveMailDraft, sendMail } from './writeMail';

const servers = await serversForTests();
const { world, arrivals } = servers;
const { mailboxes, people } = world;
const amira = people.named('azeidler');

let client: IliasClient;
beforeEach(async () => {
  const fresh = makeWorld().mailboxes;
  mailboxes.mails = fresh.mails.map((mail) => ({ ...mail, from: people.named(mail.from.login) }));
  mailboxes.form = 'table';
  mailboxes.writing.subjectLimit = undefined;
  mailboxes.writing.nextAnswers.length = 0;
  client = await signedInClient(servers);
});
afterEach(() => client.stopKeepAlive());

const mailOf = (more: object = {}) => ({ to: ['smueller'], cc: [], bcc: [], subject: 'Frage', message: 'Hi', ...more });
const named = (subject: string, login: string, kind: MailFolderKind): readonly Mail[] =>
  mailboxes.in(mailboxes.folderOf(people.named(login), kind)).filter((mail) => mail.subject === subject);
const drafts = (): readonly string[] =>
  mailboxes.in(mailboxes.folderOf(amira, 'drafts')).map(({ subject, text }) => `${subject}: ${text}`);

test.each(['table', 'data'] as const)('a mail and a draft are written through the %s form', async (form) => {
  mailboxes.form = form;
  await getInbox(client);
  const before = arrivals.length;
  const message = 'Zeile 1\n\nZeile 3 & <mehr>';
  const sent = await sendMail(client, mailOf({ cc: ['SMUELLER', 'mcelik', 'MCelik'], bcc: [' ldubois '], message }));
  expect(sent).toEqual({ confirmation: 'Die Mail wurde versandt' });
  expect(arrivals.length - before).toBe(4);
  expect(named('Frage', 'smueller', 'inbox').map(({ text }) => text)).toEqual([message]);
  expect([named('Frage', 'ldubois', 'inbox').length, named('Frage', 'azeidler', 'sent').length]).toEqual([1, 1]);

  const draft = mailOf({ to: [], subject: '' });
  expect(await saveMailDraft(client, draft)).toEqual({ confirmation: 'Ihre Mail wurde gespeichert' });
  expect(drafts()).toContain(': Hi');
});

test('a mail to a role reaches everyone in it; its mailbox as text reaches nobody', async () => {
  const course = world.repository.membershipsOf(amira).find(({ title }) => title === 'FISI 25-A');
  await getCourseMembers(client, course?.refId ?? '');
  const [members] = (await getCourseMailRoles(client, course?.refId ?? '')).roles;
  await sendMail(client, mailOf({ to: [members] }));
  expect([named('Frage', 'tbergmann', 'inbox').length, named('Frage', 'azeidler', 'inbox').length]).toEqual([1, 1]);
  await expect(sendMail(client, mailOf({ to: [members?.address] }))).rejects.toThrow('is not an zUdirav login.');
  await expect(sendMail(client, mailOf({ to: [{ ...members }] }))).rejects.toThrow('to must be a list of recipients.');
  mailboxes.writing.nextAnswers.push('unresolved-role');
  await expect(sendMail(client, mailOf({ to: [members] }))).rejects.toMatchObject({
    code: 'refused',
    reason: 'role-recipient-unresolved',
  });
});

test('what the platform refuses is told in its words, and nothing counts as sent that was not', async () => {
  const { nextAnswers } = mailboxes.writing;
  await expect(saveMailDraft(client, mailOf({ to: ['gibtesnicht'] }))).rejects.toMatchObject({
    code: 'refused',
    ecampusMessage: expect.stringContaining('gibtesnicht (es konnte kein') as string,
  });
  nextAnswers.push('form');
  await expect(sendMail(client, mailOf())).rejects.toThrow('without an error, so the message was not sent.');
  mailboxes.writing.subjectLimit = 4;
  await expect(sendMail(client, mailOf())).rejects.toThrow('The subject can be at most 4 characters long.');
  expect(named('Frage', 'smueller', 'inbox')).toEqual([]);
});

test('a mail that has left is never called unsent', async () => {
  const { nextAnswers } = mailboxes.writing;
  const unconfirmed = { reason: 'unconfirmed' };
  nextAnswers.push('no-word');
  expect(await sendMail(client, mailOf())).toEqual({});
  nextAnswers.push('elsewhere');
  await expect(sendMail(client, mailOf())).rejects.toMatchObject(unconfirmed);
  servers.faults.add('cmd=post', { kind: 'break-off' });
  await expect(sendMail(client, mailOf())).rejects.toMatchObject({ code: 'offline', ...unconfirmed });

  // The sign-in ends once the mail is taken: the page after it is the sign-in page.
  const held = servers.faults.hold('type=message_sent');
  const late = sendMail(client, mailOf());
  await held.arrived;
  world.signIns.endAll();
  held.release();
  await expect(late).rejects.toMatchObject({ code: 'session-expired', ...unconfirmed });
  expect(named('Frage', 'smueller', 'inbox')).toHaveLength(3);
});

test('the sign-in page as the answer to a mail means that nothing was sent', async () => {
  const held = servers.faults.hold('cmd=post');
  const sending = sendMail(client, mailOf());
  await held.arrived;
  world.signIns.endAll();
  held.release();
  await expect(sending).rejects.toMatchObject({ code: 'session-expired' });
  await expect(sending).rejects.not.toHaveProperty('reason');
  expect(named('Frage', 'smueller', 'inbox')).toEqual([]);
});

test.each(['table', 'data'] as const)('a draft open in a window of the platform keeps its place: %s', async (form) => {
  mailboxes.form = form;
  await getInbox(client);
  const folder = mailboxes.folderOf(amira, 'drafts');
  const file = { name: 'Netz.txt', data: Buffer.from('x') };
  const old = mailboxes.put(folder, { from: amira, subject: 'Alt', text: 'A', at: new Date(), attachments: [file] });
  const address = `https://zudirav.test/${world.controls.address(['ilMailGUI', 'ilMailFormGUI'], { type: 'draft', mail_id: old.id, mobj_id: folder.id })}`;
  const openInWindow = async (): Promise<void> => {
    await client.fetchIliasPage(address);
    noteOpenedPage(client, address);
  };
  await openInWindow();
  servers.faults.status('type=draft', 503);
  await expect(saveMailDraft(client, mailOf({ subject: 'Neu' }))).rejects.toMatchObject({
    code: 'ecampus-unavailable',
  });
  expect(drafts()).not.toContain('Neu: Hi');
  await saveMailDraft(client, mailOf({ subject: 'Neu' }));
  expect(drafts()).toEqual(expect.arrayContaining(['Alt: A', 'Neu: Hi']));
  expect(mailboxes.mails.find(({ id }) => id === old.id)?.attachments).toEqual([file]);

  await openInWindow();
  mailboxes.mails = mailboxes.mails.filter(({ id }) => id !== old.id);
  await expect(saveMailDraft(client, mailOf({ to: ['gibtesnicht'] }))).rejects.toMatchObject({ code: 'refused' });
  await saveMailDraft(client, mailOf({ subject: 'Danach' }));
  await saveMailDraft(client, mailOf({ subject: 'Zuletzt' }));
  expect(drafts().filter((one) => /Danach|Zuletzt/.test(one))).toHaveLength(2);
});

test('an error page behind a mail leaves open whether it was taken, unless the platform confirms that there', async () => {
  const unconfirmed = { code: 'ecampus-unavailable', reason: 'unconfirmed' };
  servers.faults.errorPage('cmd=post');
  await expect(sendMail(client, mailOf())).rejects.toMatchObject(unconfirmed);
  expect(named('Frage', 'smueller', 'inbox')).toEqual([]);
  servers.faults.errorPage('type=message_sent');
  await expect(sendMail(client, mailOf())).rejects.toMatchObject(unconfirmed);
  expect(named('Frage', 'smueller', 'inbox')).toHaveLength(1);
  servers.faults.errorPage('cmdClass=ilmailfoldergui');
  expect(await sendMail(client, mailOf())).toEqual({ confirmation: 'Die Mail wurde versandt' });

  servers.faults.errorPage('cmd=post');
  await expect(saveMailDraft(client, mailOf())).rejects.toMatchObject(unconfirmed);
  servers.faults.errorPage('cmd=post', { acted: true });
  expect(await saveMailDraft(client, mailOf())).toEqual({ confirmation: 'Ihre Mail wurde gespeichert' });
  expect(drafts().filter((one) => one === 'Frage: Hi')).toHaveLength(1);
});

test.each(['drafts', 'trash'] as const)(
  'trouble on the platform is no proof that a draft from the %s, open in a window, is gone',
  async (kind) => {
    const folder = mailboxes.folderOf(amira, kind);
    const { id } = mailboxes.put(folder, { from: amira, subject: 'Alt', text: 'A', at: new Date() });
    const parameters = { type: 'draft', mail_id: id, mobj_id: folder.id };
    const address = `${client.baseUrl}/${world.controls.address(['ilMailGUI', 'ilMailFormGUI'], parameters)}`;
    await client.fetchIliasPage(address);
    noteOpenedPage(client, address);
    // Another page may have told of the error already.
    servers.faults.errorPage('cmd=post');
    servers.faults.add('/error.php', { kind: 'answer', answer: () => pageResponse(html`<html></html>`) });
    await expect(saveMailDraft(client, mailOf({ subject: 'Neu' }))).rejects.toThrow('Nothing was saved.');
    servers.faults.add('cmd=post', { kind: 'answer', answer: () => pageResponse(html`<html></html>`) });
    await expect(saveMailDraft(client, mailOf({ subject: 'Neu' }))).rejects.toThrow('Nothing was saved.');
    servers.faults.errorPage('type=draft');
    await saveMailDraft(client, mailOf({ subject: 'Neu' }));
    expect(drafts().filter((one) => /Alt|Neu/.test(one))).toEqual(['Neu: Hi', 'Alt: A']);
  },
);

test("a draft's files, saved from a window of the platform, keep no other draft from being saved", async () => {
  const folder = mailboxes.folderOf(amira, 'drafts');
  const attachments = [{ name: 'Netz.txt', data: Buffer.from('x') }];
  const { id } = mailboxes.put(folder, { from: amira, subject: 'Alt', text: 'A', at: new Date(), attachments });
  const file = { cmd: 'deliverAttachments', type: 'draft', mail_id: id, mobj_id: folder.id };
  noteOpenedPage(client, `${client.baseUrl}/${world.controls.address(['ilMailGUI', 'ilMailFolderGUI'], file)}`);
  await saveMailDraft(client, mailOf());
  expect(drafts()).toEqual(expect.arrayContaining(['Alt: A', 'Frage: Hi']));
});

test("a draft's recipients are read as they were typed", async () => {
  const folder = mailboxes.folderOf(amira, 'drafts');
  const typed = { to: 'Lena <lmueller@zudirav.test>, joezdemir', cc: '', bcc: 'mcelik' };
  const { id } = mailboxes.put(folder, { from: amira, subject: '', text: 'x', at: new Date(), typed });
  await getInbox(client);
  await getInbox(client, folder.id);
  expect(await getMailDetail(client, id)).toMatchObject({ to: typed.to, bcc: 'mcelik' });
});

const many = Array.from({ length: 101 }, (_, at) => `a${at}`);
test.each([
  [null, 'Invalid message.'],
  [mailOf({ to: undefined }), 'to must be a list of recipients.'],
  [mailOf({ cc: ['a b'] }), '"a b" is not an zUdirav login.'],
  [mailOf({ to: [' '] }), 'A message needs at least one recipient.'],
  [mailOf({ to: many }), 'A message can have at most 100 recipients.'],
  [mailOf({ subject: 'a\nb' }), 'The subject cannot contain a line break.'],
  [mailOf({ subject: 'a'.repeat(201) }), 'The subject can be at most 200 characters long.'],
  [mailOf({ subject: ' ' }), 'A message needs a subject.'],
  [mailOf({ message: 'a'.repeat(100_001) }), 'The message is too long (at most 100000 characters).'],
])('a mail that cannot be sent says why (%#)', (mail, why) => {
  expect(() => mailPayload(mail, 'send')).toThrow(why);
});
