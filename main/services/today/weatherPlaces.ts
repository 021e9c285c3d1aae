import type { DailyPreferences, NamedDailyPreferences } from '../../../bridge/today';
import { builtInCities, type WeatherPlace } from '../../../bridge/weatherPlaces';

export const findWeatherPlace = (id: string): Promise<WeatherPlace | undefined> =>
  Promise.resolve(builtInCities.find((city) => city.id === id));

/** Adds the name of a place whose id does not tell it; a place that does not exist (any more) counts as none. */
export async function withWeatherPlaceName(preferences: DailyPreferences): Promise<NamedDailyPreferences> {
  const { city } = preferences;
  if (!city?.startsWith('geonames:')) return preferences;
  const place = await findWeatherPlace(city);
  return place ? { ...preferences, cityName: place.name } : { ...preferences, city: null };
}
