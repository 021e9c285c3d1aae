import { expect, test } from 'vitest';
import { fold, matchesAll, queryTerms, segments } from './searchWords';

test.each([
  ['Élodie Große', 'elodie große'],
  ['ÇELIK', 'celik'],
  // Two parts, or one that becomes two: they stay, since hits are marked at their places in the shown text.
  ['e\u0301', 'e\u0301'],
  ['İ', 'i'],
  ['한', '한'],
  ['𝒜🙂', '𝒜🙂'],
])('folds %j and keeps its length', (text, folded) => {
  expect(fold(text)).toBe(folded);
  expect(fold(text)).toHaveLength(text.length);
});

test('finds every word of a query, in any order and without accents', () => {
  const text = fold('Merve Çelik\nmcelik');
  expect(matchesAll(text, queryTerms('  celik   MER '))).toBe(true);
  expect(matchesAll(text, queryTerms('celik anna'))).toBe(false);
  expect(matchesAll(text, queryTerms('   '))).toBe(true);
});

test.each([
  ['Léon Dubois', 'leo bo', ['[Léo]', 'n Du', '[bo]', 'is']],
  ['Anna', 'ann nna', ['[Anna]']],
  ['Anna', 'x', ['Anna']],
  ['Anna', '', ['Anna']],
  ['', 'a', ['']],
])('marks in %j what %j finds', (text, query, runs) => {
  expect(segments(text, queryTerms(query)).map((run) => (run.hit ? `[${run.text}]` : run.text))).toEqual(runs);
});
