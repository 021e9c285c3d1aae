/*
 * Runs ZuzChatClient against the test servers, whose world holds the people, conversations and
 * rules, and whose faults spoil single answers. The servers are shared by all tests here: what
 * beforeEach does not reset, such as deleted conversations, carries over to later tests. Several
 * tests count servers.arrivals to show which requests were shared, repeated or not sent at all.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ZuzChatQuestion } from '../../../bridge/chat';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { Chats, type WrittenAnswer } from '../../../dev/servers/life/chats';
import { ZuzChatClient, type ZuzChatUpdate } from './client';
import type { ChatFileBytes } from './question';

const servers = await serversForTests();
const { chats, people, signIns } = servers.world;
const amira = people.named('azeidler');
/**
 * A copy taken from fresh Chats, because the tests change chats.rules in place.
 */
const usualRules = { ...new Chats().rules };
const chatPage = /_chatgpt\/index\.php$/;

beforeEach(() => {
  // The rules are written back into the same object, and the arrays below are emptied rather than
  // replaced, so whoever holds on to them sees the reset.
  Object.assign(chats.rules, usualRules);
  servers.faults.clear();
  servers.arrivals.length = 0;
  chats.received.length = 0;
});

/**
 * Each call makes a new client that has not read the chat's page yet, which the counts of arrivals
 * rely on.
 */
const chatFor = async (times?: ConstructorParameters<typeof ZuzChatClient>[1]): Promise<ZuzChatClient> =>
  new ZuzChatClient(await signedInClient(servers), times);

const question = (more: Partial<ZuzChatQuestion> = {}): ZuzChatQuestion => ({
  chatId: null,
  text: 'Was ist ein VLAN?',
  model: 'sol-2',
  ...more,
});
/**
 * Buffer.from copies a Buffer, so the content passed in survives when the client clears the file's
 * bytes.
 */
const textFile = (name: string, content: string | Buffer): ChatFileBytes => ({
  name,
  mime: 'text/plain',
  bytes: Buffer.from(content),
});

/**
 * Checks and asks in one go, with a signal that nobody aborts.
 */
const ask = async (
  chat: ZuzChatClient,
  files: readonly ChatFileBytes[] = [],
  onUpdate: (update: ZuzChatUpdate) => void = () => undefined,
): Promise<void> => chat.ask(await chat.check(question(), files), { signal: new AbortController().signal, onUpdate });

test('a question arrives as it was typed, with its files byte for byte, and nothing of them stays here', async () => {
  const chat = await chatFor();
  // Each part could suffer on the way: an emoji of two code points, quotes around a name that
  // looks like a field, a backslash, a line separator and half a surrogate pair, which UTF-8
  // cannot carry unless it is escaped.
  const text = 'Grüße 👋🏽 "data_url": "" \\ \u2028 \ud83d';
  // The lengths 1, 2 and 3 cover every remainder by three, the group size of base64. Of the long
  // ones, 196,608 is 3 × 65,536 and divides evenly, while 196,609 leaves one byte over.
  const contents = [1, 2, 3, 196_608, 196_609].map((length) => Buffer.alloc(length, 'Zeile – für Zeile\n'));
  const files = contents.map((bytes, at) => textFile(`Übung „${at}“ 😀.txt`, bytes));
  const answer = chats.writeNext();
  const updates: ZuzChatUpdate[] = [];
  const checked = await chat.check(question({ text }), files);
  // Not awaited yet, since the answer is written below while the question is under way.
  const asking = chat.ask(checked, {
    signal: new AbortController().signal,
    onUpdate: (update) => updates.push(update),
  });
  const received = await answer.asked;
  answer.start('luna-2').write('Hallo ').write('Amira').title(' Grüße\n und mehr ').end();
  await asking;

  expect(received).toMatchObject({ person: amira, text, model: 'sol-2', context: null });
  // The comparison needs the contents from before, as the bytes in the files are zero by the time
  // the answer has ended.
  expect(received.files).toEqual(files.map(({ name }, at) => ({ name, type: 'text/plain', data: contents[at] })));
  expect(received.body).toMatchObject({ options: ['analyze-inline-attachments'], cost_limit: 50, temperature: 0.7 });
  expect(files.every(({ bytes }) => bytes.every((byte) => byte === 0))).toBe(true);
  // The title comes after the whole text, with its line break and outer spaces tidied away.
  expect(updates).toEqual([
    { type: 'started', start: expect.objectContaining({ model: { id: 'luna-2', label: 'Luna' } }) as unknown },
    { type: 'text', text: 'Hallo ' },
    { type: 'text', text: 'Amira' },
    { type: 'title', title: 'Grüße und mehr' },
  ]);
});

test('a question is held against what the page takes, with all that goes along', async () => {
  // Without a history the context is held against its own limits too.
  chats.rules.keepsHistory = false;
  chats.rules.files = 'one';
  chats.rules.largestRequest = 10_000;
  const chat = await chatFor();
  // The context of 9900 characters is far below the limit for a single message, so it is the whole
  // request that exceeds 10,000. The last file is named as a PDF but given as text/plain.
  const refused: readonly (readonly [Partial<ZuzChatQuestion>, readonly ChatFileBytes[], string])[] = [
    [{ text: 'x'.repeat(9000) }, [], 'zuz-chat-too-long'],
    [{ context: [{ role: 'user', content: 'x'.repeat(9900) }] }, [], 'zuz-chat-too-long'],
    [{}, [textFile('a.txt', 'x'.repeat(8000))], 'zuz-chat-files-too-large'],
    [{}, [textFile('a.txt', 'a'), textFile('b.txt', 'b')], 'zuz-chat-files-many'],
    [{}, [textFile('a.pdf', 'a')], 'zuz-chat-file-type'],
  ];
  for (const [more, files, reason] of refused) {
    await expect(chat.check(question(more), files)).rejects.toMatchObject({ code: 'invalid-input', reason });
  }
  await expect(chat.check(question({ model: 'pinsel-1' }))).rejects.toThrow('does not offer this model');
  // Seven messages are one too many; without the first, the remaining six are taken.
  const context = Array.from({ length: 7 }, () => ({ role: 'user' as const, content: 'Und?' }));
  await expect(chat.check(question({ context }))).rejects.toThrow('At most 6 messages');
  // An empty object matches any message, so this compares the first one and the number of six.
  expect(JSON.parse((await chat.check(question({ context: context.slice(1) }))).body)).toMatchObject({
    context: [{ role: 'user', content: 'Und?', attachments: [] }, {}, {}, {}, {}, {}],
  });
});

test.each<readonly [string, (answer: WrittenAnswer) => void, object]>([
  ['falls silent', () => undefined, { reason: 'zuz-chat-interrupted', message: 'The answer stalled.' }],
  ['breaks off', (answer) => answer.breakOff(), { reason: 'zuz-chat-interrupted', message: 'The answer broke off.' }],
  [
    'fails there',
    (answer) => answer.fail('<b>Limit</b> reached'),
    { code: 'refused', ecampusMessage: 'Limit reached' },
  ],
])('an answer that %s says so, and its files are gone', async (how, goOn, failure) => {
  // Only the silent case needs a short pause limit; the others keep the usual 90 seconds, so that
  // a slow run does not look like a stall.
  const chat = await chatFor(how === 'falls silent' ? { idleMs: 1000 } : {});
  const answer = chats.writeNext();
  const files = [textFile('a.txt', 'geheim')];
  const onUpdate = vi.fn<(update: ZuzChatUpdate) => void>();
  // The expectation is attached before anything fails, so the rejection never goes unhandled while
  // the test waits for other things.
  const outcome = expect(ask(chat, files, onUpdate)).rejects.toMatchObject(failure);
  await answer.asked;
  answer.start().write('Ein');
  // Waits until the text has come through, so that the failure falls into the middle of an answer
  // and not before it.
  await expect.poll(() => onUpdate.mock.lastCall).toEqual([{ type: 'text', text: 'Ein' }]);
  goOn(answer);
  await outcome;
  // Six zero bytes, as many as 'geheim' had.
  expect(files[0]?.bytes).toEqual(Buffer.alloc(6));
});

test('what comes in place of an answer is judged', async () => {
  const chat = await chatFor();
  servers.faults.status('load=answer', 413);
  await expect(ask(chat)).rejects.toMatchObject({ code: 'invalid-input', reason: 'zuz-chat-files-too-large' });
  // Builds a new Response for each call, because the body of one can be read only once.
  const page = (): Response => new Response('<p>Wartung</p>', { headers: { 'Content-Type': 'text/html' } });
  servers.faults.add('load=answer', { kind: 'answer', answer: page });
  await expect(ask(chat)).rejects.toThrow('answered a question with text/html');
  // The answer is held back past the 300 ms that this client allows, so the watch ends the
  // question before any answer exists.
  const silent = servers.faults.hold('load=answer');
  await expect(ask(await chatFor({ startMs: 300 }))).rejects.toMatchObject({
    code: 'offline',
    message: expect.stringContaining('in time') as string,
  });
  silent.release();

  chats.rules.takesSession = false;
  await expect(ask(chat)).rejects.toMatchObject({ code: 'forbidden', reason: 'zuz-chat-signin' });
  // Comes last, as it ends the sign-in that this client uses. The same question then fails as an
  // expired session, not as a missing sign-in to the chat alone.
  signIns.endAll();
  await expect(ask(chat)).rejects.toMatchObject({ code: 'session-expired' });
});

test('the page is read once for all, and again after a failure or when somebody wants to know', async () => {
  const chat = await chatFor();
  chats.rules.termsDecided = false;
  servers.faults.status(chatPage, 500);
  await expect(Promise.all([chat.setup(), chat.setup()])).rejects.toMatchObject({ code: 'ecampus-unavailable' });
  // The second call asks for a refresh but joins the first, whose read is still under way.
  expect((await Promise.all([chat.setup(), chat.setup(true)])).map(({ availability }) => availability.status)).toEqual([
    'consent-required',
    'consent-required',
  ]);
  // A setup that is not ready is not remembered, so this call reads the page again.
  await expect(chat.listChats(25)).rejects.toMatchObject({ reason: 'zuz-chat-consent' });
  // Whoever was told to decide on the terms has done so meanwhile.
  chats.rules.termsDecided = true;
  expect(await chat.setup()).toMatchObject({ availability: { status: 'ready', model: 'sol-2' } });
  await chat.setup();
  await chat.setup(true);
  // One read for the failed pair, one for the pair that needed consent, one for listChats, one
  // once the terms were decided, and one for the refresh. The plain setup call in between adds
  // none.
  expect(servers.arrivals).toHaveLength(5);
});

test('conversations are listed, read back page by page, and deleted once', async () => {
  const chat = await chatFor();
  const { chats: listed, complete } = await chat.listChats(25);
  const newestFirst = chats.of(amira).map(({ id }) => String(id));
  // As many conversations came as were asked for, so there may be more and the list does not count
  // as complete.
  expect([listed.map(({ id }) => id), complete]).toEqual([newestFirst.slice(0, 25), false]);
  // Fewer than 100 came, which shows that these are all.
  expect((await chat.listChats(100)).complete).toBe(true);

  const long = String(chats.of(amira).find(({ turns }) => turns.length === 24)?.id);
  const newest = await chat.history(long);
  expect([newest.turns.length, newest.turns.at(-1)?.question.content, newest.complete]).toEqual([
    10,
    'Frage 24: Ist meine Antwort richtig?',
    false,
  ]);
  // Turns run from old to new, so the first one held marks where the next older page has to end.
  const older = await chat.history(long, newest.turns[0]?.id);
  const oldest = await chat.history(long, older.turns[0]?.id);
  // Of 24 turns, two pages of ten leave four; fewer than ten means that the beginning is reached.
  expect([oldest.turns.length, oldest.turns[0]?.question.content, oldest.complete]).toEqual([
    4,
    'Frage 1: Ist meine Antwort richtig?',
    true,
  ]);

  // The connection that was kept breaks when the deletion has arrived.
  servers.faults.add('load=delete', { kind: 'break-off' });
  // Counts from here on only the deletions, as the client already knows the setup and does not
  // read the page again.
  servers.arrivals.length = 0;
  await expect(chat.deleteChat(long)).rejects.toMatchObject({ code: 'offline' });
  // A deletion that broke off is not sent a second time by itself, since it may have taken effect.
  expect(servers.arrivals).toHaveLength(1);
  await Promise.all([chat.deleteChat(long), chat.deleteChat(long)]);
  // The two calls at the same time share one request, which makes two with the one that broke off.
  expect(servers.arrivals).toHaveLength(2);
  // Only calls at the same time are shared, so this one asks anew and finds the conversation gone.
  await expect(chat.deleteChat(long)).rejects.toMatchObject({
    ecampusMessage: 'Diese Unterhaltung gibt es nicht mehr .',
  });
});

test('without a history nothing is asked for', async () => {
  chats.rules.keepsHistory = false;
  const chat = await chatFor();
  expect(await chat.listChats(25)).toEqual({ chats: [], complete: true });
  expect(await chat.history('7')).toEqual({ turns: [], complete: true });
  await expect(chat.deleteChat('7')).rejects.toMatchObject({ code: 'not-found' });
  // The one arrival is the chat's page, read by the first call; the other two answer from the
  // setup it left behind.
  expect(servers.arrivals).toHaveLength(1);
});
