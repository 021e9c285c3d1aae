import { expect, test } from 'vitest';
import { closedSince, isGone } from './closedFolders';

const minute = 60_000;
const day = 24 * 60 * minute;
const today = 20_000;
const now = today * day;

test.each([
  ['for the first time', undefined, now],
  ['for less than an hour', now - 59 * minute, now - 59 * minute],
  ['for an hour', now - 60 * minute, today],
  ['for days', today - 3, today - 3],
  ['since a time to come, as the clock was set back', now + 90 * minute, now],
])('what is closed %s', (_, before, since) => {
  expect(closedSince(['7'], { now }, before === undefined ? {} : { 7: before })).toEqual({ 7: since });
});

test('what is closed each time is gone on the fourth morning for who looks only once a day', () => {
  let closed = closedSince(['7'], { now });
  const seen = [1, 2, 3].map((days) => {
    closed = closedSince(['7'], { now: now + days * day, last: now + (days - 1) * day }, closed);
    return isGone({ refIds: [], foundAt: 0, closedSince: closed }, '7');
  });
  expect(seen).toEqual([false, false, true]);
});
