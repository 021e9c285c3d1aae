import { expect, test } from 'vitest';
import { GraphPause, pauseMs } from './graphPause';

const now = Date.parse('2026-03-04T10:00:00Z');

test.each([
  ['120', 120_000],
  ['2.128', 2128],
  ['0', 1000],
  ['7200', 3_600_000],
  ['Wed, 04 Mar 2026 10:00:30 GMT', 30_000],
  ['Wed, 04 Mar 2026 09:00:00 GMT', 1000],
  ['later', undefined],
  [null, undefined],
])('"Retry-After: %s" means %s ms', (header, ms) => {
  expect(pauseMs(header, now)).toBe(ms);
});

test('nothing is asked until the time is over', () => {
  let at = 0;
  const pause = new GraphPause(() => at);
  expect(pause.isOn()).toBe(false);
  pause.take('5');
  expect(pause.isOn()).toBe(true);
  at = 5000;
  expect(pause.isOn()).toBe(false);
  pause.take(null);
  at = 64_999;
  expect([pause.isOn(), pause.failure]).toEqual([true, 'busyForAMinute']);
  at = 65_000;
  expect(pause.isOn()).toBe(false);
});
