import { beforeAll, expect, test } from 'vitest';
import { sourceStale, staleText } from './freshness';
import { startTexts } from './texts';

beforeAll(startTexts);

const minute = 60_000;

test('a source is stale once its limit has passed, and never before its first check', () => {
  const now = 100 * minute;
  expect(sourceStale('inbox', { checkedAt: now - 15 * minute }, now)).toBe(false);
  expect(sourceStale('inbox', { checkedAt: now - 15 * minute - 1 }, now)).toBe(true);
  expect(sourceStale('materials', { checkedAt: now - 75 * minute }, now)).toBe(false);
  expect(sourceStale('exams', { checkedAt: null }, now)).toBe(false);
});

test.each([
  [new Date(2026, 2, 1, 0, 1), 'Stand 00:01'],
  [new Date(2026, 1, 28, 23, 59), 'Stand gestern, 23:59'],
  [new Date(2026, 1, 27, 12, 0), 'Stand Fr., 27.02.'],
])('a reading of %s tells how old it is', (at, text) => {
  expect(staleText(at, new Date(2026, 2, 1, 9, 0))).toBe(text);
});
