/*
 * Pins how the trainer data of a pack becomes areas with playable items. The helpers put raw
 * questions into an otherwise valid pack, and the tests look at the built trainer: which items can
 * be played, which ids they get, in which order steps start and where the limits cut. Raw data
 * that does not fit turns into an `unavailable` item with a reason, so a bad question does not
 * take its area with it.
 */
import { expect, test } from 'vitest';
import { packOf } from '../testing/lessons';
import type { PackTrainer } from './dayPack';
import { hashOf, mixedOrder } from './mixedOrder';
import { importanceOf, nativeTrainerOfPack } from './nativeTrainer';

const areas = (...ids: readonly string[]): PackTrainer['areas'] =>
  ids.map((id) => ({ id, title: id, description: null, items: null }));
/**
 * `change` comes last and can replace the single area `mc` that the trainer has otherwise.
 */
const trainerOf = (data: PackTrainer['data'], change: Partial<PackTrainer> = {}) =>
  nativeTrainerOfPack(packOf(1, { trainer: { ...packOf(1).trainer, areas: areas('mc'), data, ...change } }));
/**
 * The blanks around the prompt are there to be trimmed. `correct` counts from 0, so 1 means `b`.
 */
const question = { prompt: ' Was? ', options: ['a', 'b'], correct: 1 };
const itemsOf = (mc: readonly unknown[]) => trainerOf({ mc }).areas[0]?.items ?? [];

test('steps are shown in another order, always the same one, and never in the right one', () => {
  expect(hashOf('a')).toBe(0xe40c292c);
  // The text is the item's id. Pinning the result shows any change to the hash or the generator,
  // which would give learners another starting order.
  expect(mixedOrder(['A', 'B', 'C', 'D'], 'mc#0')).toEqual(['C', 'B', 'D', 'A']);
  const [item] = itemsOf([{ prompt: 'Reihenfolge', kind: 'order', order: ['A', 'B', 'C', 'D'] }]);
  expect(item).toMatchObject({ kind: 'order', id: 'mc#0', start: ['C', 'B', 'D', 'A'] });
  // Two entries have just one other order. A draw that leaves them in place is turned by one step,
  // so the four texts agree.
  for (const seed of ['a', 'b', 'c', 'd']) expect(mixedOrder([1, 2], seed)).toEqual([2, 1]);
});

// With two options the last answer is 1, so a `correct` of 2 points at nothing. The figure's text
// has its white space joined first and is then cut to 300 characters: `a b` and 297 times `x`.
test.each([
  ['a question', question, { kind: 'choice', prompt: 'Was?', correct: 1, letters: false }],
  ['eleven options', { ...question, options: Array.from('abcdefghijk') }, { kind: 'unavailable', reason: 'format' }],
  ['an answer that is none', { ...question, correct: 2 }, { kind: 'unavailable', reason: 'format', prompt: 'Was?' }],
  ['another kind', { ...question, kind: 'drag' }, { kind: 'unavailable', reason: 'format' }],
  [
    'steps that are equal',
    { ...question, kind: 'order', order: ['a', 'a'] },
    { kind: 'unavailable', reason: 'format' },
  ],
  [
    'a graphic that was left out',
    { prompt: 'Was?', figure: `a \n b${'x'.repeat(400)}` },
    { kind: 'unavailable', reason: 'figure', figureText: `a b${'x'.repeat(297)}` },
  ],
])('%s', (_what, raw, item) => {
  expect(itemsOf([raw])).toEqual([expect.objectContaining(item)]);
});

test('each item has an id of its own', () => {
  const ids = itemsOf([
    { ...question, key: 'k' },
    { ...question, key: 'k' },
    { ...question, key: 'mc#3' },
    { ...question, key: 'constructor' },
    { ...question, key: 'mc#3' },
  ]).map(({ id }) => id);
  // A key counts only the first time; after that the item is named by its place. The fourth item
  // cannot use `constructor`, finds its own `mc#3` taken by the item before it and gets `~2`. The
  // fifth repeats that key and becomes `mc#4`.
  expect(ids).toEqual(['k', 'mc#1', 'mc#3', 'mc#3~2', 'mc#4']);
});

test('areas take their questions from a block or, in older trainers, from lists', () => {
  const trainer = trainerOf(
    {
      choice: {
        net: {
          eyebrow: '  Extrem wichtig: Netze',
          options: ['ja', 'nein'],
          items: [{ ...question, label: 'B', options: undefined }],
        },
      },
      recall: [['Was?', 'Das'], ['']],
      cards: [['A', 'vorn', 'hinten']],
      glossary: [
        ['DNS', 'Namen'],
        ['leer', ''],
      ],
      hints: { ' Maske ': ' 255 ' },
    },
    { areas: areas('net', 'recall', 'cards', 'glossary', 'other'), groups: [{ title: 'Netz', areas: ['net'] }] },
  );
  // The glossary has no place among the areas, although the pack lists it. An area without data
  // stays, with no items.
  expect(trainer.areas.map(({ id, items }) => [id, items.map(({ kind }) => kind)])).toEqual([
    ['net', ['choice']],
    ['recall', ['recall', 'unavailable']],
    ['cards', ['card']],
    ['other', []],
  ]);
  expect(trainer.areas[0]).toMatchObject({ importance: 'high', group: 'Netz', tabs: ['B'] });
  // The glossary entry without a definition is left out. Playable are the choice, one recall and
  // the card; the empty recall is the unavailable one.
  expect(trainer).toMatchObject({
    trainerId: '2026-03-02|NET1|1',
    glossary: [{ term: 'DNS', definition: 'Namen' }],
    hints: { Maske: '255' },
    counts: { playable: 3, unavailable: 1 },
  });
  // The words must end there: `wichtige` goes on after `wichtig` and does not count.
  expect([importanceOf('sehr wichtige Dinge'), importanceOf('Sehr wichtig')]).toEqual([null, 'medium']);
});

test('a trainer has at most 60 areas and 5000 items', () => {
  const many = Array.from({ length: 3000 }, () => question);
  const ids = Array.from({ length: 70 }, (_, at) => `a${at}`);
  const choice = { a0: { items: many }, a1: { items: many }, a2: { items: many } };
  const built = trainerOf({ choice }, { areas: areas(...ids) }).areas;
  // The 5000 items are shared by the areas in their order: 3000 for the first, the remaining 2000
  // for the second and none for the third, which still keeps its place.
  expect([built.length, ...built.slice(0, 3).map(({ items }) => items.length)]).toEqual([60, 3000, 2000, 0]);
});
