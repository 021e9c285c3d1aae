/*
 * Checks that withReportDays keeps two trimmed lines per day and 84 days at most.
 */
import { expect, test } from 'vitest';
import { withReportDays } from './reportDayLines';

const days = Array.from({ length: 84 }, (_, at) => ({ date: `day ${at}`, lines: [' ', ' one ', 'two', 'three'] }));

test('the days read longest ago are forgotten', () => {
  const known = withReportDays(new Map(), days);
  expect(known.get('day 0')).toEqual(['one', 'two']);
  // Day 0 is read again and moves to the end, so day 1 is dropped.
  const next = withReportDays(known, [
    { date: 'day 0', lines: [] },
    { date: 'new', lines: ['one'] },
  ]);
  expect([next.size, next.get('day 0'), next.has('day 1')]).toEqual([84, [], false]);
});
