/*
 * Checks on a real temporary folder which files PersonalFiles deletes and which it leaves, on disk
 * as well as in memory. Each test begins with a new folder that holds an empty outlook folder. One
 * helper creates files with a chosen modification time, the other lists what remains, folders
 * included. The storage shared by the tests keeps text as plain bytes and does not wait between
 * tries, and a log entry would throw.
 */
import { mkdir, mkdtemp, readdir, rm, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { PersonalFiles } from './personalFiles';
import { SecureStorage } from './secureStorage';

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-files-'));
  await mkdir(path.join(folder, 'outlook'));
});
afterEach(() => rm(folder, { recursive: true }));

const storage = new SecureStorage(
  {
    name: () => 'test',
    isAvailable: () => Promise.resolve(true),
    encrypt: (text) => Promise.resolve(Buffer.from(text)),
    decrypt: (bytes) => Promise.resolve({ result: bytes.toString(), shouldReEncrypt: false }),
  },
  { log: expect.unreachable, pause: () => Promise.resolve() },
);

const put = async (names: readonly string[], time = new Date()): Promise<void> => {
  for (const name of names) {
    await writeFile(path.join(folder, name), 'x');
    await utimes(path.join(folder, name), time, time);
  }
};
const left = async (): Promise<readonly string[]> => {
  const names = await readdir(folder, { recursive: true });
  return names.map((name) => name.replaceAll('\\', '/')).toSorted();
};

test('copies that a crash left go, and nothing else does', async () => {
  // The second name carries this run's process id, so it may still be being written. The third
  // lacks the process id and hexadecimal digits before .tmp, and the last belongs to no personal
  // place.
  const stay = [
    'account-memory.json',
    `account-memory.json.${process.pid}-1.tmp`,
    'outlook/notes.tmp',
    'someone-elses.json.7-1.tmp',
  ];
  await put([...stay, 'account-memory.json.7-12.tmp', 'outlook/tokens.json.7-1.tmp']);
  await new PersonalFiles(folder, storage).removeCopies();
  expect(await left()).toEqual([...stay, 'outlook'].toSorted());
});

test('a late deletion takes what is older than the new sign-in, also from memory', async () => {
  const files = new PersonalFiles(folder, storage);
  const text = { parse: (data: unknown) => (typeof data === 'string' ? data : undefined), log: expect.unreachable };
  const [old, fresh] = [files.open('outlook/old.json', text), files.open('outlook/new.json', text)];
  await old.write('hers');
  await put(['profile.json'], new Date(1000));
  // Plain numbers are seconds here: 1 is the same moment as new Date(1000), before the limit of
  // 2000 milliseconds below.
  await utimes(path.join(folder, 'outlook/old.json'), 1, 1);
  await fresh.write('his');
  const aside = ['outlook/old.json', 'outlook/new.json', 'schedule.json'].map((name) => `${name}.unreadable`);
  await put([...aside, ...aside.map((name) => `${name}2`)], new Date(1000));
  for (const place of ['outlook', 'profile.json', 'schedule.json'] as const) await files.removeOlder(place, 2000);
  expect([await left(), await old.read(), await fresh.read()]).toEqual([
    ['outlook', 'outlook/new.json'],
    undefined,
    'his',
  ]);

  // Opened files are removed through their own objects first; deleting the folder alone would
  // leave 'his' in memory.
  await files.remove('outlook');
  expect([await left(), await fresh.read()]).toEqual([[], undefined]);
});
