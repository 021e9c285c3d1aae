import type { DailyPreferences } from '../../../bridge/today';
import { builtInCities } from '../../../bridge/weatherPlaces';

const isCity = (value: unknown): value is string =>
  typeof value === 'string' &&
  (builtInCities.some((city) => city.id === value) || /^geonames:[1-9]\d{0,9}$/.test(value));

/** Reads preferences from a file or the window; what is invalid or missing takes its default. */
export function readDailyPreferences(value: unknown): DailyPreferences {
  const given: Readonly<Record<string, unknown>> = typeof value === 'object' && value !== null ? { ...value } : {};
  return {
    weather: given['weather'] === true,
    city: isCity(given['city']) ? given['city'] : null,
    digest: given['digest'] !== false,
    motion: given['motion'] === 'reduced' ? 'reduced' : 'system',
  };
}
