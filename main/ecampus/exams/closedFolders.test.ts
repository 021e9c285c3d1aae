import { expect, test } from 'vitest';
import { closedSince, isGone } from './closedFolders';

const minute = 60_000;
const now = 1_000 * minute;

test.each([
  ['for the first time', undefined, now],
  ['for less than an hour', now - 59 * minute, now - 59 * minute],
  ['for an hour', now - 60 * minute, 7],
  ['for an hour, and in the next search', 7, 6],
  ['for an hour, and in the searches of a week', 1, 0],
  ['for good', 0, 0],
  ['since a time to come, as the clock was set back', now + 90 * minute, now],
])('what is closed %s', (_, before, since) => {
  expect(closedSince(['7'], { now }, before === undefined ? {} : { 7: before })).toEqual({ 7: since });
});

test('what is closed each time is gone on the fourth morning for who looks only once a day', () => {
  const day = 24 * 60 * minute;
  let closed = closedSince(['7'], { now });
  const seen = [1, 2, 3].map((days) => {
    closed = closedSince(['7'], { now: now + days * day, last: now + (days - 1) * day }, closed);
    return isGone({ refIds: [], foundAt: 0, closedSince: closed }, '7');
  });
  expect(seen).toEqual([false, false, true]);
});
