/*
 * Runs SecureJsonFile and SecureStorage together on one real file in a temporary folder, with a
 * backend that only turns text into hexadecimal behind a user's name. A new object from counts or
 * names stands for another start of the app: it has nothing in memory, so what it reads comes from
 * the disk. Failing keys, full disks and outdated keys are played by replacing single functions of
 * the backend. Each storage made by storageWith is remembered, because saving can go on after a
 * call has answered and must end before the folder is deleted.
 */
import { mkdir, mkdtemp, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { SecureJsonFile } from './secureJsonFile';
import { SecureStorage, type SecretBackend } from './secureStorage';

const hex = (text: string): string => Buffer.from(text).toString('hex');
const header = 'Tovilo:safeStorage:v1\n';

/** Secrets of a user: the text in hexadecimal behind the user's name. */
const secrets = (changes: Partial<SecretBackend> = {}, user = 'me'): SecretBackend => ({
  name: () => 'test',
  isAvailable: () => Promise.resolve(true),
  encrypt: (text) => Promise.resolve(Buffer.from(`${user}:${hex(text)}`)),
  // Bytes saved under another user's name are rejected, which is how the tests play a file that
  // this key cannot open.
  decrypt: (bytes) => {
    const text = bytes.toString();
    if (!text.startsWith(`${user}:`)) return Promise.reject(new Error('wrong key'));
    const result = Buffer.from(text.slice(user.length + 1), 'hex').toString();
    return Promise.resolve({ result, shouldReEncrypt: false });
  },
  ...changes,
});

let folder: string;
let file: string;
let logged: string[];
let storages: SecureStorage[];

const log = (text: string): number => logged.push(text);
/**
 * The pause returns at once unless a test gives its own, so repeated tries cost no time; a test
 * can also use it to change the disk between two tries.
 */
function storageWith(backend: SecretBackend, pause: () => Promise<unknown> = () => Promise.resolve()): SecureStorage {
  const storage = new SecureStorage(backend, { log, pause });
  storages.push(storage);
  return storage;
}
const counts = (storage = storageWith(secrets()), { allowPlaintext = false } = {}): SecureJsonFile<number> =>
  new SecureJsonFile({
    allowPlaintext,
    filePath: file,
    storage,
    parse: (data) => (typeof data === 'number' ? data : undefined),
    // Adding makes a union visible: 5 set aside and 1 saved later give 6, while a lost half would
    // give 1 or 5.
    unite: (earlier, newer) => earlier + newer,
    log,
  });
/**
 * Nothing stored counts as 0, so a result of 1 shows that no earlier value was taken over.
 */
const plusOne = (value: number | undefined): number => (value ?? 0) + 1;

beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-storage-'));
  file = path.join(folder, 'data', 'count.json');
  logged = [];
  storages = [];
});
afterEach(async () => {
  // What is still being saved behind an answer would bring the folder back.
  await Promise.all(storages.map((storage) => storage.settle()));
  await rm(folder, { recursive: true, force: true });
});

test('a value lies on disk encrypted, for its owner only, and comes back', async () => {
  expect(await counts().read()).toBeUndefined();
  expect(await counts().write(12)).toBe(true);
  expect(await readFile(file, 'latin1')).toBe(`${header}me:${hex('12')}`);
  // Windows keeps the folder to its owner instead.
  if (process.platform !== 'win32') expect((await stat(file)).mode & 0o777).toBe(0o600);
  // The copy that was written before the renaming must be gone as well.
  expect(await readdir(path.dirname(file))).toEqual(['count.json']);
  expect(await counts().read()).toBe(12);
});

test.each([
  ['{"plain":1}', 'it is not an encrypted file of this app'],
  [header, 'it holds no encrypted data'],
  [
    `${header}you:${hex('12')}`,
    "this account's key cannot decrypt it: written by another account or computer, or changed",
  ],
  [`${header}me:${hex('}')}`, 'its decrypted content is not JSON'],
])('the file %j reads as empty and is replaced by the next save', async (content, reason) => {
  // The folder of the file is otherwise made by the first save, so a test that writes the file by
  // hand has to create it.
  await mkdir(path.dirname(file));
  await writeFile(file, content);
  const count = counts();
  expect(await count.read()).toBeUndefined();
  expect(logged).toEqual([`count.json cannot be used: ${reason}.`]);
  expect(await count.update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(1);
});

test('a plain file is taken where the caller allows it, and encrypted at once', async () => {
  await mkdir(path.dirname(file));
  await writeFile(file, '7');
  const storage = storageWith(secrets());
  expect(await counts(storage, { allowPlaintext: true }).read()).toBe(7);
  // The read answers before the encrypted version is written; without settling, the plain 7 could
  // still be on disk.
  await storage.settle();
  expect(await readFile(file, 'latin1')).toBe(`${header}me:${hex('7')}`);
});

test('a file that cannot be read for a moment is waited for', async () => {
  await counts().write(5);
  const away = `${file}.away`;
  await rename(file, away);
  // A folder in the file's place makes reading fail with EISDIR. The pause then puts the real file
  // back, so that the next try finds 5 and the update saves 6.
  await mkdir(file);
  const storage = storageWith(secrets(), async () => {
    await rm(file, { recursive: true, force: true });
    await rename(away, file).catch(() => undefined);
  });
  expect(await counts(storage).update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(6);
});

test('a key that is out of reach for a moment costs nobody the file', async () => {
  await counts().write(5);
  let failures = 2;
  const steady = secrets();
  const shaky = secrets({
    // The first two calls are rejected and the third decrypts. The update therefore still gets the
    // 5, and nothing is logged.
    decrypt: (bytes) => (failures-- > 0 ? Promise.reject(new Error('busy')) : steady.decrypt(bytes)),
  });
  expect(await counts(storageWith(shaky)).update(plusOne)).toBe(true);
  expect([await counts().read(), logged]).toEqual([6, []]);
});

test('a file that stays unreadable fails the calls, is never overwritten, and is read afresh by the next call', async () => {
  await counts().write(5);
  const away = `${file}.away`;
  await rename(file, away);
  await mkdir(file);
  const count = counts();
  // Each call must go to the disk again, since a failed load is not kept as the value. All three
  // kinds of call fail before they write, so the 5 is still there when the file is back.
  for (const call of [() => count.read(), () => count.update(plusOne), () => count.transaction(plusOne)]) {
    await expect(call()).rejects.toThrow('EISDIR');
  }
  await rm(file, { recursive: true });
  await rename(away, file);
  expect(await count.update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(6);
});

test('a file whose key is out of reach for long is never overwritten, and read by the next call that gets it', async () => {
  await counts().write(5);
  // Only its text tells this error from the 'no key' of the tests below. There the call goes on
  // without the old value; here it has to fail, and the file stays where it is.
  const late = new Error('Encryption is temporarily unavailable. Please try again.');
  let isLate = true;
  const keyring = secrets();
  const decrypt: SecretBackend['decrypt'] = (bytes) => (isLate ? Promise.reject(late) : keyring.decrypt(bytes));
  const count = counts(storageWith(secrets({ decrypt })));
  await expect(count.update(plusOne)).rejects.toThrow(late);
  isLate = false;
  expect(await count.update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(6);
});

/**
 * Can encrypt but not decrypt: such a run saves its own value, yet cannot open what the run before
 * it left.
 */
const keyless = (): SecureStorage => storageWith(secrets({ decrypt: () => Promise.reject(new Error('no key')) }));
const names = (storage = storageWith(secrets())): SecureJsonFile<string> =>
  new SecureJsonFile({
    filePath: file,
    storage,
    parse: (data) => (typeof data === 'string' ? data : undefined),
    unite: (earlier, newer) => `${earlier} ${newer}`,
    log,
  });

test('however many starts find no key, all that was saved is held together at the next that has one', async () => {
  // Every run after the first meets a file it cannot open. With twelve of them the order is tested
  // beyond ten: run-10 has to come after run-2, not after run-1.
  const all = Array.from({ length: 12 }, (_, run) => `run-${run}`);
  for (const name of all) expect(await names(keyless()).write(name)).toBe(true);
  const storage = storageWith(secrets());
  expect(await names(storage).read()).toBe(all.join(' '));
  // Reading already gives the united value; only after settling is it saved in the one file and
  // are the files set aside gone.
  await storage.settle();
  expect([await names().read(), await readdir(path.dirname(file))]).toEqual([all.join(' '), ['count.json']]);

  for (const name of all) await names(keyless()).write(name);
  // Removing needs no key and takes what was set aside too, otherwise old values would come back
  // at a later start.
  await names(keyless()).remove();
  expect(await readdir(path.dirname(file))).toEqual([]);
});

test('what only another key opens waits for it, also while this one opens the rest', async () => {
  // One start of the app under a user's key: it answers what it could read at first, then appends
  // its letter and waits until that is on disk.
  const run = async (user: string, name: string): Promise<string | undefined> => {
    const storage = storageWith(secrets({}, user));
    const saved = names(storage);
    const known = await saved.read();
    await saved.update((value = '') => `${value}${name}`);
    await storage.settle();
    return known;
  };
  await run('me', 'a');
  // The spare key cannot open 'a' and begins with 'b', then reads its own 'b' and makes it 'bc'.
  // The first key gets its 'a' back and makes it 'ad'. The next two runs read just these, so
  // neither key has destroyed what the other one saved.
  expect([await run('spare', 'b'), await run('spare', 'c'), await run('me', 'd')]).toEqual([undefined, 'b', 'a']);
  expect([await run('spare', 'e'), await run('me', 'f')]).toEqual(['bc', 'ad']);
});

test('what was set aside by a run that crashed before it saved anything comes back', async () => {
  await counts().write(5);
  // This is the state after a crash between setting the file aside and saving a new one: the 5
  // lies only under the other name. The run without a key saves 1 beside it, and the next one with
  // a key adds them to 6.
  await rename(file, `${file}.unreadable`);
  expect(await counts(keyless()).read()).toBeUndefined();
  expect(await counts(keyless()).update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(6);
});

test('what could not be saved is tried once more before the app goes, unless it was removed', async () => {
  let isFull = true;
  const steady = secrets();
  const encrypt: SecretBackend['encrypt'] = (text) =>
    isFull ? Promise.reject(new Error('ENOSPC')) : steady.encrypt(text);
  const storage = storageWith(secrets({ encrypt }));
  const count = counts(storage);
  expect([await count.update(plusOne), await count.update(plusOne)]).toEqual([false, false]);
  // The disk is still full, so this try fails too. The value must stay marked as unsaved, or the
  // next settling would have nothing to write.
  await storage.settle();
  isFull = false;
  await storage.settle();
  expect(await counts().read()).toBe(2);

  isFull = true;
  await count.update(plusOne);
  // Removing sets the value in memory to undefined. The later try hands on the value it finds, and
  // undefined means that nothing is saved, so the file does not return.
  await count.remove();
  isFull = false;
  await storage.settle();
  expect(await readdir(path.dirname(file))).toEqual([]);
});

test('quick changes apply one after the other', async () => {
  const count = counts();
  // The transaction has to see the 2 that the updates before it left, although none of the calls
  // waits for another. It answers nothing, hence the undefined.
  expect(await Promise.all([count.update(plusOne), count.update(plusOne), count.transaction(plusOne)])).toEqual([
    true,
    true,
    undefined,
  ]);
  expect([await count.read(), await counts().read()]).toEqual([3, 3]);
});

test('changes that come while a save waits are saved with it', async () => {
  const saves: string[] = [];
  const steady = secrets();
  const encrypt: SecretBackend['encrypt'] = (text) => {
    saves.push(text);
    return steady.encrypt(text);
  };
  const count = counts(storageWith(secrets({ encrypt })));
  const all = await Promise.all(Array.from({ length: 20 }, () => count.update(plusOne)));
  expect(all).not.toContain(false);
  expect([saves.at(-1), await counts().read()]).toEqual(['20', 20]);
  // A change that comes before the waiting save begins replaces that save's value and shares its
  // answer. How many saves this makes depends on timing, so only a limit is checked; the last one
  // must hold 20.
  expect(saves.length).toBeLessThan(5);
  expect(await count.update(() => undefined)).toBe(false);
  expect(saves.at(-1)).toBe('20');
});

test('settling waits also for changes that have not reached the disk yet', async () => {
  const storage = storageWith(secrets());
  const count = counts(storage);
  void count.update(plusOne);
  void count.transaction(plusOne);
  void count.update(plusOne);
  await storage.settle();
  expect(await counts().read()).toBe(3);

  // This update is called only after the transaction has ended, so it is in no queue yet when
  // settling begins. Settling has to notice it all the same: 3 and two more make 5.
  void count
    .transaction(plusOne)
    .finally(() => undefined)
    .then(() => count.update(plusOne));
  await storage.settle();
  expect(await counts().read()).toBe(5);
});

test('removing stops the changes that wait, and later ones begin from nothing', async () => {
  const count = counts();
  await count.write(5);
  // Nothing is awaited until all three calls are made. Both changes note the number of removals
  // when they are called, and remove raises it before either gets its turn: the update answers
  // false, the transaction fails.
  const waiting = count.update(plusOne);
  const transaction = count.transaction(plusOne);
  const removing = count.remove();
  expect(await waiting).toBe(false);
  await expect(transaction).rejects.toThrow('The local data were removed.');
  await removing;
  expect(await readdir(path.dirname(file))).toEqual([]);
  expect(await count.update(plusOne)).toBe(true);
  expect(await counts().read()).toBe(1);
});

test('a transaction that its guard stops, or that cannot be saved, changes nothing', async () => {
  const count = counts();
  await count.write(5);
  const stop = (): never => {
    throw new Error('Another account.');
  };
  await expect(count.transaction(plusOne, stop)).rejects.toThrow('Another account.');
  // Here the guard lets the change pass and the encryption fails. The new value may not reach
  // memory or disk, so both still hold 5.
  const failing = storageWith(secrets({ encrypt: () => Promise.reject(new Error('no')) }));
  await expect(counts(failing).transaction(plusOne)).rejects.toThrow('no');
  expect([await count.read(), await counts().read()]).toEqual([5, 5]);
});

test.each([
  ['a backend that protects nothing', secrets({ name: () => 'basic_text' })],
  ['a backend that fails', secrets({ isAvailable: () => Promise.reject(new Error('broken')) })],
])('with %s the value lives in memory only', async (_name, backend) => {
  const storage = storageWith(backend);
  const count = counts(storage);
  expect([await count.update(plusOne), await count.update(plusOne), await count.read()]).toEqual([false, false, 2]);
  await expect(count.transaction(plusOne)).rejects.toThrow('Encryption by the operating system is not available.');
  // A second file on the same storage meets the same lack, but the message is logged once for the
  // storage, not for each file.
  await counts(storage).read();
  expect(await readdir(folder)).toEqual([]);
  expect(logged).toEqual([
    'Encryption by the operating system is not available: encrypted files are neither read nor written.',
  ]);
});

test('a file of an outdated key is written again', async () => {
  await counts().write(5);
  const saves: string[] = [];
  const rotated = storageWith(
    secrets({
      decrypt: () => Promise.resolve({ result: '5', shouldReEncrypt: true }),
      encrypt: (text) => {
        saves.push(text);
        return Promise.resolve(Buffer.from(text));
      },
    }),
  );
  const count = counts(rotated);
  expect(await count.read()).toBe(5);
  await count.update((value) => value ?? 0);
  // The first save is the one that reading starts by itself because of the outdated key, the
  // second comes from the update, which saves even an unchanged value.
  expect(saves).toEqual(['5', '5']);
});
