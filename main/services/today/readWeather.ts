/*
 * Turns an unchecked answer into an observation. Time and temperature decide whether there is one
 * at all; the other values are checked one by one and become null or 'none' when they do not fit.
 */
import type { WeatherCondition, WeatherObservation } from '../../../bridge/today';

const minute = 60_000;

/** An older observation says nothing about now. */
export const usableForMs = 6 * 60 * minute;

/**
 * Icons without an entry, such as wind, become 'none'. The lookup accepts own keys only, since the
 * icon comes from outside and could name something inherited.
 */
const conditions: Readonly<Partial<Record<string, WeatherCondition>>> = {
  'clear-day': 'sun',
  'clear-night': 'sun',
  'partly-cloudy-day': 'cloud',
  'partly-cloudy-night': 'cloud',
  cloudy: 'cloud',
  fog: 'cloud',
  rain: 'rain',
  thunderstorm: 'rain',
};

/**
 * Null and other values that are no objects become an empty record, so nested reads give undefined
 * instead of throwing.
 */
const recordOf = (value: unknown): Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null ? { ...value } : {};

/**
 * Both ends count as inside; NaN fails the comparisons and gives null.
 */
const within = (value: unknown, least: number, most: number): number | null =>
  typeof value === 'number' && value >= least && value <= most ? value : null;

/**
 * Null means that the icon tells neither, as with rain.
 */
function nightOf(icon: string): boolean | null {
  if (icon.endsWith('-night')) return true;
  return icon.endsWith('-day') ? false : null;
}

/** The observation in the weather service's answer; nothing when its time or temperature cannot be right. */
export function readWeather(answer: unknown, now: number): WeatherObservation | undefined {
  const weather = recordOf(recordOf(answer)['weather']);
  const { timestamp } = weather;
  const observedAt = typeof timestamp === 'string' ? Date.parse(timestamp) : Number.NaN;
  const temperature = within(weather['temperature'], -90, 65);
  // At 08:00 this accepts 02:00 to 08:05, so a time slightly ahead of this clock still counts. An
  // unreadable time is NaN, which fails the comparisons.
  const believable = observedAt <= now + 5 * minute && observedAt >= now - usableForMs;
  if (!believable || temperature === null) return undefined;
  const icon = typeof weather['icon'] === 'string' ? weather['icon'] : '';
  return {
    observedAt,
    fetchedAt: now,
    temperature,
    condition: (Object.hasOwn(conditions, icon) && conditions[icon]) || 'none',
    wind: within(weather['wind_speed_10'], 0, 500),
    humidity: within(weather['relative_humidity'], 0, 100),
    night: nightOf(icon),
  };
}
