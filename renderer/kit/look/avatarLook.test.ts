/*
 * Checks initials and tints with names that test the edges: words without letters or digits are
 * skipped, and a blank name gives a question mark.
 */
import { expect, test } from 'vitest';
import { initials, tintOf } from './avatarLook';

test.each([
  ['Merve Çelik', 'MÇ'],
  ['Anna Lena Vogt', 'AV'],
  ['ahartwig', 'AH'],
  ['– Büro –', 'BÜ'],
  [' ', '?'],
])('%j has the letters %s', (name, letters) => {
  expect(initials(name)).toBe(letters);
});

test('a name has one colour, however it is written', () => {
  // 97 · 31 + 98 = 3105, the sixth of ten.
  expect(tintOf('ab')).toBe('sky');
  // Lower-casing comes before hashing.
  expect(tintOf('AB')).toBe('sky');
  expect(tintOf('Dozententeam Netzwerke, Standort Grünberg')).toBe(tintOf('dozententeam netzwerke, standort grünberg'));
});
