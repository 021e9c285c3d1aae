/*
 * Pins which obstacle wins when several hold at once, and the exact edge of the gap between two
 * attempts.
 */
import { expect, test } from 'vitest';
import { reasonNotToCheck } from './checkNow';

const idle = {
  source: 'inbox',
  mode: 'active',
  checking: false,
  attemptedAt: null,
  tooLarge: false,
  shortestGapMs: 60_000,
  now: 600_000,
} as const;
const materials = { ...idle, source: 'materials' } as const;

// With now at 600000 and a gap of 60000, an attempt at 540001 is 59999 ms old and still recent.
test.each([
  [{ ...idle, mode: 'paused', checking: true } as const, 'paused'],
  [{ ...idle, checking: true, attemptedAt: 600_000 }, 'checking'],
  [{ ...idle, attemptedAt: 540_001 }, 'recent'],
  [{ ...idle, attemptedAt: 540_000 }, undefined],
  [{ ...materials, tooLarge: true }, 'too-large'],
  [{ ...idle, tooLarge: true }, undefined],
])('%o: %s', (situation, reason) => {
  expect(reasonNotToCheck(situation)).toBe(reason);
});
