/*
 * Tests the note's whole way through a real file: written by writeHandoff, read back by
 * takeHandoff, and gone afterwards whether it was accepted or not. The cases share one temporary
 * folder, which holds the bridge's folder and a link to it under a second name. The clock is
 * passed in, so ages don't depend on when the tests run.
 */
import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { takeHandoff, writeHandoff, type HandoffNote } from './note';

let folder: string;
let bridge: string;
beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-note-'));
  bridge = path.join(folder, 'tovilo-update');
  await mkdir(bridge);
  // The link stands in for a short Windows name, so both paths lead to one real folder. The
  // junction type matters on Windows alone, where it needs no special rights.
  await symlink(bridge, path.join(folder, 'SHORT~1'), 'junction');
});
afterAll(() => rm(folder, { recursive: true, force: true }));

const now = Date.UTC(2026, 9, 5, 8);
const minute = 60_000;
const note: HandoffNote = {
  schema: 1,
  at: now - minute,
  version: '2.8.0',
  hidden: false,
  minimized: false,
  focused: true,
  bounds: { x: -40, y: 12, width: 1280, height: 800 },
  maximized: false,
  marker: null,
};
/**
 * Sixteen hexadecimal digits after the prefix, as the pattern in note.ts demands.
 */
const marker = 'marker-0123456789abcdef';

/**
 * Takes unknown content, so that the cases can write notes that the type forbids. Writing also
 * creates the missing data folder.
 */
async function taken(content: unknown): Promise<HandoffNote | undefined> {
  const file = path.join(folder, 'data', 'update-handoff.json');
  await writeHandoff(file, content as HandoffNote);
  const found = await takeHandoff(file, now, bridge);
  expect(existsSync(file)).toBe(false);
  return found;
}

test('the next start finds the note once, with the marker where it looks for it', async () => {
  expect(await taken(note)).toEqual(note);
  // The same folder under the other of its two names.
  const known = { ...note, bounds: null, marker: path.join(folder, 'SHORT~1', marker) };
  // The marker comes back under the folder's name that the reader passed in, not the one that was
  // written.
  expect(await taken(known)).toEqual({ ...known, marker: path.join(bridge, marker) });
  const rounded = { ...note, bounds: { x: 0.4, y: 0.6, width: 1279.7, height: 800 } };
  expect((await taken(rounded))?.bounds).toEqual({ x: 0, y: 1, width: 1280, height: 800 });
  expect(await takeHandoff(path.join(folder, 'none.json'), now, bridge)).toBeUndefined();
});

// Each case spoils one thing in a valid note. The ages lie just past the limits: 11 minutes where
// 10 are allowed, and 2 ahead where 1 is.
test.each<[why: string, content: unknown]>([
  ['too old', { ...note, at: now - 11 * minute }],
  ['from the future', { ...note, at: now + 2 * minute }],
  ['of another form', { ...note, schema: 2 }],
  ['without a version', { ...note, version: '' }],
  ['of a window too small to be one', { ...note, bounds: { x: 0, y: 0, width: 100, height: 800 } }],
  ['of a window nowhere', { ...note, bounds: { x: null, y: 0, width: 1280, height: 800 } }],
  ['naming a file outside the bridge', { ...note, marker: path.join(path.sep, 'etc', marker) }],
  ['naming another file of the bridge', { ...note, marker: path.join('tovilo-update', marker) }],
  ['naming something else', { ...note, marker: true }],
  ['nothing of the kind', ['note']],
])('a note %s is ignored', async (_why, content) => {
  expect(await taken(content)).toBeUndefined();
});

test('a note that broke off is ignored', async () => {
  const file = path.join(folder, 'broken.json');
  await writeFile(file, '{"schema": 1, "at"');
  // The file is removed before it is parsed, so broken JSON doesn't stay for another start.
  expect(await takeHandoff(file, now, bridge)).toBeUndefined();
  expect(existsSync(file)).toBe(false);
});
