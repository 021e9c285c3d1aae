import { afterEach, beforeEach, expect, test } from 'vitest';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import type { Mail, MailFolderKind } from '../../../dev/servers/life/mailboxes';
import { makeWorld } from '../../../dev/servers/world';
import { errorCode, errorSpecifics } from '../../errors';
import type { IliasClient } from '../client';
import { getMailAttachments } from './attachments';
import { deleteMailPermanently, markMailsRead, markMailsUnread, moveMail } from './changes';
import { getInbox } from './listFolder';
import { lastInboxListing } from './mailbox';
import { getMailDetail } from './readMail';

const servers = await serversForTests();
const { world, faults, arrivals } = servers;
const { mailboxes, people } = world;
const amira = people.named('azeidler');
const folder = (kind: MailFolderKind): string => mailboxes.folderOf(amira, kind).id;

let client: IliasClient;
beforeEach(async () => {
  // Each test finds the mailbox as it was at first.
  const fresh = makeWorld().mailboxes;
  mailboxes.mails = fresh.mails.map((mail) => ({ ...mail, from: people.named(mail.from.login) }));
  mailboxes.form = 'table';
  mailboxes.keepsMarks = true;
  client = await signedInClient(servers);
});
afterEach(() => client.stopKeepAlive());

const mailNamed = (subject: string): Mail => {
  const found = mailboxes.mails.find((mail) => mail.subject.startsWith(subject));
  if (!found) throw new Error(`No mail is called ${subject}.`);
  return found;
};
const asked = async (work: () => Promise<unknown>): Promise<readonly string[]> => {
  const before = arrivals.length;
  await work();
  return arrivals.slice(before).map(({ method, url }) => `${method} ${new URL(url).searchParams.get('cmd') ?? ''}`);
};

test.each(['table', 'data'] as const)('the mailbox as a %s: listed, read, marked, moved', async (form) => {
  mailboxes.form = form;
  const inbox = await getInbox(client);
  expect(inbox).toMatchObject({ title: 'Posteingang', total: 8, unread: 3 });
  expect(inbox.folders.map(({ title, type }) => `${title} ${type}`)).toEqual([
    'Posteingang inbox',
    'Papierkorb trash',
    'Entwürfe drafts',
    'Gesendet sent',
    'Eigene Ordner local',
    'Bewerbung user',
  ]);
  const named = inbox.messages.map(({ sender, senderLogin }) => [sender, senderLogin]);
  expect(named).toContainEqual(['Sophie Müller', 'smueller']);
  expect(named).toContainEqual(['ahartwig', 'ahartwig']);
  expect(named).toContainEqual(['', undefined]);

  const { id } = mailNamed('Lerngruppe');
  expect(await getMailDetail(client, id)).toMatchObject({
    senderLogin: 'smueller',
    to: expect.stringContaining('azeidler') as string,
  });
  const isRead = (rows: typeof inbox.messages) => rows.find((mail) => mail.id === id)?.isRead;
  expect(isRead(await markMailsRead(client, [id]))).toBe(true);
  expect(isRead(await markMailsUnread(client, [id]))).toBe(false);
  expect(lastInboxListing(client)?.unread).toBe(3);

  const left = await moveMail(client, id, folder('trash'));
  expect([left.folderId, left.total]).toEqual([folder('inbox'), 7]);
  expect((await moveMail(client, id, folder('inbox'))).folderId).toBe(folder('trash'));
  const own = inbox.folders.at(-1)?.id ?? '';
  await moveMail(client, id, own);
  expect(mailNamed('Lerngruppe').folder).toBe(own);
  for (const target of [folder('drafts'), folder('local'), own, '999']) {
    await expect(moveMail(client, id, target)).rejects.toThrow('This mailbox does not offer the requested move.');
  }
  expect((await getInbox(client, folder('sent'))).messages[0]).toMatchObject({
    sender: 'Dirk Neumann',
    senderLogin: 'dneumann',
  });
});

test('a mail without a text is read from its own page, one that is gone says so', async () => {
  const [first] = (await getInbox(client)).messages;
  const silent = mailboxes.deliver(amira, {
    from: people.named('smueller'),
    subject: 'Ohne',
    text: '',
    at: new Date(),
  });
  expect(await getMailDetail(client, silent.id)).toMatchObject({
    subject: 'Ohne',
    body: '',
    to: 'Amira Zeidler [azeidler]',
  });
  mailboxes.mails = [];
  await expect(getMailDetail(client, first?.id ?? '')).rejects.toThrow('It may have been moved or deleted meanwhile.');
});

test('a mail has its files, whether the folder shows that or not, and nothing is asked in vain', async () => {
  await getInbox(client);
  const { id } = mailNamed('Unterlagen');
  const { id: without } = mailNamed('Lerngruppe');
  await expect(getMailAttachments(client, without)).rejects.toThrow('This message has no advertised attachments.');
  let detail: Awaited<ReturnType<typeof getMailDetail>> | undefined;
  expect(await asked(async () => (detail = await getMailDetail(client, id)))).toEqual(['GET showMail']);
  expect(detail).toMatchObject({ hasAttachments: true, cc: 'Kursbetreuung [kursbetreuung]' });
  expect(detail?.body).toContain('zu Tag 8.\n\nBitte bringt');
  expect((await getMailAttachments(client, id)).name).toBe('Uebungsblatt VLAN.pdf');
  // The window still shows the mail when somebody has signed in again.
  const renewed = await signedInClient(servers);
  await getInbox(renewed);
  expect((await getMailAttachments(renewed, id)).name).toBe('Uebungsblatt VLAN.pdf');
  renewed.stopKeepAlive();

  const view = mailboxes.viewOf(mailboxes.folderOf(amira, 'inbox'));
  view.attachments = true;
  await getInbox(client);
  expect(await asked(() => getMailDetail(client, id))).toEqual(['GET printMail']);
  const page = mailboxes.deliver(amira, {
    from: people.named('smueller'),
    subject: 'Seite',
    text: 'x',
    at: new Date(),
    attachments: [{ name: 'Netz.html', data: Buffer.from('<p>') }],
  });
  await getInbox(client);
  expect((await getMailAttachments(client, page.id)).name).toBe('Netz.html');
  view.attachments = false;
});

test.each([
  ['inbox', 'showMail', false],
  ['drafts', 'showMail', false],
  ['drafts', 'printMail', false],
  ['drafts', 'printMail', true],
] as const)(
  'one error page hides neither files nor recipients: %s, %s, files in the list: %s',
  async (kind, page, isListed) => {
    const view = mailboxes.viewOf(mailboxes.folderOf(amira, kind));
    view.attachments = isListed;
    const attachments = [{ name: 'Netz.txt', data: Buffer.from('x') }];
    const typed = { to: 'Lena <lmueller@zudirav.test>', cc: '', bcc: '' };
    const mail = { from: amira, subject: 'Netzplan', text: 'Anbei.', at: new Date(), attachments, typed };
    const { id } = mailboxes.put(mailboxes.folderOf(amira, kind), mail);
    await getInbox(client);
    const { messages } = await getInbox(client, folder(kind));
    faults.errorPage(`cmd=${page}`);
    const detail = await getMailDetail(client, id);
    expect(messages.find((one) => one.id === id)?.hasAttachments ?? detail.hasAttachments).toBe(true);
    expect(detail).toMatchObject({ body: 'Anbei.', ...(kind === 'drafts' && { to: typed.to }) });
    view.attachments = false;
  },
);

test.each([
  ['a web page', () => new Response('<p>Fehler</p>', { headers: { 'Content-Type': 'text/html' } }), 'unknown'],
  ['a file over the limit', () => new Response(new Uint8Array(26_214_401)), 'mail-attachments-too-large'],
  [
    'the sign-in page',
    () => new Response('<input name="cmd[doStandardAuthentication]">', { headers: { 'Content-Type': 'text/html' } }),
    'session-expired',
  ],
])('%s is never taken for an attachment', async (_what, answer, why) => {
  await getInbox(client);
  const { id } = mailNamed('Unterlagen');
  await getMailDetail(client, id);
  faults.add('deliverAttachments', { kind: 'answer', answer });
  const failure: unknown = await getMailAttachments(client, id).catch((thrown: unknown) => thrown);
  expect(failure).toBeInstanceOf(Error);
  expect(errorSpecifics(failure).reason ?? errorCode(failure)).toBe(why);
});

test('only the Trash deletes for good, and only what was asked for', async () => {
  await getInbox(client);
  const { id } = mailNamed('Wartung');
  await expect(deleteMailPermanently(client, id)).rejects.toThrow('only available in the advertised Trash folder');
  await moveMail(client, id, folder('trash'));
  const left = await deleteMailPermanently(client, id);
  expect([left.folderId, left.total, mailboxes.mails.some((mail) => mail.id === id)]).toEqual([
    folder('trash'),
    0,
    false,
  ]);
});

test('a marking that the platform does not keep fails, and does not stop the next', async () => {
  await getInbox(client);
  const ids = [mailNamed('Lerngruppe').id, mailNamed('Raumwechsel').id];
  mailboxes.keepsMarks = false;
  const failed = markMailsRead(client, ids);
  const next = markMailsRead(client, ids.slice(1)).catch((failure: unknown) => String(failure));
  await expect(failed).rejects.toThrow('zUdirav still lists 2 messages as unread.');
  expect(await next).toContain('still lists the message as unread');
  mailboxes.keepsMarks = true;
  await markMailsRead(client, ids);
  expect(lastInboxListing(client)?.unread).toBe(1);
});

test('an older mail that a long folder does not list has arrived all the same, and finds its way back', async () => {
  const trash = mailboxes.folderOf(amira, 'trash');
  for (let at = 0; at < 801; at++) {
    mailboxes.put(trash, { from: amira, subject: `Alt ${at}`, text: 'x', at: new Date() });
  }
  await getInbox(client);
  const { id } = mailNamed('Wartung');
  await moveMail(client, id, trash.id);
  expect(mailNamed('Wartung').folder).toBe(trash.id);
  await moveMail(client, id, folder('inbox'));
  expect(mailNamed('Wartung').folder).toBe(folder('inbox'));
});

test.each([{ onlyUnread: true }, { text: 'Wartung' }, { start: '01.01.2001', end: '31.01.2001' }])(
  'the filter %j of a platform window is lifted, and mails come by date however they were sorted',
  async (filter) => {
    const inbox = mailboxes.folderOf(amira, 'inbox');
    const view = mailboxes.viewOf(inbox);
    const ids = (await getInbox(client)).messages.map(({ id }) => id);
    Object.assign(mailboxes.filterOf(client.getSession()?.phpSessionId ?? ''), filter);
    Object.assign(view, { sortedBy: 'from', ascending: true });
    const { messages } = await getInbox(client);
    expect(messages.map(({ id }) => id)).toEqual(ids);
    expect(messages.map(({ sender }) => sender)).toContain('Sophie Müller');
    // What fits on one page stays sorted for the browser too.
    expect(view).toMatchObject({ picture: true, sortedBy: 'from' });
    Object.assign(view, { sortedBy: 'send_time', ascending: false });
  },
);

test.each([false, true])(
  'mails that a filter hides are not gone while zUdirav is in trouble, its error page coming behind the deed: %s',
  async (acted) => {
    const whole = await getInbox(client);
    const narrow = (): unknown =>
      Object.assign(mailboxes.filterOf(client.getSession()?.phpSessionId ?? ''), { text: 'Wartung' });

    narrow();
    faults.errorPage('cmd=post', { acted });
    expect(await getInbox(client)).toEqual(whole);

    narrow();
    faults.errorPage('cmd=post', { times: 2 });
    await expect(getInbox(client)).rejects.toThrow('zUdirav did not open the mailbox.');
    // The rest of the app goes by this one.
    expect(lastInboxListing(client)).toEqual(whole);
    expect(await getInbox(client)).toEqual(whole);
  },
);

test('a new mail is listed in a long folder that was sorted by sender', async () => {
  const inbox = mailboxes.folderOf(amira, 'inbox');
  const deliver = (subject: string, login: string, at: number): Mail =>
    mailboxes.deliver(amira, { from: people.named(login), subject, text: 'x', at: new Date(at) });
  for (let at = 0; at < 800; at++) deliver(`Alt ${at}`, 'ahartwig', at * 60_000);
  const { id } = deliver('Neu', 'smueller', Date.now());
  await getInbox(client);
  Object.assign(mailboxes.viewOf(inbox), { sortedBy: 'from', ascending: true });
  expect((await getInbox(client)).messages[0]?.id).toBe(id);
  // The platform keeps the order: nothing is asked twice from now on.
  expect(await asked(() => getInbox(client))).toEqual(['GET showFolder']);
});

test('a mail that has left its folder was moved, also when the other one cannot be read', async () => {
  await getInbox(client);
  const { id } = mailNamed('Wartung');
  servers.faults.status(`mobj_id=${folder('trash')}`, 503);
  expect((await moveMail(client, id, folder('trash'))).total).toBe(7);
  expect((await moveMail(client, id, folder('inbox'))).folderId).toBe(folder('trash'));
  expect(mailNamed('Wartung').folder).toBe(folder('inbox'));
});

test('a draft tells of its files, also without a subject and where its folder does not show them', async () => {
  const drafts = mailboxes.folderOf(amira, 'drafts');
  const attachments = [{ name: 'Netz.txt', data: Buffer.from('x') }];
  const typed = { to: 'Lena <lmueller@zudirav.test>', cc: '', bcc: '' };
  const { id } = mailboxes.put(drafts, { from: amira, subject: '', text: 'x', at: new Date(), typed, attachments });
  await getInbox(client);
  await getInbox(client, drafts.id);
  expect(await getMailDetail(client, id)).toMatchObject({ to: typed.to, hasAttachments: true });
  expect((await getMailAttachments(client, id)).name).toBe('Netz.txt');
});

test.each([
  [['smueller', 'ahartwig'], 'smueller, ahartwig'],
  [[], ''],
])('a draft without a text has the recipients %j by their logins', async (logins, to) => {
  const drafts = mailboxes.folderOf(amira, 'drafts');
  const recipients = logins.map((login) => people.named(login));
  const { id } = mailboxes.put(drafts, { from: amira, to: recipients, subject: 'Plan', text: '', at: new Date() });
  await getInbox(client);
  await getInbox(client, drafts.id);
  expect(await getMailDetail(client, id)).toMatchObject({ subject: 'Plan', to });
});

test('a change uses the tokens of its own folder, whatever was listed meanwhile', async () => {
  await getInbox(client);
  await getInbox(client, folder('sent'));
  const { id } = mailNamed('Lerngruppe');
  expect((await markMailsRead(client, [id])).some((mail) => mail.id === id)).toBe(true);
});
