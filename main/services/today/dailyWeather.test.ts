/*
 * Checks when the weather is asked for and which signal that reading gets. The fake service notes
 * the place and whether the signal was already aborted at the call, so an empty list means that
 * nothing was asked, and true means that the reading was ended before it got there.
 */
import { expect, test } from 'vitest';
import type { DailyPreferences, WeatherReading } from '../../../bridge/today';
import { DailyWeather } from './dailyWeather';

/**
 * A promise, because read waits for the preferences, and that wait is the gap in which the
 * readings are ended.
 */
const set = (preferences: Partial<DailyPreferences>): Promise<DailyPreferences> =>
  Promise.resolve({ weather: true, city: 'Kiel', digest: true, motion: 'system', ...preferences });
const lasting = new AbortController().signal;

/** Notes what is read, and whether it was ended before. */
function weather(inSight = true) {
  const read: (readonly [string, boolean])[] = [];
  const daily = new DailyWeather({
    inSight: () => inSight,
    service: {
      read: (place, signal): Promise<WeatherReading> => {
        read.push([place, signal.aborted]);
        return Promise.resolve({ state: 'unavailable', observation: null });
      },
    },
  });
  return { daily, read };
}

test.each([
  [{ weather: false }, true, 'off'],
  [{ city: null }, true, 'no-city'],
  [{}, false, 'unavailable'],
])('with %j and the window in sight: %s, nothing is asked', async (preferences, inSight, state) => {
  const { daily, read } = weather(inSight);
  expect(await daily.read(set(preferences), lasting)).toEqual({ state, observation: null });
  expect(read).toEqual([]);
});

test('a reading ends with the next one, with a cancel and with the sign-in, even while it waits for its place', async () => {
  const { daily, read } = weather();
  const signIn = new AbortController();
  // The second read starts while the first still waits for its preferences and aborts it, so Bonn
  // reaches the service with an aborted signal.
  await Promise.all([daily.read(set({ city: 'Bonn' }), lasting), daily.read(set({ city: 'Kiel' }), lasting)]);
  const cancelled = daily.read(set({ city: 'Mainz' }), lasting);
  daily.cancel();
  await cancelled;
  const signedOut = daily.read(set({ city: 'Essen' }), signIn.signal);
  // Here only the signal of the sign-in aborts, and the combined signal takes that over.
  signIn.abort();
  await signedOut;
  expect(read).toEqual([
    ['Bonn', true],
    ['Kiel', false],
    ['Mainz', true],
    ['Essen', true],
  ]);
});
