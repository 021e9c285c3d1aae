import { expect, test } from 'vitest';
import { inPieces, partsOfLines } from './inPieces';

test.each([
  ['words', 'كتاب الطالب '],
  ['letters with marks', 'हिन्दी é '],
  ['joined emoji', '👩‍🚒👍🏽 '],
  ['addresses', `https://a.example/${'x'.repeat(700)} `],
  ['lines', 'Zeile\n\n'],
])('a long text of %s comes in pieces that part nothing but its blanks', (_what, one) => {
  const text = one.repeat(5000 / one.length);
  const pieces = inPieces(text);
  expect(pieces.join('')).toBe(text);
  expect(pieces.length).toBeGreaterThan(2);
  for (const piece of pieces) expect(piece).toMatch(/\s$/);
});

test('parts of a long text hold whole lines, and all of them', () => {
  const text = 'Zeile\n\n'.repeat(1000);
  const parts = partsOfLines(text);
  expect(parts.join('')).toBe(text);
  expect(parts.length).toBeGreaterThan(2);
  for (const part of parts) expect(part).toMatch(/\n$/);
});
