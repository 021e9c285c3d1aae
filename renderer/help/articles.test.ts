/*
 * Checks the real help texts against their limits, the splitting of a body into blocks, and the
 * search in German (place 0) and English (place 1).
 */
import { expect, test } from 'vitest';
import { articles, bodyBlocks } from './articles';
import { searchArticles } from './searchArticles';

test('an article is short, has parts, and can be found by other words than its own', () => {
  const unfit = articles.flatMap(({ id, body, keywords }) =>
    ([0, 1] as const)
      .filter((place) => {
        const [length, blocks, words] = [
          body[place].length,
          bodyBlocks(body[place]).length,
          keywords[place].split(', ').length,
        ];
        return length < 250 || length > 600 || blocks < 2 || blocks > 3 || words < 6 || words > 10;
      })
      .map((place) => [id, place, body[place].length, keywords[place].split(', ').length]),
  );
  // Comparing with an empty list makes a failure print the id, language, length and keyword count
  // of each unfit article.
  expect(unfit).toEqual([]);
});

test('a text is a list only where every line says so', () => {
  // The line with a single space still parts two blocks. In the last block only one of two lines
  // has a bullet, so both become a paragraph and the bullet stays in its text.
  expect(bodyBlocks('Eins\nzwei\n \n• a\n•  b\n\n\n• c\nd\n')).toEqual([
    { kind: 'paragraph', text: 'Eins zwei' },
    { kind: 'list', items: ['a', 'b'] },
    { kind: 'paragraph', text: '• c d' },
  ]);
});

test.each([
  ['Wochenbericht abgeben', 'weekly report hand in', 'berichtsheftSubmit'],
  ['Dunkelmodus', 'dark mode', 'settings'],
  ['Stundenplan', 'timetable', 'today'],
  ['drucken', 'print', 'preview'],
  ['offline', 'offline', 'preview'],
  ['Logout', 'logout', 'privacy'],
  ['Noten', 'grades', 'exams'],
  ['Fehlzeiten', 'absences', 'lernzeitkonto'],
])('whoever looks for "%s" or "%s" finds %s', (german, english, id) => {
  for (const [place, query] of [german, english].entries()) {
    // Only the query's own language is searched, so a German hit cannot make an English query
    // pass.
    const found = searchArticles(query, articles, ({ title, summary, keywords, body }) => ({
      title: title[place] ?? '',
      summary: summary[place] ?? '',
      keywords: keywords[place] ?? '',
      body: body[place] ?? '',
      area: '',
    }));
    expect(found.map((article) => article.id)).toContain(id);
  }
});
