import { expect, test } from 'vitest';
import { readDailyPreferences } from './preferences';
import { withWeatherPlaceName } from './weatherPlaces';

const standard = { weather: false, city: null, digest: true, motion: 'system' };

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

test('a place that does not exist counts as none', async () => {
  expect(await withWeatherPlaceName(readDailyPreferences({ city: 'Köln' }))).toMatchObject({ city: 'Köln' });
  expect(await withWeatherPlaceName(readDailyPreferences({ city: 'geonames:1' }))).toMatchObject({ city: null });
});
