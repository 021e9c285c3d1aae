/*
 * Runs whole folder downloads against local servers and compares the result, the progress told and
 * what lies on the disk. A test puts a folder into the repository, may lay faults on single
 * addresses, then signs in and downloads into a temporary directory of its own. The servers are
 * shared by the tests here, so faults are cleared before each one, while nothing removes the
 * folders that were put there.
 */
import { mkdir, mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { FolderDownloadProgress, FolderDownloadResult } from '../../../bridge/downloads';
import { signedInClient } from '../../../dev/servers/client';
import { serversForTests } from '../../../dev/servers/forTests';
import { text } from '../../../dev/servers/life/files';
import type { NewObject } from '../../../dev/servers/life/repository';
import { SessionChangedError } from '../../errors';
import { NewFiles } from '../../storage/newFiles';
import { downloadFolder } from './folderDownload';

const servers = await serversForTests();
let target: string;

beforeEach(async () => {
  servers.faults.clear();
  target = await mkdtemp(path.join(tmpdir(), 'tovilo-folders-'));
});
afterEach(() => rm(target, { recursive: true }));

/**
 * The title doubles as the file's content, so the size on disk tells which file was saved: "Blatt
 * zwei" has 10 bytes.
 */
const file = (title: string, name = title): NewObject => ({ kind: 'file', title, file: text(name, title) });
const fold = (title: string, ...inside: readonly NewObject[]): NewObject => ({ kind: 'fold', title, inside });
/** Puts a folder on the platform and answers its ref id. */
const put = (folder: NewObject): string => servers.world.repository.add(folder).refId;
const refIdOf = (title: string): string => servers.world.repository.titled(title).refId;

interface Run {
  readonly target?: string;
  readonly signal?: AbortSignal;
  readonly onProgress?: (progress: FolderDownloadProgress) => void;
}

async function download(
  refId: string,
  { target: place = target, signal = new AbortController().signal, onProgress }: Run = {},
): Promise<FolderDownloadResult> {
  const client = await signedInClient(servers, 'azeidler', { signal });
  const log = (): void => undefined;
  return downloadFolder(client, refId, {
    target: place,
    newFiles: new NewFiles(),
    signal,
    log,
    ...(onProgress ? { onProgress } : {}),
  });
}

/**
 * Sorted because readdir promises no order, and with "/" so that the lists read the same on
 * Windows.
 */
const saved = async (): Promise<readonly string[]> =>
  (await readdir(target, { recursive: true })).map((name) => name.split(path.sep).join('/')).sort();

// Five files are found: Geheim.txt is not counted, as the page of "Zu" fails and its content stays
// unknown. Four folders are listed, the empty one among them, and "Zu" is the one skipped.
test('saves a folder as it stands on the platform, and counts honestly', async () => {
  const refId = put(
    fold(
      'Woche: 1',
      file('Blatt', 'Übung 1.txt'),
      file('Blatt zwei', 'Übung 1.txt'),
      fold('Tag 1', file('Kaputt.txt'), file('Ganz.txt')),
      fold('Leer'),
      fold('Nur Kaputtes', file('Weg.txt')),
      fold('Zu', file('Geheim.txt')),
    ),
  );
  servers.faults.add(`file_${refIdOf('Kaputt.txt')}`, { kind: 'break-off', after: 3 });
  servers.faults.status(`file_${refIdOf('Weg.txt')}`, 404);
  servers.faults.status(`ref_id=${refIdOf('Zu')}&cmd=view`, 500);
  const told: FolderDownloadProgress[] = [];
  const result = await download(refId, { onProgress: (progress) => told.push(progress) });
  expect(result).toMatchObject({ total: 5, downloaded: 3, failedCount: 2, folderCount: 4, skippedFolderCount: 1 });
  expect(result.destinationDir).toBe(path.join(target, 'Woche_ 1'));
  expect(result.files.map(({ relativePath, fileSizeBytes }) => [relativePath, fileSizeBytes])).toEqual([
    ['Übung 1.txt', 5],
    ['Übung 1 (1).txt', 10],
    ['Tag 1/Ganz.txt', 8],
  ]);
  // "Nur Kaputtes" is not among them, because a folder is made only once a usable answer for a
  // file in it has come. Kaputt.txt breaks off later, and must leave no part of itself behind.
  const files = ['Tag 1', 'Tag 1/Ganz.txt', 'Übung 1 (1).txt', 'Übung 1.txt'].map((name) => `Woche_ 1/${name}`);
  expect(await saved()).toEqual(['Woche_ 1', ...files]);
  expect(told.find(({ phase }) => phase === 'downloading')).toEqual({
    phase: 'downloading',
    current: 1,
    total: 5,
    fileName: 'Blatt',
    path: 'Blatt',
    percent: 0,
  });
  // Ganz.txt ends as the fourth of five, which makes 80. The last report is the start of Weg.txt,
  // also at 80, since a file that fails gets no closing report.
  expect(told.map(({ percent }) => percent).at(-2)).toBe(80);

  expect((await download(refId)).destinationDir).toBe(path.join(target, 'Woche_ 1 (1)'));
});

// Without a first file to make the local folder for, the destination stays the target itself.
test('a folder without files makes none here', async () => {
  const result = await download(put(fold('Leer', fold('Auch leer'))));
  expect(result).toMatchObject({ total: 0, downloaded: 0, failedCount: 0, destinationDir: target, folderCount: 2 });
  expect(await saved()).toEqual([]);
});

// Levels 0 to 15 are listed, 16 folders with one file each. Level 16 is skipped, and level 17 is
// never heard of, so only one folder counts as skipped.
test('goes fifteen folders deep', async () => {
  const depth = (number: number): NewObject =>
    fold(`Ebene ${number}`, file(`${number}.txt`), ...(number < 17 ? [depth(number + 1)] : []));
  const result = await download(put(depth(0)));
  expect(result).toMatchObject({ downloaded: 16, folderCount: 16, skippedFolderCount: 1 });
});

test('long names in deep folders stay within what Explorer and Excel open, each file with its ending', async () => {
  // Each name grows by 90 signs, "Modul" to 95. Uncut, the path of a first table below the target
  // would take 95 + 95 + 93 + 104 signs and three separators, 390 in all.
  const long = (name: string): string => `${name} ${'lang '.repeat(18)}`.trim();
  const tables = Array.from({ length: 12 }, (_, at) => file(`${long('Tabelle')} ${at + 1}.xlsx`));
  const days = [fold(long('Tag'), ...tables), fold(`${long('Tag')} 2`, ...tables)];
  const refId = put(fold(long('Modul'), file(`${long('Plan')}.pdf`), fold(long('Woche'), ...days)));
  // A name is cut before its last blank, so the length of the path decides how much room is left.
  for (const deeper of ['1', '12', '123', '1234', '12345']) {
    await mkdir(path.join(target, deeper));
    const { files, downloaded } = await download(refId, { target: path.join(target, deeper) });
    expect(downloaded).toBe(25);
    const endings = ['.pdf', ...days.flatMap(() => tables.map(() => '.xlsx'))];
    expect(files.map(({ fileName }) => path.extname(fileName))).toEqual(endings);
    // A folder's own files are collected before those of its subfolders, so index 0 is the PDF,
    // which may have 249 signs; the tables may have 218.
    const tooLong = files.filter(({ filePath }, index) => filePath.length > (index === 0 ? 249 : 218));
    expect(tooLong).toEqual([]);
    // What is not in the way of anything keeps its name.
    expect(files[0]?.fileName).toBe(`${long('Plan')}.pdf`);
  }
});

test('a folder that moved, is closed or is gone fails before anything is saved', async () => {
  for (const refId of [refIdOf('Klassen und Objekte'), '999']) {
    await expect(download(refId)).rejects.toMatchObject({ name: 'FolderNotOpenedError', code: 'forbidden' });
  }
  // Fails while the ref id is worked out, before any folder is asked for: a ref_id in an address
  // outside the platform does not count.
  await expect(download('https://login.test/?ref_id=5')).rejects.toThrow('needs a folder ref_id');
  expect(await saved()).toEqual([]);
});

test('the end of the sign-in ends it, and leaves whole files only', async () => {
  const refId = put(fold('Woche 2', file('Ganz.txt'), file('Halb.txt')));
  const half = servers.world.repository.inside(refId)[1]?.refId ?? '';
  const signIn = new AbortController();
  servers.faults.add(`file_${half}`, {
    kind: 'answer',
    answer: () => {
      const body = async function* (): AsyncGenerator<Uint8Array> {
        yield await Promise.resolve(Buffer.from('Ha'));
        signIn.abort(new SessionChangedError());
        // The body never ends by itself, so only the abort can end this download.
        await new Promise(() => undefined);
      };
      return new Response(ReadableStream.from(body()), { headers: { 'Content-Type': 'text/plain' } });
    },
  });
  // The signal is checked before the failure's own code, so its reason comes out and Halb.txt is
  // not merely counted as failed.
  await expect(download(refId, { signal: signIn.signal })).rejects.toMatchObject({ code: 'session-changed' });
  expect(await saved()).toEqual(['Woche 2', 'Woche 2/Ganz.txt']);
  expect(await readFile(path.join(target, 'Woche 2/Ganz.txt'), 'utf8')).toBe('Ganz.txt');
});

test('a sign-in page in place of a file ends it', async () => {
  const refId = put(fold('Woche 3', file('Eins.txt'), file('Zwei.txt')));
  const answer = (): Response =>
    new Response(null, { status: 302, headers: { Location: '/login.php?cmd=force_login' } });
  servers.faults.add(`file_${servers.world.repository.inside(refId)[0]?.refId ?? ''}`, { kind: 'answer', answer });
  // A 404 costs one file, but this code is thrown on, so Zwei.txt is never asked for. The answer
  // is checked before the local folder is made, which is why not even that exists.
  await expect(download(refId)).rejects.toMatchObject({ code: 'session-expired' });
  expect(await saved()).toEqual([]);
});
