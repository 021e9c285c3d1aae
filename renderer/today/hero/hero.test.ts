/*
 * Pins the edges of the hero's pure time and weather functions. Every time is passed in as a value
 * with a fixed offset or as plain milliseconds, so the results depend neither on the machine's
 * clock nor on its time zone.
 */
import { expect, test } from 'vitest';
import type { WeatherObservation } from '../../../bridge/today';
import { dailyMode, dailyPhase, isoWeek } from './dayTime';
import { weatherState } from './weatherState';

test('greeting and scene follow the clock in Berlin', () => {
  const at = (time: string) => new Date(`2026-03-04T${time}+01:00`);
  const shown = (time: string) => `${dailyMode(at(time))} ${dailyPhase(at(time))}`;
  expect(['05:59', '06:00', '09:59', '10:00', '17:59', '18:00'].map(shown)).toEqual([
    'morning night',
    'morning morning',
    'morning morning',
    'day day',
    'day day',
    'evening night',
  ]);
});

test('the first days of January may belong to the last week of the year before', () => {
  // 2027-01-03 is a Sunday whose Thursday is 2026-12-31, hence week 53; 2024-12-30 is a Monday
  // whose Thursday is 2025-01-02, hence week 1.
  expect(['2026-01-01', '2026-12-31', '2027-01-03', '2027-01-04', '2024-12-30'].map(isoWeek)).toEqual([
    1, 53, 53, 1, 1,
  ]);
});

test('an observation grows old without a new answer', () => {
  const minute = 60_000;
  const observation: WeatherObservation = {
    observedAt: 0,
    fetchedAt: 0,
    temperature: 7,
    condition: 'sun',
    wind: null,
    humidity: null,
    night: null,
  };
  const reading = { state: 'ready', observation } as const;
  const on = { weather: true, city: 'Berlin' };
  // Both age limits are exclusive: exactly 60 minutes is still ready and exactly 360 still stale.
  const states = [60, 61, 360, 361].map((minutes) => weatherState(on, reading, minutes * minute).state);
  expect(states).toEqual(['ready', 'stale', 'stale', 'unavailable']);
  expect(weatherState({ ...on, city: null }, reading, 0).state).toBe('no-city');
  expect(weatherState(on, null, 0).state).toBe('loading');
  expect(weatherState(null, reading, 0).state).toBe('off');
});
