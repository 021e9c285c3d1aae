/*
 * Checks that saved copies can be found again, by a token or by the course item they belong to, as
 * long as the account and the file are unchanged. follow() sets the account on screen, record()
 * gives out a token for a file, and byToken() and local() lead back to its path. Real files in a
 * temporary folder are used, because changing one has to end its token.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CourseDownloads } from './courseDownloads';

const item = { id: '7', type: 'file', title: 'Skript', updatedAt: '12.03.2026 10:15' };

let folder: string;
beforeEach(async () => void (folder = await mkdtemp(path.join(tmpdir(), 'tovilo-copies-'))));
afterEach(() => rm(folder, { recursive: true }));

async function save(name: string): Promise<string> {
  const file = path.join(folder, name);
  await writeFile(file, name);
  return file;
}

test('a copy opens by its token while it is as it was saved, for the account that saved it', async () => {
  const downloads = new CourseDownloads();
  downloads.follow(1);
  const [first, second] = [await save('Skript.pdf'), await save('Skript (1).pdf')];
  const one = (await downloads.record(1, item, first)) ?? '';
  const two = (await downloads.record(1, item, second)) ?? '';
  expect([await downloads.byToken(1, one), await downloads.byToken(1, two)]).toEqual([first, second]);
  // Both tokens still work, but for the item itself the latest copy counts.
  expect(await downloads.local(1, item)).toBe(second);
  // A trainer has replaced the file since.
  expect(await downloads.local(1, { ...item, updatedAt: '13.03.2026 08:00' })).toBeUndefined();

  await writeFile(first, 'My own notes');
  expect(await downloads.byToken(1, one)).toBeUndefined();
  // Following the same account again keeps its tokens; a change of account drops them, and coming
  // back does not restore them.
  downloads.follow(1);
  expect(await downloads.byToken(1, two)).toBe(second);
  downloads.follow(2);
  downloads.follow(1);
  expect([await downloads.byToken(1, two), await downloads.local(1, item)]).toEqual([undefined, undefined]);
});

test('only files of the account on screen get a token, also when another signs in meanwhile', async () => {
  const file = await save('Skript.pdf');
  const downloads = new CourseDownloads();
  downloads.follow(1);
  // A folder is no file, so it gets no token.
  expect(await downloads.record(1, item, folder)).toBeUndefined();
  expect(await downloads.record(1, item, path.join(folder, 'missing'))).toBeUndefined();
  const late = downloads.record(1, item, file);
  // The account changes before the record is finished, so no token may come of it.
  downloads.follow(2);
  expect(await late).toBeUndefined();
});

test('the latest 128 copies can be opened', async () => {
  const file = await save('Skript.pdf');
  const downloads = new CourseDownloads();
  downloads.follow(1);
  const tokens: string[] = [];
  for (let id = 0; id < 129; id++) tokens.push((await downloads.record(1, { ...item, id: `${id}` }, file)) ?? '');
  // The 129th record pushed out only the oldest token; its item is still found by local().
  expect(await downloads.byToken(1, tokens[0] ?? '')).toBeUndefined();
  expect(await downloads.byToken(1, tokens[1] ?? '')).toBe(file);
  expect(await downloads.local(1, { ...item, id: '0' })).toBe(file);
});
