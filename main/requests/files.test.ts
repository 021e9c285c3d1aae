import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import type { IpcMainInvokeEvent } from 'electron';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { IpcResult } from '../../bridge';
import type { RepositoryItem } from '../../bridge/courses';
import type { SavedFile } from '../../bridge/downloads';
import { signedInClient } from '../../dev/servers/client';
import { serversForTests } from '../../dev/servers/forTests';
import { SessionManager } from '../session';
import { getAccountId, knownAccountId } from '../ecampus/account/accountId';
import { CourseDownloads } from '../services/downloads/courseDownloads';
import { RunningDownloads } from '../services/downloads/runningDownloads';
import { NewFiles } from '../storage/newFiles';
import { fileAnswers } from './files';
import { RequestWrappers } from './wrappers';

const appUrl = 'file:///app/index.html';
const origin = 'https://zudirav.test';
const servers = await serversForTests();
let folder: string;

beforeEach(async () => void (folder = await mkdtemp(path.join(tmpdir(), 'tovilo-requests-'))));
afterEach(() => rm(folder, { recursive: true }));

const item = (id: string, more: Partial<RepositoryItem>): RepositoryItem => ({
  id,
  parentId: '1',
  type: 'file',
  title: `Nr. ${id}`,
  url: `${origin}/${id}`,
  downloadAdvertised: false,
  ...more,
});

/** The requests about files, with Amira signed in and these items on her screen. */
async function startApp(...items: readonly RepositoryItem[]) {
  const log = (): void => undefined;
  const courseDownloads = new CourseDownloads();
  const runningDownloads = new RunningDownloads();
  const sessions = new SessionManager({
    onChange: ({ workspace }) => courseDownloads.follow(workspace),
    accountOf: knownAccountId,
  });
  const wrappers = new RequestWrappers({ sessions, isAppUrl: (url) => url === appUrl, readAccount: getAccountId, log });
  const computer = {
    openPath: vi.fn(() => Promise.resolve('')),
    showItemInFolder: vi.fn(),
    openEcampusWindow: vi.fn(() => Promise.resolve()),
    openExternal: vi.fn(() => Promise.resolve()),
  };
  const answers = fileAnswers(wrappers, {
    ...computer,
    shell: computer,
    sessions,
    origin,
    browserDownloads: {
      download: async (url) => {
        const file = path.join(folder, path.basename(url));
        await writeFile(file, url);
        return file;
      },
    },
    courseDownloads,
    runningDownloads,
    newFiles: new NewFiles(),
    downloadFolder: () => folder,
    log,
  });
  const send = vi.fn();
  const event = { senderFrame: { url: appUrl }, sender: { isDestroyed: () => false, send } };
  const ask = (name: keyof typeof answers, ...args: unknown[]): Promise<IpcResult<unknown>> =>
    answers[name].listener(name)(event as unknown as IpcMainInvokeEvent, ...args);
  await sessions.signIn((signal) => signedInClient(servers, 'azeidler', { signal }));
  sessions.lease().grant(items);
  return { ask, sessions, computer, send, runningDownloads };
}

test('a file opens in its program; one that is a program itself is only shown', async () => {
  const files = ['Plan.pdf', 'setup.exe'].map((name, at) => item(`${at}`, { downloadUrl: `${origin}/${name}` }));
  const { ask, computer } = await startApp(...files);
  expect(await ask('openFile', '0')).toMatchObject({ ok: true, data: { fileName: 'Plan.pdf', opened: true } });
  expect(await ask('openFile', '1')).toMatchObject({ ok: true, data: { fileName: 'setup.exe', opened: false } });
  expect(computer.openPath.mock.calls).toEqual([[path.join(folder, 'Plan.pdf')]]);
  expect(computer.showItemInFolder.mock.calls).toEqual([[path.join(folder, 'setup.exe')]]);
});

test('a saved copy opens by its token until the person signs out', async () => {
  const { ask, sessions } = await startApp(item('5', { downloadUrl: `${origin}/Plan.pdf` }));
  const answer = (await ask('downloadFile', '5')) as IpcResult<SavedFile>;
  const token = answer.ok ? answer.data.localCopy?.token : undefined;
  expect(answer).toMatchObject({ ok: true, data: { fileName: 'Plan.pdf', localCopy: { openable: true } } });
  expect(await ask('openDownloadedFile', token)).toMatchObject({ ok: true, data: { opened: true } });
  expect(await ask('openDownloadedFile', 'short')).toMatchObject({ code: 'invalid-input' });
  expect(await ask('openDownloadedFile', 'x'.repeat(36))).toMatchObject({ code: 'not-found' });
  sessions.signOut();
  expect(await ask('openDownloadedFile', token)).toMatchObject({ code: 'forbidden' });
});

test('only files of the platform that were on screen are downloaded', async () => {
  const { ask } = await startApp(
    item('5', { type: 'tst', title: 'Test' }),
    item('6', { title: 'Fremd', downloadUrl: 'https://login.test/x.pdf' }),
  );
  expect(await ask('openFile', '5')).toMatchObject({ code: 'invalid-input', error: '"Test" cannot be downloaded.' });
  expect(await ask('downloadFile', '6')).toMatchObject({
    code: 'invalid-input',
    error: '"Fremd" cannot be downloaded.',
  });
  expect(await ask('downloadFile', '7')).toMatchObject({ code: 'not-found' });
  expect(await readdir(folder)).toEqual([]);
});

test('a link opens in a window of the platform, or in the browser when it is safe', async () => {
  const links = [`${origin}/test`, 'https://login.test/', 'http://login.test/', 'file:///C:/x.exe'];
  const { ask, computer } = await startApp(...links.map((url, id) => item(`${id}`, { type: 'webr', url })));
  const answers = await Promise.all(links.map((_, id) => ask('openLink', `${id}`)));
  expect(answers.map(({ ok }) => ok)).toEqual([true, true, false, false]);
  expect(computer.openEcampusWindow.mock.calls).toEqual([[links[0]]]);
  expect(computer.openExternal.mock.calls).toEqual([[links[1]]]);
});

test('a folder comes under the name that was on screen, and its progress to who asked', async () => {
  const { refId } = servers.world.repository.titled('Tag 08');
  const { ask, send } = await startApp(item(refId, { type: 'fold', title: 'Mein Tag' }));
  for (const args of [
    [' ', 'one'],
    [refId, 'not_an_id'],
  ]) {
    expect(await ask('downloadFolder', ...args)).toMatchObject({ code: 'invalid-input' });
  }
  expect(await readdir(folder)).toEqual([]);
  expect(await ask('downloadFolder', refId, 'operation-1')).toMatchObject({ ok: true, data: { failedCount: 0 } });
  expect(await readdir(folder)).toEqual(['Mein Tag']);
  expect(await readFile(path.join(folder, 'Mein Tag', 'Laborprotokoll Vorlage.docx'))).not.toHaveLength(0);
  expect(send).toHaveBeenLastCalledWith(
    'on:downloadProgress',
    expect.objectContaining({ operationId: 'operation-1', generation: 1, phase: 'downloading', percent: 100 }),
  );
});

test('leaving the app in the middle of a folder leaves whole files only', async () => {
  const { ask, runningDownloads } = await startApp();
  const { refId } = servers.world.repository.titled('Tag 08');
  const half = servers.world.repository.titled('Tag 08 – Routing zwischen VLANs').refId;
  let left: Promise<void> | undefined;
  const body = async function* (): AsyncGenerator<Uint8Array> {
    yield await Promise.resolve(Buffer.from('%PDF'));
    left = runningDownloads.end();
    await new Promise(() => undefined);
  };
  const answer = (): Response =>
    new Response(ReadableStream.from(body()), { headers: { 'Content-Type': 'application/pdf' } });
  servers.faults.add(`file_${half}`, { kind: 'answer', answer });
  expect(await ask('downloadFolder', refId, 'operation-2')).toMatchObject({ code: 'cancelled' });
  await left;
  expect(await readdir(folder, { recursive: true })).toEqual([
    'Tag 08',
    path.join('Tag 08', 'Laborprotokoll Vorlage.docx'),
  ]);
});
