import { existsSync } from 'node:fs';
import { mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test, vi } from 'vitest';
import { SecureStorage, type SecretBackend } from './secureStorage';

vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof import('node:fs/promises')>();
  return { ...real, rename: vi.fn(real.rename), rm: vi.fn(real.rm) };
});

const secrets: SecretBackend = {
  name: () => 'test',
  isAvailable: () => Promise.resolve(true),
  encrypt: (text) => Promise.resolve(Buffer.from(text)),
  decrypt: (bytes) => Promise.resolve({ result: bytes.toString(), shouldReEncrypt: false }),
};
const held = Object.assign(new Error('EBUSY'), { code: 'EBUSY' });

test('a file that another program holds for a moment is removed all the same', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-held-'));
  vi.mocked(rm).mockRejectedValueOnce(held).mockRejectedValueOnce(held);
  const pause = vi.fn(() => Promise.resolve());
  await new SecureStorage(secrets, { log: expect.unreachable, pause }).remove(folder);
  expect([existsSync(folder), pause.mock.calls.length]).toEqual([false, 2]);
});

test('a new copy that a virus scanner does not let go is written over the old file directly', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'tovilo-held-'));
  const file = path.join(folder, 'notes.json');
  await writeFile(file, 'old');
  vi.mocked(rename).mockRejectedValue(held);
  vi.mocked(rm).mockRejectedValueOnce(held);
  const storage = new SecureStorage(secrets, { log: expect.unreachable, pause: () => Promise.resolve() });
  await storage.encryptAndSave(file, 'new');
  expect(await readFile(file, 'utf8')).toBe('Tovilo:safeStorage:v1\n"new"');
  await rm(folder, { recursive: true });
});
