/*
 * Pins down how the search folds letters and ranks hits, with five small articles that are passed
 * as bare keys and looked up in `known` by the callback.
 */
import { expect, test } from 'vitest';
import { searchArticles, type ArticleWords } from './searchArticles';

const article = (words: Partial<ArticleWords>): ArticleWords => ({
  title: '',
  keywords: '',
  area: '',
  summary: '',
  body: '',
  ...words,
});
const known = {
  inBody: article({ title: 'Glocke', body: 'Auch zur Prüfung, nicht zur Straße' }),
  inKeywords: article({ title: 'Noten', keywords: 'Klausur, Prüfung' }),
  inTitle: article({ title: 'Modulprüfung', body: 'Noten' }),
  beginsTitle: article({ title: 'Termine und Prüfungen' }),
  alike: article({ title: 'Alte Prüfungen' }),
};

// For "Prufung" the scores are 8, 8, 5, 4 and 1; the two eights keep the order of `known`, because
// the sort is stable. In the last row 76 blanks leave room for "Gloc" within the 80 characters
// that are read, which is why "Glocken" still finds "Glocke".
test.each<[query: string, found: readonly (keyof typeof known)[]]>([
  ['Prufung', ['beginsTitle', 'alike', 'inTitle', 'inKeywords', 'inBody']],
  ['pruefung', []],
  ['STRASSE', ['inBody']],
  ['straße', ['inBody']],
  ['prüfung noten', ['inKeywords', 'inTitle']],
  ['  ', []],
  ['?!', []],
  [`${' '.repeat(76)}Glocken`, ['inBody']],
])('"%s" finds %j', (query, found) => {
  const names = Object.keys(known) as (keyof typeof known)[];
  expect(searchArticles(query, names, (name) => known[name])).toEqual(found);
});
