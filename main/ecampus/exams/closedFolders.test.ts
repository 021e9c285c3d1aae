import { expect, test } from 'vitest';
import { closedSince } from './closedFolders';

const minute = 60_000;
const now = 1_000 * minute;

test.each([
  ['for the first time', undefined, now],
  ['for less than an hour', now - 59 * minute, now - 59 * minute],
  ['for an hour', now - 60 * minute, 0],
  ['for good', 0, 0],
  ['since a time to come, as the clock was set back', now + 90 * minute, now],
])('what is closed %s', (_, before, since) => {
  expect(closedSince(['7'], now, before === undefined ? {} : { 7: before })).toEqual({ 7: since });
});
