/*
 * Checks both sides of each boundary: 3,599,999 ms loses its hour part, and 300,000 ms is still
 * normal while one millisecond less is low.
 */
import { expect, test } from 'vitest';
import { formatRemaining } from './formatRemaining';
import { timeTone } from './timeTone';

test.each([
  [3_600_000, '1:00:00'],
  [3_599_999, '59:59'],
  [36_065_000, '10:01:05'],
  [999, '00:00'],
  [-5000, '00:00'],
  [NaN, '00:00'],
])('%d ms are shown as %s', (ms, text) => expect(formatRemaining(ms)).toBe(text));

test.each([
  [undefined, 'normal'],
  [300_000, 'normal'],
  [299_999, 'low'],
  [0, 'up'],
])('with %s ms left the time is %s', (ms, tone) => expect(timeTone(ms)).toBe(tone));
