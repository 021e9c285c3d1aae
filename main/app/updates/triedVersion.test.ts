/*
 * Tests what TriedVersion makes of a kept note, and what it does when the marker itself fails. The
 * first marker is a plain object over one variable, so each case sees both the answer of find and
 * what is left of the note.
 */
import { expect, test } from 'vitest';
import { TriedVersion } from './triedVersion';

test.each([
  ['2.8.0', { version: '2.8.0', told: false }, '2.8.0'],
  ['2.8.0 told', { version: '2.8.0', told: true }, '2.8.0 told'],
  ['2.7.1', undefined, undefined],
  // Cut off by a power cut.
  ['', undefined, undefined],
])('version 2.7.1 finds %j and knows what is still not installed', (kept, found, left) => {
  let note: string | undefined = kept;
  const marker = {
    set: (text = '') => (note = text),
    clear: () => (note = undefined),
    exists: () => note !== undefined,
    note: () => note ?? '',
  };
  // The log is called only for a caught failure, so expect.unreachable fails the case if find runs
  // into one.
  const tried = new TriedVersion({ marker, running: '2.7.1', log: expect.unreachable });
  expect([tried.find(), note]).toEqual([found, left]);
});

test('a file that cannot be read or written stops no start, but the installer', () => {
  const held = (): never => {
    throw new Error('EBUSY');
  };
  const marker = { set: held, clear: held, exists: () => true, note: held };
  const tried = new TriedVersion({ marker, running: '2.7.1', log: () => undefined });
  expect(tried.find()).toBeUndefined();
  tried.told('2.8.0');
  tried.forget();
  expect(() => tried.starts('2.8.0')).toThrow('EBUSY');
});
