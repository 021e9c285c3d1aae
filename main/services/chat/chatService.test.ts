/*
 * Drives the chat service against the test servers, from preparing a file to the last event of an
 * answer. Each signedIn has its own session, file store and lists of events and log lines, while
 * the servers and the file on disk are shared, so faults and received questions are cleared before
 * each test. An answer is steered through chats.writeNext, called ahead of the question it is for;
 * waiting on its promises or polling the events puts every step at a known moment.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, beforeEach, expect, test } from 'vitest';
import type { ZuzChatQuestion, ZuzChatStreamEvent } from '../../../bridge/chat';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { SessionManager } from '../../session';
import { ZuzChatService } from './chatService';
import { PreparedFiles } from './preparedFiles';

const servers = await serversForTests();
const { chats } = servers.world;
const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-chat-'));
const file = path.join(folder, 'Übung.txt');
await writeFile(file, 'Aufgabe 1');
afterAll(() => rm(folder, { recursive: true }));
beforeEach(() => {
  servers.faults.clear();
  chats.received.length = 0;
});

async function signedIn(options: { readonly flushMs?: number } = {}) {
  const logged: string[] = [];
  const log = (text: string): void => void logged.push(text);
  const files = new PreparedFiles({ log });
  const sessions = new SessionManager({
    onChange: ({ generation }) => files.follow(generation),
    accountOf: () => undefined,
  });
  // The callback is needed to create the client, but has to name that client to expire it, so it
  // goes through a holder that is filled once the client exists.
  const onExpired = { current: (): void => undefined };
  const lease = await sessions.signIn(async (signal) => {
    const client = await signedInClient(servers, 'azeidler', { signal, onSessionExpired: () => onExpired.current() });
    onExpired.current = () => void sessions.expire(client);
    return client;
  });
  const chat = new ZuzChatService({ files, onSetup: () => undefined, log, ...options });
  const events: ZuzChatStreamEvent[] = [];
  const send = (id: number, more: Partial<ZuzChatQuestion> = {}): Promise<void> => {
    const question = { chatId: null, text: `Frage ${id}`, model: 'sol-2', ...more };
    return chat.send(lease, question, streamId(id), (event) => events.push(event));
  };
  const attach = async (): Promise<string> => (await chat.prepareFiles(lease, [file], 'drop')).files[0]?.token ?? '';
  const last = (): unknown => events.at(-1);
  return { attach, chat, events, files, last, lease, logged, send, sessions };
}

const streamId = (id: number): string => `question-${id}`;
const asked = (): readonly string[] => chats.received.map(({ text }) => text);

test('an answer reaches the window gathered, between its beginning and its end', async () => {
  // At ten minutes the flush interval cannot run out during the test, so the letters written one
  // by one must come as a single delta ahead of the title.
  const { attach, chat, events, files, last, lease, logged, send } = await signedIn({ flushMs: 600_000 });
  const answer = chats.writeNext();
  await send(1, { attachments: [await attach()] });
  expect((await answer.asked).files[0]?.data.toString()).toBe('Aufgabe 1');
  // The file stays in the store while the answer is running and is gone once the answer is done.
  expect([files.size, chat.isAnswering]).toEqual([1, true]);
  answer.start();
  for (const letter of 'Hallo Amira') answer.write(letter);
  answer.title('Gruß').end();
  const from = { streamId: streamId(1), generation: lease.generation };
  // The send above settled before the answer had even started, so its end can only be seen in the
  // events.
  await expect.poll(last).toEqual({ ...from, type: 'done', stopped: false });
  expect(events).toMatchObject([
    { ...from, type: 'started', model: { label: 'Sol' } },
    { ...from, type: 'delta', text: 'Hallo Amira' },
    { ...from, type: 'title', title: 'Gruß' },
    { ...from, type: 'done' },
  ]);
  expect([files.size, chat.isAnswering]).toEqual([0, false]);
  // Neither the question, the file's name, the title nor the answer may show up in the log.
  expect(logged.join()).not.toMatch(/Frage|Übung|Gruß|Hallo/);
});

test('a question can be stopped at every moment; it goes out once at most, and the next one is taken at once', async () => {
  const { attach, chat, events, files, last, send } = await signedIn();
  const stopped = { code: 'cancelled' };

  // While the chat's page is still being read.
  const page = servers.faults.hold('_chatgpt/index.php');
  // The expectation is attached before the cancel, so the rejection has a handler from the start
  // and is not reported as unhandled.
  const early = expect(send(1)).rejects.toMatchObject(stopped);
  chat.cancel(streamId(1));
  const next = chats.writeNext();
  // Sent while the page is still held back for the first question: the cancel alone must have made
  // room for it.
  const second = send(2);
  await page.arrived;
  page.release();
  await Promise.all([early, second]);

  // Before the first piece of the answer.
  await next.asked;
  await expect(send(3)).rejects.toMatchObject({ reason: 'zuz-chat-busy' });
  // Deleting is refused as well while an answer is pending, even with the lease of another
  // sign-in.
  await expect(chat.delete((await signedIn()).lease, '7')).rejects.toMatchObject({ reason: 'zuz-chat-busy' });
  chat.cancel(streamId(2));
  const token = await attach();
  const third = chats.writeNext();
  await send(3, { attachments: [token] });
  // The first question was rejected and left no event. The second was stopped before its answer
  // began, so its end comes without a 'started' before it.
  expect(events).toEqual([expect.objectContaining({ streamId: streamId(2), type: 'done', stopped: true })]);

  // In the middle of it.
  await third.asked;
  third.start().write('Das ist');
  await expect.poll(last).toMatchObject({ type: 'delta', text: 'Das ist' });
  chat.cancel(streamId(3));
  // Waits until the servers notice that the connection is gone, so the next question meets a
  // finished stop.
  await third.left;
  // Whoever stopped it may not have heard yet that it was taken: the file can go out again.
  await send(4, { attachments: [token] });
  await expect.poll(last).toMatchObject({ streamId: streamId(4), type: 'done', stopped: false });
  // The first question never went out, and the third appears once although it was sent twice,
  // since its first try was refused as busy.
  expect(asked()).toEqual(['Frage 2', 'Frage 3', 'Frage 4']);
  expect(chats.received.at(-1)?.files).toHaveLength(1);
  // Cancelling an answer that has already ended finds nothing to stop and says so with false.
  expect([files.size, chat.cancel(streamId(4))]).toEqual([0, false]);

  // The window was loaded anew, and nobody there knows the answer any more.
  const forgotten = chats.writeNext();
  await send(5);
  await forgotten.asked;
  // Needs no stream id, which a window that was loaded anew would no longer have.
  chat.stopAll();
  await send(6);
  await expect.poll(last).toMatchObject({ streamId: streamId(6), type: 'done', stopped: false });
});

test('a question that the platform did not take keeps its files for another try', async () => {
  const { attach, files, last, send } = await signedIn();
  const attachments = [await attach()];
  // The unknown model makes send itself reject; the status 413 below only shows in the stream,
  // where send resolves and the failure comes as an event. The file must outlast both.
  await expect(send(1, { attachments, model: 'pinsel-1' })).rejects.toMatchObject({ code: 'invalid-input' });
  servers.faults.status('load=answer', 413);
  await send(2, { attachments });
  const error = { code: 'invalid-input', reason: 'zuz-chat-files-too-large' };
  await expect.poll(last).toMatchObject({ type: 'error', error });
  expect(files.size).toBe(1);
});

test('when the sign-in ends, an answer ends without a word and the files are forgotten', async () => {
  const { attach, chat, events, files, last, lease, logged, send, sessions } = await signedIn();
  await attach();
  const answer = chats.writeNext();
  await send(1);
  await answer.asked;
  answer.start().write('Geheim');
  await expect.poll(last).toMatchObject({ type: 'delta' });
  const before = events.length;
  sessions.signOut();
  await answer.left;
  // The log line marks the end of the stream. Comparing the events any sooner could miss one that
  // was still on its way.
  await expect.poll(() => logged).toContain('message stream ended with the sign-in');
  expect([events.length, files.size]).toEqual([before, 0]);
  // The lease of the ended sign-in can no longer bring files in, so the store stays empty.
  await expect(chat.prepareFiles(lease, [file], 'drop')).rejects.toMatchObject({ code: 'session-changed' });
  expect(files.size).toBe(0);
});
