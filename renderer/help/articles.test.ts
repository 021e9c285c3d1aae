import { expect, test } from 'vitest';
import { articles, bodyBlocks } from './articles';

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
  expect(unfit).toEqual([]);
});

test('a text is a list only where every line says so', () => {
  expect(bodyBlocks('Eins\nzwei\n \n• a\n•  b\n\n\n• c\nd\n')).toEqual([
    { kind: 'paragraph', text: 'Eins zwei' },
    { kind: 'list', items: ['a', 'b'] },
    { kind: 'paragraph', text: '• c d' },
  ]);
});
