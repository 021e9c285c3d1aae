import type { DailyPreferences, NamedDailyPreferences } from '../../../bridge/today';
import { builtInCities, toPlace, type PlaceRow, type WeatherPlace } from '../../../bridge/weatherPlaces';

const catalogId = /^geonames:([1-9]\d{0,9})$/;

/** A place by its id. Fails only when the catalogue cannot be loaded. */
export async function findWeatherPlace(id: string): Promise<WeatherPlace | undefined> {
  const city = builtInCities.find((known) => known.id === id);
  const number = catalogId.exec(id)?.[1];
  if (city || number === undefined) return city;
  const { default: catalog } = await import('../../../bridge/weatherPlacesData.json');
  const row = findRow(catalog.places, Number(number));
  return row && toPlace(row, catalog);
}

/** The rows stand in the order of their ids. */
function findRow(rows: readonly PlaceRow[], id: number): PlaceRow | undefined {
  let low = 0;
  let high = rows.length - 1;
  while (low <= high) {
    const middle = Math.floor((low + high) / 2);
    const row = rows[middle];
    if (!row || row[0] === id) return row;
    if (row[0] < id) low = middle + 1;
    else high = middle - 1;
  }
  return undefined;
}

/** Adds the name of a place whose id does not tell it; a place that does not exist (any more) counts as none. */
export async function withWeatherPlaceName(preferences: DailyPreferences): Promise<NamedDailyPreferences> {
  const { city } = preferences;
  if (!city?.startsWith('geonames:')) return preferences;
  const place = await findWeatherPlace(city);
  return place ? { ...preferences, cityName: place.name } : { ...preferences, city: null };
}
