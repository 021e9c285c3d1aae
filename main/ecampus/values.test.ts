import { expect, test } from 'vitest';
import { listText, sameValue } from './values';

test.each([
  ['1,5', '1.50', true],
  ['Zeile 1\r\nZeile 2', 'Zeile 1\nZeile 2 ', true],
  ['8', '8 Stunden', false],
  ['', '0', false],
  [undefined, '', false],
])('the platform shows %j for %j: %s', (shown, wanted, same) => {
  expect(sameValue(shown, wanted)).toBe(same);
});

test('names one, two and more', () => {
  expect([[], ['a'], ['a', 'b'], ['a', 'b', 'c']].map(listText)).toEqual(['', 'a', 'a and b', 'a, b and c']);
});
