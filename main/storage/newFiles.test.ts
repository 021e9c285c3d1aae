/*
 * Checks how NewFiles and uniqueFilePath choose names when several files want the same one, and
 * what is left in the folder when a write fails or is discarded. The tests work in a real
 * temporary folder made anew for each, except the one on long names, which replaces the look at
 * the disk with a counter.
 */
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { uniqueFilePath } from './downloads';
import { NewFiles } from './newFiles';

// Chance gives two files on their way the same name now and then: here it always does.
vi.mock('node:crypto', () => {
  let asked = 0;
  // Calls 0 and 1 get bytes of 0, calls 2 and 3 bytes of 1, and so on, so neighbouring calls
  // collide. The counter runs on across the tests.
  return { randomBytes: (size: number) => Buffer.alloc(size, Math.floor(asked++ / 2)) };
});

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
  // Each returned path must still hold its own writer's number, which shows that no file was
  // written over another.
  expect(await Promise.all(saved.map((file) => readFile(file, 'utf8')))).toEqual(numbers.map(String));
});

test('a name is kept for its file until that is whole, and free again when nothing came', async () => {
  const files = new NewFiles();
  // The second name differs only in case, which some file systems treat as the same name.
  const begun = ['Plan.pdf', 'PLAN.pdf', 'Plan.pdf'].map((name) => files.begin(folder, name));
  for (const { path: place } of begun) await writeFile(place, 'half');
  // No program takes any of it for the file.
  expect((await readdir(folder)).filter((name) => !name.endsWith('.part'))).toEqual([]);
  await begun[1]?.discard();
  const [, , third] = begun;
  // No Plan.pdf exists yet, but the name is still kept for the first file, so the third gets
  // number 1.
  expect(path.basename((await third?.finish()) ?? '')).toBe('Plan (1).pdf');
  // Another program was quicker.
  await writeFile(path.join(folder, 'Plan.pdf'), 'theirs');
  // The kept name has meanwhile been taken on disk and number 1 is in use, so the first file moves
  // on to 2 instead of replacing theirs.
  expect(path.basename((await begun[0]?.finish()) ?? '')).toBe('Plan (2).pdf');
  expect((await readdir(folder)).sort()).toEqual(['Plan (1).pdf', 'Plan (2).pdf', 'Plan.pdf']);
  expect(await readFile(path.join(folder, 'Plan.pdf'), 'utf8')).toBe('theirs');
});

test('a name is shortened where no program would open its path, always before its ending, and only there', () => {
  const deep = path.join('/home', 'x'.repeat(150));
  const long = 'Ü'.repeat(120);
  const nameIn = (place: string, name: string, taken = 0): string => {
    // The first `taken` candidates count as occupied: with 1, the plain name is refused and "(1)"
    // is accepted.
    let asked = 0;
    return path.basename(uniqueFilePath(place, name, () => asked++ < taken));
  };
  expect(nameIn('/home', `${long}.pdf`)).toBe(`${long}.pdf`);
  // The folder has 156 signs. With the separator, 249 leaves 92 for the PDF's name, 88 of them
  // before ".pdf"; 218 leaves 61, of which 56 come before ".xlsx".
  expect([`${long}.pdf`, `${long}.xlsx`].map((name) => path.join(deep, nameIn(deep, name)).length)).toEqual([249, 218]);
  expect(nameIn(deep, `${long}.xlsx`, 1)).toMatch(/^Ü+ \(1\)\.xlsx$/);
  // Cutting at 88 signs would end the name in a dot, which is dropped too, so 87 remain.
  expect(nameIn(deep, `${'a'.repeat(87)}. ${long}.pdf`)).toBe(`${'a'.repeat(87)}.pdf`);
});

test('what breaks off leaves nothing, and takes nothing with it', async () => {
  const files = new NewFiles();
  await files.write(folder, 'Plan.pdf', body('whole'));
  // The body fails after its first two letters, so something may already have been written that
  // has to go.
  await expect(files.write(folder, 'Plan.pdf', body('ha', new Error('Gone.')))).rejects.toThrow('Gone.');
  await expect(files.write(path.join(folder, 'missing'), 'Plan.pdf', body('all'))).rejects.toThrow('ENOENT');
  expect(await readdir(folder)).toEqual(['Plan.pdf']);
});

test('each folder is a new one', async () => {
  // Separate instances share no memory of kept names, so the folders on disk have to settle who
  // gets which. The dot in the name starts no extension: the number goes at the very end.
  const make = (): Promise<string> => new NewFiles().makeFolder(folder, 'Kap. 1');
  await Promise.all([make(), make(), make()]);
  expect((await readdir(folder)).sort()).toEqual(['Kap. 1', 'Kap. 1 (1)', 'Kap. 1 (2)']);
});
