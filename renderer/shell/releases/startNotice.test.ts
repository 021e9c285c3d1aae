import { beforeEach, expect, test } from 'vitest';
import { compareVersions } from './compareVersions';
import { markVersionSeen, startNotice } from './startNotice';

beforeEach(() => localStorage.clear());

test('versions are compared number by number', () => {
  for (const [one, other, result] of [
    ['2.7.1', '2.7.1-beta.2', 0],
    ['2.10.0', '2.9.9', 1],
    ['2.7', '2.7.0', 0],
    ['2.7', '2.7.1', -1],
    ['x.1', '0.1', 0],
  ] as const) {
    expect([one, other, compareVersions(one, other)]).toEqual([one, other, result]);
  }
});

test('the start tells what is new since the highest version that has run here', () => {
  expect(startNotice('2.7.1')).toBe('welcome');
  for (const [seen, running, notice] of [
    ['2.5.0', '2.7.1', 'releaseNotes'],
    ['2.7.0', '2.7.1', 'releaseNotes'],
    ['2.7.1', '2.7.2', null],
    ['2.7.1', '2.7.1', null],
    ['2.7.1', '2.5.0', null],
  ] as const) {
    localStorage.clear();
    markVersionSeen(seen);
    expect([seen, running, startNotice(running)]).toEqual([seen, running, notice]);
  }
  markVersionSeen('2.5.0');
  expect(localStorage.getItem('tovilo.lastSeenVersion')).toBe('2.7.1');
});
