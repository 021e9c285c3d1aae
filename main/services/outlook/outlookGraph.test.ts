/*
 * Checks how OutlookGraph behaves when answers get lost, drafts change elsewhere or Graph refuses,
 * by running it against test servers whose mailboxes can be edited directly and whose answers can
 * be broken off, replaced or held. A test connects, acts through the graph, and then compares what
 * the graph says with what lies in the mailbox. The servers live as long as the run of these
 * tests; before each test the inbox, faults, claims, clock and end signal are reset, but drafts
 * and sent mails stay, so the tests find their own by subject. Connecting comes before adding a
 * fault, because it makes requests itself and also fills the folder ids.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { serversForTests } from '../../../dev/servers/forTests';
import type { OutlookFolder } from '../../../bridge/outlook';
import { isUnconfirmed } from '../../errors';
import { safeMailHtml, textHtml } from '../../html/mailHtml';
import type { Token } from './graphClient';
import type { SendClaims } from './mailbox';
import { OutlookGraph } from './outlookGraph';

const servers = await serversForTests();
const { accounts, mailboxes } = servers.world.outlook;
const address = 'amira.zeidler@schule.test';
const amira = accounts.at(address);

/** The claims of one computer, which outlive a connection. */
let claimed: Set<string>;
/**
 * Its signal plays the part of the one that OutlookAuth aborts when a connection ends.
 */
let ended: AbortController;
/** The clock of the pauses that Graph asks for. */
let now: number;
/**
 * Filled by connect, so it can be read only after a test has connected.
 */
let folders: Record<OutlookFolder['kind'], string>;

/**
 * A second claim of the same id rejects until it is released, which is what keeps a message from
 * being sent twice.
 */
const claims: SendClaims = {
  claim: (id) => {
    if (claimed.has(id)) return Promise.reject(new Error('It was claimed before.'));
    claimed.add(id);
    return Promise.resolve();
  },
  // The void drops the boolean of delete, since a release answers nothing.
  release: (id) => Promise.resolve(void claimed.delete(id)),
};

/**
 * Makes a graph that is ready for use. The default token is a fresh one at each call; a test about
 * refused tokens passes its own. Calling it twice in one test acts as a restart: the new graph
 * shares only the claims, the clock and the signal.
 */
const connect = async (token: Token = () => Promise.resolve(accounts.giveTokens(amira).access)) => {
  const graph = new OutlookGraph({
    origin: 'https://graph.test',
    token,
    signal: ended.signal,
    send: fetch,
    claims,
    bodies: {
      prepare: () => undefined,
      // Null says that the HTML could not be made safe to draw; plain text needs no such way out.
      clean: ({ isHtml, content }) => Promise.resolve(isHtml ? (safeMailHtml(content) ?? null) : textHtml(content)),
    },
    // Read at each call, so that a test can move the clock after the graph was made.
    now: () => now,
    looksAfterMs: [0, 300],
  });
  expect(await graph.identity()).toMatchObject({ address, name: 'Amira Zeidler' });
  // Of several entries with the same key the last one wins in fromEntries. Reversed, that is the
  // folder listed first, so a later folder of the same kind cannot take the place of the inbox.
  folders = Object.fromEntries(
    (await graph.listFolders()).toReversed().map(({ kind, id }) => [kind, id]),
  ) as typeof folders;
  return graph;
};

/**
 * Taken while the module loads, before a test puts in mails of its own; whatever is not in it
 * counts as left over.
 */
const received = mailboxes.in(amira, 'inbox');

beforeEach(() => {
  // Left-over mails would shift the counts of the paging test and the places of the newest mails,
  // which many tests rely on.
  for (const mail of mailboxes.in(amira, 'inbox')) if (!received.includes(mail)) mailboxes.remove(mail);
  // A fault that was not used up would otherwise hit a request of the next test.
  servers.faults.clear();
  claimed = new Set();
  // An aborted signal stays aborted, so the test that ends its connection needs a new one after
  // it.
  ended = new AbortController();
  now = 0;
  mailboxes.transports = true;
});

/**
 * Key names the composer and revision counts its saves. Tests spread this and change only what
 * matters to them; without another key they all write as the same composer.
 */
const draft = {
  key: 'one',
  revision: 1,
  to: ['sophie.mueller@schule.test'],
  cc: [],
  bcc: [],
  subject: 'Mensa',
  html: '<p>Ja!</p>',
};
/**
 * Looks into the mailbox itself and not through the graph, so it shows what the server really
 * holds.
 */
const withSubject = (kind: OutlookFolder['kind'], subject: string) =>
  mailboxes.in(amira, kind).filter((mail) => mail.subject === subject);

/** The answer is lost: the server has not acted, or it has. */
const lost = { before: { kind: 'break-off' }, after: { kind: 'break-off', after: 0 } } as const;

// The inbox holds 63 mails: 50 on the first page and 13 on the rest. Marking one as read in
// between must not make the next page skip or repeat a mail.
test('a folder is read page by page, also after a mail was marked', async () => {
  const graph = await connect();
  const first = await graph.list(folders.inbox);
  expect([first.messages.length, first.more]).toEqual([50, true]);
  const [newest] = first.messages;
  const mail = await graph.detail(newest?.id ?? '');
  // The logo of a signature is no file.
  expect(mail.attachments?.map(({ name }) => name)).toEqual(['Gesprächsbogen.pdf']);
  await graph.action(mail.id, { kind: 'read', read: true });
  // With true the list goes on after the page before; without it, it starts again at the newest
  // mail.
  const rest = await graph.list(folders.inbox, true);
  expect([rest.messages.length, rest.more]).toEqual([13, false]);
  // The counts alone would also fit a mail that came twice while another was missing; 63 different
  // ids rule that out.
  expect(new Set([...first.messages, ...rest.messages].map(({ id }) => id)).size).toBe(63);

  const file = await graph.attachment(mail.id, mail.attachments?.[0]?.id ?? '');
  expect([file.name, Buffer.from(file.data).subarray(0, 5).toString()]).toEqual(['Gesprächsbogen.pdf', '%PDF-']);
});

test('no sign in a name turns its direction, so that a program would pass for a PDF', async () => {
  const turned = '\u202e';
  const from = { name: `Personal${turned}`, address: `${turned}tset.eluhcs@lanosrep` };
  const file = mailboxes.file({ name: `Rechnung${turned}fdp.exe`, data: Buffer.from('x'), type: 'x/y', inline: false });
  mailboxes.put(amira, 'inbox', { from, to: [from], subject: `Rechnung${turned}`, html: '', files: [file] });
  const graph = await connect();
  const [newest] = (await graph.list(folders.inbox)).messages;
  const mail = await graph.detail(newest?.id ?? '');
  expect(mail.attachments?.map(({ name }) => name)).toEqual(['Rechnungfdp.exe']);
  // JSON.stringify leaves this sign unescaped, so one search covers each field of the list entry
  // and of the opened mail.
  expect(JSON.stringify([newest, mail])).not.toContain(turned);
});

test('a mail that is too much to draw comes as its text', async () => {
  // Small in words but with 10,000 line breaks to lay out; the expected result keeps the paragraph
  // and none of the breaks.
  const html = `<p>Gewonnen!</p>${'<br>'.repeat(10_000)}`;
  mailboxes.put(amira, 'inbox', { subject: 'Gewinn', html });
  const graph = await connect();
  const { messages } = await graph.list(folders.inbox);
  expect((await graph.detail(messages[0]?.id ?? '')).html).toBe('<p>Gewonnen!</p>');
});

test.each(['before', 'after'] as const)(
  'a first save whose answer is lost %s the server acted makes one draft',
  async (moment) => {
    const subject = `Erster Versuch ${moment}`;
    const graph = await connect();
    // The pattern ends after messages, so it meets the creation of a draft and not requests for a
    // single one, which go on with an id.
    servers.faults.add(/\/me\/messages$/, lost[moment]);
    await expect(graph.save({ ...draft, subject })).rejects.toMatchObject({ code: 'offline', reason: 'unconfirmed' });
    // Nobody knows the id after the lost answer, so only the key ties this save to the first. In
    // the case before, there is no draft yet and one must be made; in the case after, one exists
    // and must be found and changed instead of doubled.
    const { id } = await graph.save({ ...draft, subject, revision: 2, html: '<p>Ja, gern!</p>' });
    expect(withSubject('drafts', subject).map(({ html }) => html)).toEqual(['<p>Ja, gern!</p>']);

    // What comes late or twice changes nothing.
    expect(await graph.save({ ...draft, subject, html: '<p>Ja</p>' })).toEqual({ id, revision: 2 });
    // Now the change of an existing draft gets lost. The next revision must go through whether the
    // server still has the old text or already the one of revision 3, which is no change from
    // elsewhere.
    servers.faults.add(/\/me\/messages\/[^/?]+$/, lost[moment]);
    await expect(graph.save({ ...draft, subject, revision: 3, html: '<p>Nein.</p>' })).rejects.toThrow();
    await graph.save({ ...draft, subject, revision: 4, html: '<p>Doch.</p>' });
    expect(withSubject('drafts', subject).map(({ html }) => html)).toEqual(['<p>Doch.</p>']);
  },
);

test('a draft that somebody went on with elsewhere is neither overwritten, sent nor discarded', async () => {
  const subject = 'Unterwegs';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  const [there] = withSubject('drafts', subject);
  if (!there) throw new Error('The draft is missing.');
  // The same words in other tags are no other text.
  mailboxes.change(there, { html: '<div>Ja!\r\n</div>' });
  // Succeeds because the text is compared by its words: the div with a line break in it still says
  // the same as what was saved.
  await graph.save({ ...draft, subject, revision: 2, html: '<p>Ja!!</p>' });
  mailboxes.change(there, { html: '<p>Ja, vom Handy.</p>' });
  // What stands here is not what would go out.
  await expect(graph.send(id)).rejects.toMatchObject({ failure: 'changedElsewhere' });
  const late = { ...draft, subject, revision: 3 };
  await expect(graph.save(late)).rejects.toMatchObject({ failure: 'changedElsewhere' });
  // Somebody looks at what stands there, and comes back to what stands here.
  await graph.detail(id);
  // Reading the draft must not count as agreeing to its text; otherwise this save would overwrite
  // what was written on the other device.
  await expect(graph.save(late)).rejects.toMatchObject({ failure: 'changedElsewhere' });
  // Discarding gives up only what the composer wrote here. The draft holds words from elsewhere by
  // now, so it stays.
  await graph.discard(late.key, id);
  // The mail object is the server's own, so reading it again shows the present text.
  expect(there.html).toBe('<p>Ja, vom Handy.</p>');
  expect(withSubject('drafts', subject)).toHaveLength(1);

  // Whoever opens it anew goes on with it as it is.
  await graph.list(folders.drafts);
  await graph.detail(id);
  // Another key with the same id is a new composer that began from the text on the server. It
  // starts at revision 1 again and may overwrite, which key one was refused above.
  await graph.save({ ...draft, id, subject, key: 'two', html: '<p>Ja, von beiden.</p>' });
  expect(there.html).toBe('<p>Ja, von beiden.</p>');
  await graph.action(id, { kind: 'delete' });
  expect(withSubject('drafts', subject)).toEqual([]);
});

const jonas = { name: 'Jonas', address: 'jonas.oezdemir@schule.test' };
/**
 * Whether a file is inline decides between two cases below: referred to by the text it is a change
 * of the text and blocks the save, while as a file of its own it is only reported when sending.
 */
const photo = { name: 'foto.jpg', type: 'image/jpeg', data: Buffer.from('Foto'), inline: true };
test.each([
  ['has another recipient', { to: [jonas] }, 'sent'],
  ['has another text', { html: '<p>Nein!</p>' }, 'changedElsewhere'],
  [
    'has a photo in its text',
    { html: '<p>Ja!</p><img src="cid:foto">', files: [mailboxes.file(photo)] },
    'changedElsewhere',
  ],
  ['has another file', { files: [mailboxes.file({ ...photo, inline: false })] }, ['foto.jpg']],
  ['is gone', undefined, 'sent'],
] as const)('a draft that %s by now goes out as its composer shows it, or not at all', async (what, changes, then) => {
  // The last column tells what must come of it: sent means that it goes out at once,
  // changedElsewhere that saving and sending are refused, and a list of names that sending first
  // answers with those files.
  const subject = `Woanders: ${what}`;
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  const [there] = withSubject('drafts', subject);
  if (!there) throw new Error('The draft is missing.');
  if (changes) mailboxes.change(there, changes);
  else mailboxes.remove(there);
  // Not awaited yet, because one of the cases expects it to reject.
  const saving = graph.save({ ...draft, id, subject, revision: 2 });
  if (then === 'changedElsewhere') {
    await expect(saving).rejects.toMatchObject({ failure: then });
    // A refused save must not leave the old draft open to sending, or words that the composer does
    // not show would go out.
    await expect(graph.send(id)).rejects.toMatchObject({ failure: then });
    return;
  }
  const saved = await saving;
  // Uses the id that the save answered, since a draft that is gone has to be made anew. Null means
  // sent; a list means that nothing went out and these files need a confirmation, which is given
  // by passing the list back.
  const others = await graph.send(saved.id);
  expect(others?.map(({ name }) => name) ?? 'sent').toEqual(then);
  // Somebody has seen them now.
  if (others) expect(await graph.send(saved.id, others)).toBeNull();
  await vi.waitFor(() => expect(withSubject('sentitems', subject)).toHaveLength(1));
  // The composer's recipient and text win: the address put in elsewhere must not receive the mail.
  expect(withSubject('sentitems', subject)[0]).toMatchObject({ html: draft.html, to: [{ address: draft.to[0] }] });
});

test('a message whose recipient changes in the last moment stays', async () => {
  const subject = 'Im letzten Moment';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  // No save follows this change, so only the look that sending takes at the draft can notice it.
  for (const mail of withSubject('drafts', subject)) mailboxes.change(mail, { cc: [jonas] });
  await expect(graph.send(id)).rejects.toMatchObject({ failure: 'changedElsewhere' });
  // A claim left behind would block the message for good although it never went out.
  expect(claimed).toEqual(new Set());
});

test('a draft that was put into the trash elsewhere is a draft again for whoever goes on writing it', async () => {
  const subject = 'Doch nicht';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  const [there] = withSubject('drafts', subject);
  if (!there) throw new Error('The draft is missing.');
  mailboxes.move(there, folders.deleteditems);
  await graph.save({ ...draft, id, subject, revision: 2, html: '<p>Ja, doch!</p>' });
  // The same mail has moved back; a copy in the drafts would leave a second one in the trash.
  expect(withSubject('drafts', subject)).toEqual([there]);
  expect(there.html).toBe('<p>Ja, doch!</p>');
  await graph.save({ ...draft, id, subject, revision: 3 });
  expect(there.html).toBe(draft.html);
});

test('a message that is still being written outlives its draft, which was deleted here for good', async () => {
  const subject = 'Aufgeräumt';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  // Deleting for good takes two steps, and the second uses the id that the move answered.
  const moved = await graph.action(id, { kind: 'move', folderId: folders.deleteditems });
  await graph.action(moved.id ?? '', { kind: 'delete' });
  // Nothing was written since, and yet it is no longer saved.
  const { id: next } = await graph.save({ ...draft, id, subject });
  // The save repeats revision 1 with the same text, so a check for changes alone would have
  // skipped it and left no draft at all.
  expect(withSubject('drafts', subject)).toHaveLength(1);

  // With its files gone it can be given up, and another one begun.
  await graph.addAttachment(next, { key: 'file', name: 'Plan.txt', bytes: Buffer.from('Plan') });
  await graph.action(next, { kind: 'delete' });
  // Text can be written anew from the composer, but a save carries no files. Making the draft
  // again would silently lose Plan.txt, so it is refused.
  await expect(graph.save({ ...draft, id: next, subject, revision: 3 })).rejects.toMatchObject({
    failure: 'filesGone',
  });
  // Deleting what is already gone is no error; the null id says that nothing is left to refer to.
  expect(await graph.action(next, { kind: 'delete' })).toEqual({ id: null });
});

test.each(['before', 'after'] as const)(
  'what is discarded after a first save whose answer was lost %s the server acted leaves no draft',
  async (moment) => {
    const subject = `Verworfen ${moment}`;
    const graph = await connect();
    const other = await graph.save({ ...draft, subject: 'Bleibt' });
    servers.faults.add(/\/me\/messages$/, lost[moment]);
    await expect(graph.save({ ...draft, key: 'two', subject })).rejects.toMatchObject({ reason: 'unconfirmed' });
    // There is no id to pass, as the save never answered one. The key must be enough to find the
    // draft if the server made it, and must not fail if it did not.
    await graph.discard('two');
    expect(withSubject('drafts', subject)).toEqual([]);
    // A key that was never saved matches nothing, and the draft of another composer must not be
    // taken for it.
    await graph.discard('three');
    expect(await graph.detail(other.id)).toMatchObject({ subject: 'Bleibt' });
  },
);

test.each(['before', 'after'] as const)(
  'a file whose answer is lost %s the server acted arrives once',
  async (moment) => {
    const graph = await connect();
    const { id } = await graph.save({ ...draft, subject: `Datei ${moment}` });
    const upload = { key: 'file', name: 'Plan.txt', bytes: Buffer.from('Plan') };
    servers.faults.add(/\/attachments$/, lost[moment]);
    await expect(graph.addAttachment(id, upload)).rejects.toMatchObject({ reason: 'unconfirmed' });
    // Somebody looks whether it is there.
    await graph.detail(id);
    // The upload's key makes repeating harmless: this one settles the lost upload, and the next
    // adds nothing. Only the different key below adds a second file, so two remain although four
    // more calls or fewer reached the server.
    await graph.addAttachment(id, upload);
    await graph.addAttachment(id, upload);
    // Another file may have the same name.
    await graph.addAttachment(id, { ...upload, key: 'other' });
    const { attachments = [] } = await graph.detail(id);
    expect(attachments.map(({ name }) => name)).toEqual(['Plan.txt', 'Plan.txt']);
    await graph.save({ ...draft, subject: 'Datei', revision: 2 });
    await graph.removeAttachment(id, attachments[0]?.id ?? '');
    expect((await graph.detail(id)).attachments).toHaveLength(1);
  },
);

/**
 * Makes a new response for each request, because the body of a response can be read only once.
 */
const refusal = (status: number) => () => Response.json({ error: { code: 'ErrorAccessDenied' } }, { status });
test.each([
  ['is lost after the server acted', lost.after, undefined, 1],
  ['is lost before the server acted', lost.before, 'locked', 0],
  ['is an error of the server', { kind: 'answer', answer: refusal(500) }, 'locked', 0],
  ['is a refusal', { kind: 'answer', answer: refusal(403) }, 'free', 1],
] as const)('a message goes out once when the answer to its sending %s', async (what, fault, then, sent) => {
  // In the table, undefined means that sending succeeds in spite of the lost answer, locked that
  // it stays unconfirmed and may not be repeated, and free that it surely did not go out and may
  // be sent again. The number counts the mails that end up among the sent ones.
  const subject = `Versand: ${what}`;
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  servers.faults.add(/\/send$/, fault);
  const sending = graph.send(id);
  // A refusal with 403 proves that nothing was sent; a 500 or a lost answer does not, so only
  // those count as unconfirmed.
  if (!then) await sending;
  else await expect(sending).rejects.toSatisfy((failure) => isUnconfirmed(failure) === (then === 'locked'));
  const again = graph.send(id);
  // For the refusal this second try is the one mail that goes out. In the other cases it must
  // fail: either the mail has left already, or nobody knows.
  if (then === 'free') await again;
  else await expect(again).rejects.toThrow();
  // Also after a restart, which knows the claims only.
  const later = await connect();
  await later.list(folders.drafts);
  await expect(later.send(id)).rejects.toThrow();
  await vi.waitFor(() => expect(withSubject('sentitems', subject)).toHaveLength(sent));
});

test('what had not left can be sent: the look at the draft failed, or the app was too busy', async () => {
  const subject = 'Zweiter Anlauf';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  // Breaks off the look at the draft that comes before sending. The message cannot have left yet,
  // so the failure must not lock it.
  servers.faults.add(/\/me\/messages\/[^/?]+$/, lost.before);
  await expect(graph.send(id)).rejects.toMatchObject({ code: 'offline' });
  await graph.send(id);
  await vi.waitFor(() => expect(withSubject('sentitems', subject)).toHaveLength(1));
});

test('what was sent is no draft any more, also while it still lies there', async () => {
  const subject = 'Schon fort';
  const graph = await connect();
  const { id } = await graph.save({ ...draft, subject });
  // The server takes the message but leaves it among the drafts, as if its delivery were still
  // under way.
  mailboxes.transports = false;
  await graph.send(id);
  expect(withSubject('drafts', subject)).toHaveLength(1);
  // The mailbox still has it, so it is the graph that must leave out what it has sent; otherwise
  // somebody could open it and send it again.
  expect((await graph.list(folders.drafts)).messages.map((one) => one.subject)).not.toContain(subject);
});

test('a moved mail is still known, and only the trash is emptied for good', async () => {
  const mail = mailboxes.put(amira, 'inbox', { subject: 'Umzug', html: '' });
  const graph = await connect();
  const id = (await graph.list(folders.inbox)).messages[0]?.id ?? '';
  await expect(graph.action(id, { kind: 'delete' })).rejects.toMatchObject({ failure: 'onlyFromTrash' });
  const moved = await graph.action(id, { kind: 'move', folderId: folders.deleteditems });
  await graph.action(moved.id ?? '', { kind: 'move', folderId: folders.inbox });
  expect(mailboxes.in(amira, 'inbox')).toContain(mail);
  // Uses the id from before both moves, which must still lead to the mail.
  const back = await graph.action(id, { kind: 'move', folderId: folders.deleteditems });
  await graph.action(back.id ?? '', { kind: 'delete' });
  expect(mailboxes.mails).not.toContain(mail);
});

test('an answer goes to those who were meant', async () => {
  const graph = await connect();
  const { messages } = await graph.list(folders.inbox);
  const call = messages.find(({ subject }) => subject.startsWith('Termin'))?.id ?? '';
  // The own address is given in capitals and still must not appear among the recipients.
  const all = await graph.reply(call, 'replyAll', address.toUpperCase());
  expect([all.to, all.cc]).toEqual([['katrin.brandt@schule.test'], ['dirk.neumann@schule.test']]);
  // The pictures of the text come along with it, and go again.
  await vi.waitFor(() => expect(withSubject('drafts', all.subject)[0]?.files).toEqual([]));
  const [note] = (await graph.list(folders.sentitems)).messages.filter(({ subject }) => subject === 'Krankmeldung');
  // An answer to a mail from the sent folder goes to the one it was written to, not back to its
  // sender.
  expect((await graph.reply(note?.id ?? '', 'reply', address)).to).toEqual(['katrin.brandt@schule.test']);
  const forward = await graph.reply(call, 'forward', address);
  expect([forward.to, forward.attachments?.map(({ name }) => name)]).toEqual([[], ['Gesprächsbogen.pdf']]);
  const files = () => withSubject('drafts', forward.subject)[0]?.files.map(({ name }) => name);
  // The unwanted pictures are removed after the forward was answered, hence the wait; the real
  // attachment has to survive that.
  await vi.waitFor(() => expect(files()).toEqual(['Gesprächsbogen.pdf']));
});

test('an answer begins on a line of its own, also above a text that is too much to draw', async () => {
  mailboxes.put(amira, 'inbox', { subject: 'Kurz', html: '<p>Hallo</p>' });
  // 9,000 paragraphs of 12 characters make 108,000 characters, against one short paragraph in the
  // other mail.
  mailboxes.put(amira, 'inbox', { subject: 'Lang', html: '<p>Hallo</p>'.repeat(9000) });
  const graph = await connect();
  const { messages } = await graph.list(folders.inbox);
  for (const subject of ['Kurz', 'Lang']) {
    const { html } = await graph.reply(messages.find((one) => one.subject === subject)?.id ?? '', 'reply', address);
    // One or more empty paragraphs must stand above the quoted header that begins with Von:, so
    // the cursor has a place outside the quotation. The back reference asks for the closing tag
    // that fits the opening one.
    expect(html).toMatch(/^\s*(?:<(div|p)><br><\/\1>)+<(?:div|p)>(?:<b>)?Von:/);
  }
});

const saying = (status: number, code = '', headers: Readonly<Record<string, string>> = {}) =>
  ({ kind: 'answer', answer: () => Response.json({ error: { code } }, { status, headers }) }) as const;
// These differences matter to OutlookAuth.use: it turns the reason outlook-consent into a state
// that asks for consent and the code offline into the offline state, while other failures leave
// the state as it was.
test.each([
  ['a mailbox that is not there', saying(404, 'MailboxNotEnabledForRESTAPI'), { failure: 'noMailbox' }],
  ['a right that is missing', saying(403), { failure: 'consent', reason: 'outlook-consent' }],
  ['an error of the server', saying(500), { failure: 'refused' }],
  ['a redirect', saying(302, '', { Location: 'https://tovilo.test/' }), { code: 'offline' }],
] as const)('%s is told apart', async (_, fault, expected) => {
  const graph = await connect();
  servers.faults.add('/mailFolders/inbox', fault);
  await expect(graph.listFolders()).rejects.toMatchObject(expected);
});

test('while Graph wants to hear nothing, nothing is asked; what it could not do at that moment is tried again', async () => {
  const graph = await connect();
  // The conflict is answered once, and the save below still succeeds, so the graph has to repeat
  // the request by itself.
  servers.faults.add(/\/me\/messages$/, saying(412, 'ErrorIrresolvableConflict'));
  const { id } = await graph.save({ ...draft, subject: 'Im selben Augenblick' });
  for (const [failure, headers] of [
    ['busy', { 'Retry-After': '1' }],
    ['busyForAMinute', {}],
  ] as const) {
    servers.faults.add('/mailFolders/inbox', saying(429, 'ApplicationThrottled', headers));
    // The second round reaches the server only because the pause of one second is over when the
    // clock stands at 1000. Without the header a longer pause applies, and the failure says so.
    await expect(graph.listFolders()).rejects.toMatchObject({ failure });
    const asked = servers.arrivals.length;
    await expect(graph.send(id)).rejects.toMatchObject({ failure });
    // The refused sending must not have made a single request, not even a look at the draft.
    expect(servers.arrivals).toHaveLength(asked);
    now += 1000;
  }
});

test('a token that is refused before its time is replaced once', async () => {
  // The graph passes a refused token back when it asks for another. The first token is refused
  // while connecting, and the fresh one that replaces it lets the connection succeed.
  const asked = vi.fn<Token>((refused) => Promise.resolve(refused ? accounts.giveTokens(amira).access : 'old'));
  const graph = await connect(asked);
  // From here the replacement is as useless as the first token. The graph has to give up after it
  // instead of asking on and on, and the reason makes OutlookAuth ask for a new sign-in.
  asked.mockImplementation(() => Promise.resolve('old'));
  await expect(graph.listFolders()).rejects.toMatchObject({ code: 'forbidden', reason: 'outlook-reconnect' });
});

test('with the end of the connection nothing is begun any more', async () => {
  const graph = await connect();
  const held = servers.faults.hold(/\/me\/messages$/);
  const saving = graph.save({ ...draft, subject: 'Zu spät' });
  const waiting = graph.save({ ...draft, key: 'two', subject: 'Viel zu spät' });
  // Makes sure that the first save is at the server when the connection ends; aborted earlier, it
  // would not be unconfirmed.
  await held.arrived;
  ended.abort();
  await expect(saving).rejects.toMatchObject({ reason: 'unconfirmed' });
  await expect(waiting).rejects.toThrow();
  held.release();
  // Looked up after the release, when a request that had slipped through could act. The first save
  // is not checked, since its request was already out and may have been carried out.
  expect(withSubject('drafts', 'Viel zu spät')).toEqual([]);
});
