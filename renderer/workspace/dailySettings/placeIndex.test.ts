/*
 * Checks how texts are normalized, how matches are ranked, and that the real catalogue gives
 * distinct labels.
 */
import { expect, test } from 'vitest';
import type { PlaceCatalog } from '../../../bridge/weatherPlaces';
import { findPlaces, indexOf, normalize, placeIndex } from './placeIndex';

test.each([
  ['München', 'munchen'],
  ['Muenchen', 'munchen'],
  ['Munchen', 'munchen'],
  ['Großräschen', 'grossraschen'],
  ['  Bad Tölz-Wolfratshausen ', 'bad tolz wolfratshausen'],
  ['--', ''],
])('%j is compared as %j', (text, normalized) => {
  expect(normalize(text)).toBe(normalized);
});

/**
 * A row starts with the id, the name and an index into regions; its last number is the size that
 * orders equal matches.
 */
const catalog: PlaceCatalog = {
  source: '',
  license: '',
  snapshot: '',
  regions: ['', 'Landkreis Regen, Bayern', 'Thüringen'],
  places: [
    [1, 'Regen', 1, 48.9, 13.1, 11000],
    [2, 'Zell', 2, 50, 10, 100],
    [3, 'Zell', 1, 49, 13, 0],
    [4, 'Zella-Mehlis', 2, 50.7, 10.7, 10600],
    [5, 'Zellingen', 2, 49.9, 9.8, 6000],
    [6, 'Bad Zell', 2, 50, 10, 20000],
    [7, 'Zell', 2, 50, 11, 100],
  ],
};

test.each([
  ['zell', [2, 7, 3, 4, 5, 6]],
  ['Zell Regen', [3]],
  ['regen bayern', [1]],
  // The region alone finds nothing: it would be a list of everything there.
  ['Bayern', []],
  ['z', []],
])('%j finds %j, the best first', (query, ids) => {
  // For "zell" the exact names 2, 7 and 3 lead: 2 and 7 tie at 100, so the lower id wins, and 3
  // has size 0. Then come the beginnings 4 and 5 by size, and 6 last although it is the largest,
  // as it only contains the word.
  expect(findPlaces(indexOf(catalog), query).map(({ id }) => id)).toEqual(ids.map((id) => `geonames:${id}`));
});

test('no two places of the catalogue look the same, and a search shows forty of them', () => {
  const { places, regions } = placeIndex.catalog;
  expect(new Set(places.map(([, name, index]) => `${name} · ${regions[index] ?? ''}`)).size).toBe(places.length);
  expect(findPlaces(placeIndex, 'Muenchen')[0]).toMatchObject({ name: 'München', region: 'Bayern' });
  expect(findPlaces(placeIndex, 'stadt')).toHaveLength(40);
});
