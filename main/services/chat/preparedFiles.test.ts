/*
 * Runs PreparedFiles against real files in a temporary folder, with a clock that the tests move by
 * hand and log lines gathered in an array. The cases follow a file from being prepared, or refused
 * with a reason, to being read for a question and at last forgotten. Folder, clock, log and store
 * are made anew before each test, so tokens and held files do not carry over.
 */
import { mkdir, mkdtemp, rm, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { PreparedFiles, type ChatFileRules } from './preparedFiles';

const rules: ChatFileRules = {
  enabled: true,
  maxFileBytes: 100,
  types: new Map([
    ['pdf', 'application/pdf'],
    ['txt', 'text/plain'],
  ]),
};
let folder: string;
let now: number;
let logged: string[];
let files: PreparedFiles;

beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-chat-'));
  now = 1000;
  logged = [];
  // The closure reads the variable on each call, so a test moves time on by assigning to it.
  files = new PreparedFiles({ log: (text) => logged.push(text), now: () => now });
});
afterEach(() => rm(folder, { recursive: true }));

async function write(name: string, content = 'Hallo'): Promise<string> {
  const file = path.join(folder, name);
  await writeFile(file, content);
  return file;
}

async function prepared(name: string, content?: string): Promise<string> {
  const { token } = await files.prepare(1, await write(name, content), rules, 'drop');
  return token;
}

test('each file that cannot go along is refused by itself, with its reason', async () => {
  await mkdir(path.join(folder, 'Ordner.pdf'));
  // The order matters, since places count and not successes: the nine bad entries use up places,
  // zehn.TXT takes the tenth, and elf.txt at index 10 is refused although it is a good file.
  const given = [
    path.join(folder, 'Ordner.pdf'),
    await write('Bild.pdf', '\x89PNG'),
    await write('leer.txt', ''),
    await write('groß.txt', 'x'.repeat(101)),
    await write('Programm.exe'),
    path.join(folder, 'fort.txt'),
    '\\\\server\\share\\Blatt.pdf',
    'Blatt.pdf',
    7,
    await write('zehn.TXT'),
    await write('elf.txt'),
  ];
  const { files: taken, refused } = await files.prepareAll(1, given, rules, 'drop');
  expect(refused).toEqual([
    { name: 'Ordner.pdf', reason: 'zuz-chat-file-not-file' },
    { name: 'Bild.pdf', reason: 'zuz-chat-file-mismatch' },
    { name: 'leer.txt', reason: 'zuz-chat-file-empty' },
    { name: 'groß.txt', reason: 'zuz-chat-file-too-large' },
    { name: 'Programm.exe', reason: 'zuz-chat-file-type' },
    { name: 'fort.txt', reason: 'zuz-chat-file-gone' },
    { name: 'Blatt.pdf', reason: 'zuz-chat-file-unreadable' },
    { name: 'Blatt.pdf', reason: 'zuz-chat-file-unreadable' },
    { name: '', reason: 'zuz-chat-file-unreadable' },
    { name: 'elf.txt', reason: 'zuz-chat-files-many' },
  ]);
  expect(taken).toEqual([
    {
      token: expect.stringMatching(/^[0-9a-f]{64}$/) as string,
      name: 'zehn.TXT',
      mime: 'text/plain',
      extension: 'txt',
      size: 5,
    },
  ]);
  // Names of files must stay out of the log, for refused files as well as for the one taken.
  expect(logged.join()).not.toMatch(/Bild|Ordner|txt/);
});

test('a question gets the files as they were chosen, and no others', async () => {
  const [one, other] = [await prepared('a.txt', 'Eins'), await prepared('b.txt', 'Zwei')];
  const read = await files.read(1, [other, one], rules);
  expect(read.map(({ name, bytes }) => [name, bytes.toString()])).toEqual([
    ['b.txt', 'Zwei'],
    ['a.txt', 'Eins'],
  ]);

  // Saved again with as many letters.
  await utimes(await write('b.txt', 'Drei'), 5, 5);
  // Zwei and Drei are both four bytes long, so only the modification time gives the change away.
  // One changed file fails the whole read, although a.txt comes first and is fine.
  const changed = { code: 'invalid-input', reason: 'zuz-chat-file-changed' };
  await expect(files.read(1, [one, other], rules)).rejects.toMatchObject(changed);
  const noText = { ...rules, types: new Map([['txt', 'text/csv']]) };
  await expect(files.read(1, [one], noText)).rejects.toMatchObject({ reason: 'zuz-chat-file-type' });
  await expect(files.read(2, [one], rules)).rejects.toMatchObject({ code: 'not-found', reason: 'zuz-chat-file-gone' });
});

test('files are held for an hour, for one sign-in, and not more than twenty', async () => {
  const file = await write('a.txt');
  const hold = () => files.prepare(1, file, rules, 'picker');
  const first = await hold();
  // With the first one this makes twenty. The same path may be held many times, each time under
  // its own token.
  for (let held = 1; held < 20; held++) await hold();
  await expect(hold()).rejects.toMatchObject({ reason: 'zuz-chat-files-many' });
  expect([files.release(first.token), files.release(first.token)]).toEqual([true, false]);
  // The release left nineteen, so this one still fits; following sign-in 2 then drops those
  // nineteen of sign-in 1.
  const { token } = await files.prepare(2, file, rules, 'course');
  files.follow(2);
  expect(files.size).toBe(1);
  // Exactly the lifetime later: an entry is gone at the very millisecond it expires.
  now += 60 * 60_000;
  await expect(files.read(2, [token], rules)).rejects.toMatchObject({ reason: 'zuz-chat-file-gone' });
});
