import { existsSync } from 'node:fs';
import { mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { replaceFile } from './replaceFile';
import { SecureStorage, type SecretBackend } from './secureStorage';

vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  return { ...real, rename: vi.fn(real.rename), rm: vi.fn(real.rm) };
});

const held = Object.assign(new Error('EBUSY'), { code: 'EBUSY' });
const pause = () => Promise.resolve();
const secrets: SecretBackend = {
  name: () => 'test',
  isAvailable: () => Promise.resolve(true),
  encrypt: (text) => Promise.resolve(Buffer.from(text)),
  decrypt: (bytes) => Promise.resolve({ result: bytes.toString(), shouldReEncrypt: false }),
};
let folder: string;
let file: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-held-'));
  file = path.join(folder, 'notes.json');
  await writeFile(file, 'old');
});
afterEach(() => rm(folder, { recursive: true }));

test("a person's file that another program holds stays as it is, or is replaced once it is free", async () => {
  vi.mocked(rename).mockRejectedValue(held);
  await expect(replaceFile(file, Buffer.from('new'), { pause })).rejects.toThrow('notes.json could not be replaced');
  expect([await readFile(file, 'utf8'), await readdir(folder)]).toEqual(['old', ['notes.json']]);
  vi.mocked(rename).mockReset().mockRejectedValueOnce(held);
  await replaceFile(file, Buffer.from('new'), { pause });
  expect([await readFile(file, 'utf8'), await readdir(folder)]).toEqual(['new', ['notes.json']]);
});

test('a new copy that a virus scanner does not let go is written over the old file directly', async () => {
  vi.mocked(rename).mockRejectedValue(held);
  vi.mocked(rm).mockRejectedValueOnce(held);
  const storage = new SecureStorage(secrets, { log: expect.unreachable, pause });
  await storage.encryptAndSave(file, 'new');
  expect(await readFile(file, 'utf8')).toBe('Tovilo:safeStorage:v1\n"new"');
});

test('a file that another program holds for a moment is removed all the same', async () => {
  vi.mocked(rm).mockRejectedValueOnce(held).mockRejectedValueOnce(held);
  const paused = vi.fn(pause);
  await new SecureStorage(secrets, { log: expect.unreachable, pause: paused }).remove(file);
  expect([existsSync(file), paused.mock.calls.length]).toEqual([false, 2]);
});
