/*
 * Checks that invalid preferences fall back field by field, and that a place id gets its name or
 * is dropped when the catalogue lacks it.
 */
import { expect, test } from 'vitest';
import { readDailyPreferences } from './preferences';
import { withWeatherPlaceName } from './weatherPlaces';

const standard = { weather: false, city: null, digest: true, motion: 'system' };

// The defaults differ by field: 'yes' is not true and leaves the weather off, while 'no' is not
// false and leaves the digest on.
test.each([
  [undefined, standard],
  [{ weather: 'yes', city: 'berlin', digest: 'no', motion: 'none', cityName: 'x' }, standard],
  [
    { weather: true, city: 'Berlin', digest: false, motion: 'reduced' },
    { weather: true, city: 'Berlin', digest: false, motion: 'reduced' },
  ],
  [{ city: 'geonames:2950159' }, { ...standard, city: 'geonames:2950159' }],
  [{ city: 'geonames:0950159' }, standard],
])('reads %o', (value, preferences) => {
  expect(readDailyPreferences(value)).toEqual(preferences);
});

// The last two ids are well formed and pass the reading; they become null only in the lookup.
test.each([
  ['Köln', { city: 'Köln' }],
  ['geonames:2867714', { city: 'geonames:2867714', cityName: 'München' }],
  ['geonames:1', { city: null }],
  ['geonames:9999999999', { city: null }],
])('the place %s is told as %j', async (city, told) => {
  expect(await withWeatherPlaceName(readDailyPreferences({ city }))).toEqual({ ...standard, ...told });
});
