/*
 * Drives the mail requests against local test servers, from the window's question to the unread
 * count that the workspace holds. `openMail` signs in and builds the answers anew for each test,
 * while the servers, their world and the person are shared by the whole file. That is why the
 * mails are replaced and a new temporary folder is made before each test, and the client is
 * stopped and the folder removed after it.
 */
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MailListing } from '../../bridge/mail';
import { serversForTests } from '../../dev/servers/forTests';
import { asking, signedIn } from '../../dev/servers/requests';
import { makeWorld } from '../../dev/servers/world';
import type { IliasClient } from '../ecampus/client';
import { RunningDownloads } from '../services/downloads/runningDownloads';
import { mailAnswers } from './mail';

const servers = await serversForTests();
const { world, faults, arrivals } = servers;
const amira = world.people.named('azeidler');
let folder: string;
/**
 * Kept outside the tests so that `afterEach` can stop its keep-alive; still undefined if the first
 * sign-in fails.
 */
let client: IliasClient | undefined;

beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-mail-'));
  // The tests mark, move and deliver mails in the shared world, so each starts from newly made
  // ones. `keepsMarks` is reset too, in case a test failed while it was off.
  world.mailboxes.mails = makeWorld().mailboxes.mails;
  world.mailboxes.keepsMarks = true;
});
afterEach(async () => {
  client?.stopKeepAlive();
  await rm(folder, { recursive: true });
});

/**
 * `expect.fail` throws, so a subject that matches no mail ends the test with its name instead of
 * passing on undefined.
 */
const idOf = (subject: string): string =>
  world.mailboxes.mails.find((mail) => mail.subject.startsWith(subject))?.id ?? expect.fail(subject);

/** The mail's requests, with Amira signed in. */
async function openMail() {
  const { sessions, workspace, wrappers, client: signedInAs } = await signedIn(servers);
  client = signedInAs;
  // Answers undefined unless a test says otherwise, which stands for a dialog closed without a
  // choice.
  const askWhereToSave = vi.fn<(asking: unknown, question: { suggested: string }) => Promise<string | undefined>>();
  const answers = mailAnswers(wrappers, {
    workspace,
    askWhereToSave,
    runningDownloads: new RunningDownloads(),
    downloadFolder: () => folder,
  });
  const unread = (): number | undefined => workspace.view().inbox.data?.unread;
  return { ask: asking(answers), sessions, unread, askWhereToSave };
}

test('only folders that the inbox named are listed, and the platform is not asked for others', async () => {
  const { ask, unread } = await openMail();
  const sent = world.mailboxes.folderOf(amira, 'sent').id;
  const before = arrivals.length;
  // The folder exists, but no inbox has been listed yet, so its id is still unknown to the app and
  // is refused without a request.
  expect(await ask('getInbox', sent)).toMatchObject({ ok: false, code: 'invalid-input' });
  expect(arrivals.length).toBe(before);
  await ask('getInbox');
  expect(unread()).toBe(3);
  // The platform now holds 4 unread mails while the app still says 3. Listing the sent folder must
  // not change that; only listing the inbox does.
  world.mailboxes.deliver(amira, { from: amira, subject: 'Neu', text: 'x', at: new Date() });
  expect(await ask('getInbox', sent)).toMatchObject({ ok: true, data: { title: 'Gesendet' } });
  expect(unread()).toBe(3);
  await ask('getInbox', world.mailboxes.folderOf(amira, 'inbox').id);
  expect(unread()).toBe(4);
});

test('what the rest of the app says of the inbox follows reading and sorting at once', async () => {
  const { ask, unread } = await openMail();
  await ask('getInbox');
  const [group, room] = [idOf('Lerngruppe'), idOf('Raumwechsel')];
  // Holds the request at the server, so the count can be seen falling from 3 to 2 before the
  // platform has answered.
  const held = faults.hold('cmd=post');
  const marking = ask('markMailsRead', [group]);
  await held.arrived;
  expect(unread()).toBe(2);
  held.release();
  await marking;
  expect(unread()).toBe(2);

  // The platform now takes the request but does not keep the mark: the answer fails, and the count
  // must return to 2 instead of staying at 1.
  world.mailboxes.keepsMarks = false;
  expect(await ask('markMailsRead', [room])).toMatchObject({ ok: false, code: 'unknown' });
  expect(unread()).toBe(2);
  world.mailboxes.keepsMarks = true;

  await ask('markMailsUnread', [group]);
  expect(unread()).toBe(3);
  const trash = world.mailboxes.folderOf(amira, 'trash').id;
  const left = await ask<MailListing>('moveMail', group, trash);
  expect([left.ok && left.data.total, unread()]).toEqual([7, 2]);
  // Here the inbox is the target of the move and not the folder left, and its count must follow
  // all the same.
  await ask('moveMail', group, world.mailboxes.folderOf(amira, 'inbox').id);
  expect(unread()).toBe(3);
});

test('attachments are saved where the person says, and nowhere when that came to nothing', async () => {
  const { ask, sessions, askWhereToSave } = await openMail();
  await ask('getInbox');
  const id = idOf('Unterlagen');
  await ask('getMailDetail', id);
  expect(await ask('downloadMailAttachments', id)).toEqual({ ok: true, data: { saved: false } });
  const file = path.join(folder, 'Plan.pdf');
  askWhereToSave.mockResolvedValueOnce(file);
  expect(await ask('downloadMailAttachments', id)).toEqual({ ok: true, data: { saved: true } });
  // This is the first question, the one left unanswered: it suggested the attachment's own name
  // inside the download folder.
  expect(askWhereToSave.mock.calls[0]?.[1].suggested).toBe(path.join(folder, 'Uebungsblatt VLAN.pdf'));
  expect((await readFile(file)).subarray(0, 4).toString()).toBe('%PDF');
  await rm(file);
  // Signs out while the dialog is open and then still names a path; nothing may be written for the
  // ended session.
  askWhereToSave.mockImplementationOnce(() => {
    sessions.signOut();
    return Promise.resolve(file);
  });
  expect(await ask('downloadMailAttachments', id)).toMatchObject({ ok: false, code: 'session-changed' });
  expect(await readdir(folder)).toEqual([]);
});
