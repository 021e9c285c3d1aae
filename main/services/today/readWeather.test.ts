/*
 * Checks the reading of a weather answer against one fixed time: which faults reject the whole
 * observation and which only blank a single value.
 */
import { expect, test } from 'vitest';
import { readWeather } from './readWeather';

const now = Date.parse('2026-03-02T08:00:00Z');
/**
 * 08:30 at +01:00 is 07:30 UTC, half an hour before now.
 */
const answer = (values: object) => ({
  weather: {
    timestamp: '2026-03-02T08:30:00+01:00',
    temperature: 3,
    icon: 'clear-night',
    wind_speed_10: 11.2,
    relative_humidity: 80,
    ...values,
  },
});

test('reads what the service measured', () => {
  expect(readWeather(answer({}), now)).toEqual({
    observedAt: now - 30 * 60_000,
    fetchedAt: now,
    temperature: 3,
    condition: 'sun',
    wind: 11.2,
    humidity: 80,
    night: true,
  });
});

// Plain objects inherit 'constructor', so a lookup that is not limited to own keys would find a
// function there.
test.each([
  [{ icon: 'fog' }, { condition: 'cloud', night: null }],
  [{ icon: 'partly-cloudy-day' }, { condition: 'cloud', night: false }],
  [{ icon: 'rain' }, { condition: 'rain', night: null }],
  [{ icon: 'wind' }, { condition: 'none' }],
  [{ icon: 'constructor' }, { condition: 'none' }],
  [{ icon: null }, { condition: 'none', night: null }],
  [
    { wind_speed_10: 600, relative_humidity: 101 },
    { wind: null, humidity: null },
  ],
])('of %j the rest still counts', (values, read) => {
  expect(readWeather(answer(values), now)).toMatchObject(read);
});

// The first two lie just outside the window from 02:00 to 08:05, by one minute each; 66 is one
// degree over the highest temperature.
test.each([
  [answer({ timestamp: '2026-03-02T08:06:00Z' })],
  [answer({ timestamp: '2026-03-02T01:59:00Z' })],
  [answer({ timestamp: 'today' })],
  [answer({ timestamp: now })],
  [answer({ temperature: 66 })],
  [answer({ temperature: '3' })],
  [{ weather: null }],
  [null],
])('%j is no weather', (given) => {
  expect(readWeather(given, now)).toBeUndefined();
});
