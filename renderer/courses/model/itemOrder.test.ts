import { expect, test } from 'vitest';
import { itemOf } from '../testing/items';
import { filterAndSort, type SortOrder } from './itemOrder';

const items = [
  itemOf('1', 'file', 'ätzend', { updatedAt: '28.12.2024 23:10', fileSizeBytes: 900 }),
  itemOf('2', 'file', 'Zettel', { updatedAt: '03.01.2025', fileSizeBytes: 20 }),
  itemOf('3', 'fold', 'Übungen'),
  itemOf('4', 'tst', 'Bögen'),
  itemOf('5', 'fold', 'Archiv'),
  itemOf('6', 'file', 'Aufgaben', { updatedAt: '28.12.2024 23:10', fileSizeBytes: 900 }),
  itemOf('7', 'file', 'Merkblatt', { updatedAt: '28.12.2024 9:05', fileSizeBytes: 1000 }),
];

test.each<[SortOrder, string]>([
  ['name-asc', '5316472'],
  ['name-desc', '3527461'],
  ['date-desc', '5321674'],
  ['date-asc', '5347162'],
  ['size-desc', '5371624'],
  ['size-asc', '5342167'],
])('%s keeps folders first and falls back to the title', (order, ids) => {
  const sorted = filterAndSort(items, ' ', order);
  expect(sorted.map(({ id }) => id).join('')).toBe(ids);
});

test('a search finds a part of the title in any case', () => {
  expect(filterAndSort(items, ' BÖ', 'name-asc').map(({ title }) => title)).toEqual(['Bögen']);
});
