/*
 * Checks the joining of lists from zero to three items.
 */
import { expect, test } from 'vitest';
import { listText } from './values';

test('names one, two and more', () => {
  expect([[], ['a'], ['a', 'b'], ['a', 'b', 'c']].map(listText)).toEqual(['', 'a', 'a and b', 'a, b and c']);
});
