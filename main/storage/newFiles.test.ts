import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { NewFiles } from './newFiles';

let folder: string;
beforeEach(async () => void (folder = await mkdtemp(path.join(tmpdir(), 'tovilo-files-'))));
afterEach(() => rm(folder, { recursive: true }));

async function* body(text: string, failure?: Error): AsyncGenerator<Uint8Array> {
  yield await Promise.resolve(Buffer.from(text));
  if (failure) throw failure;
}

const numbers = Array.from({ length: 20 }, (_, number) => number);
const names = ['Plan.pdf', ...numbers.slice(1).map((number) => `Plan (${number}).pdf`)];

test('files named alike that start together all stay, also when other programs save there', async () => {
  // Programs know nothing of the names that others are about to take.
  const saved = await Promise.all(numbers.map((number) => new NewFiles().write(folder, 'Plan.pdf', body(`${number}`))));
  expect((await readdir(folder)).sort()).toEqual([...names].sort());
  expect(await Promise.all(saved.map((file) => readFile(file, 'utf8')))).toEqual(numbers.map(String));
});

test('a name is held until its file is there, and free again when nothing came', () => {
  const files = new NewFiles();
  const held = numbers.map(() => files.hold(folder, 'Plan.pdf'));
  expect(held.map((one) => path.basename(one.path))).toEqual(names);
  expect(path.basename(files.hold(folder, 'PLAN.pdf').path)).toBe('PLAN (20).pdf');
  held[3]?.release();
  expect(path.basename(files.hold(folder, 'Plan.pdf').path)).toBe('Plan (3).pdf');
});

test('what breaks off leaves nothing, and takes nothing with it', async () => {
  const files = new NewFiles();
  await files.write(folder, 'Plan.pdf', body('whole'));
  await expect(files.write(folder, 'Plan.pdf', body('ha', new Error('Gone.')))).rejects.toThrow('Gone.');
  await expect(files.write(path.join(folder, 'missing'), 'Plan.pdf', body('all'))).rejects.toThrow('ENOENT');
  expect(await readdir(folder)).toEqual(['Plan.pdf']);
});

test('each folder is a new one', async () => {
  const make = (): Promise<string> => new NewFiles().makeFolder(folder, 'Kap. 1');
  await Promise.all([make(), make(), make()]);
  expect((await readdir(folder)).sort()).toEqual(['Kap. 1', 'Kap. 1 (1)', 'Kap. 1 (2)']);
});
