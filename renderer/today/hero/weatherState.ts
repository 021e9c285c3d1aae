import type { NamedDailyPreferences, WeatherObservation, WeatherReading } from '../../../bridge/today';

/** What the weather panel shows; an observation only while it can still be used. */
export type Weather =
  | { readonly state: 'ready' | 'stale'; readonly observation: WeatherObservation }
  | { readonly state: 'off' | 'no-city' | 'loading' | 'unavailable'; readonly observation: null };

const minute = 60_000;
const staleAfter = 60 * minute;
const uselessAfter = 360 * minute;

/** Observations age here too, since the next answer may be long in coming. */
export function weatherState(
  preferences: Pick<NamedDailyPreferences, 'weather' | 'city'> | null,
  reading: WeatherReading | null,
  now: number,
): Weather {
  if (!preferences?.weather) return { state: 'off', observation: null };
  if (preferences.city === null) return { state: 'no-city', observation: null };
  if (!reading) return { state: 'loading', observation: null };
  if (!reading.observation) return { state: reading.state, observation: null };
  const age = now - reading.observation.observedAt;
  if (age > uselessAfter) return { state: 'unavailable', observation: null };
  return { state: age > staleAfter ? 'stale' : reading.state, observation: reading.observation };
}
