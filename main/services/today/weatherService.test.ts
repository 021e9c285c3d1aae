/*
 * Checks how often the service asks its server and what it tells in between. Each test drives a
 * clock and an answer of its own through a state object, and the recorded addresses show whether a
 * reading went out or was answered without a request.
 */
import { expect, test } from 'vitest';
import { WeatherService } from './weatherService';

const minute = 60_000;
const start = Date.parse('2026-03-02T08:00:00Z');

const observed = (at: number, values: object = {}) => ({
  weather: { timestamp: new Date(at).toISOString(), temperature: 7.4, icon: 'cloudy', ...values },
});

/** A service whose server answers what the test says, and whose clock moves when the test says so. */
function weather() {
  // The answer is a function that runs at each request, so the default observation carries the
  // time of that request and not of the setup.
  const state = { now: start, asked: [] as string[], answer: (): unknown => observed(state.now) };
  const service = new WeatherService({
    origin: 'https://weather.test',
    now: () => state.now,
    fetchJson: (address) => {
      state.asked.push(address);
      // Inside then, an answer that throws becomes a rejected promise instead of an exception out
      // of fetchJson.
      return Promise.resolve().then(() => state.answer());
    },
  });
  const read = (place = 'Berlin', signal = new AbortController().signal) => service.read(place, signal);
  return { state, read };
}

const fail = (): never => {
  throw new Error('gone');
};

test('the service learns two decimals, and is asked again after half an hour', async () => {
  const { state, read } = weather();
  const first = await read();
  expect(first).toMatchObject({ state: 'ready', observation: { temperature: 7.4, condition: 'cloud', wind: null } });
  state.now += 29 * minute;
  expect(await read()).toEqual(first);
  expect(state.asked).toEqual([
    'https://weather.test/current_weather?lat=52.52&lon=13.40&tz=Europe%2FBerlin&units=dwd',
  ]);
  // 29 minutes and this one make 30, which is when the service asks again.
  state.now += minute;
  await read();
  expect(state.asked).toHaveLength(2);
});

test('while the service is gone, the last observation ages, and the pauses grow', async () => {
  const { state, read } = weather();
  await read();
  state.answer = fail;
  const asked: number[] = [];
  for (let passed = 1; passed <= 151; passed += 1) {
    state.now = start + passed * minute;
    const before = state.asked.length;
    expect((await read()).state).toBe(passed < 30 ? 'ready' : 'stale');
    if (state.asked.length > before) asked.push(passed);
  }
  // The gaps after minute 30 are 1, 2, 4, 8 and 16 minutes and then stay at 30: the pause doubles
  // with each failure up to that limit.
  expect(asked).toEqual([30, 31, 33, 37, 45, 61, 91, 121, 151]);
});

test.each([
  [59, 'ready'],
  [61, 'stale'],
  [361, 'unavailable'],
])('an observation of %i minutes ago is %s', async (age, told) => {
  const { state, read } = weather();
  // The server goes on answering with the same observation, so its age decides and not a failure.
  state.answer = () => observed(start);
  await read();
  state.now = start + age * minute;
  expect((await read()).state).toBe(told);
});

test('a reading that is ended says nothing about the service', async () => {
  const { state, read } = weather();
  const ending = new AbortController();
  state.answer = () => {
    ending.abort();
    return fail();
  };
  expect(await read('Kiel', ending.signal)).toEqual({ state: 'unavailable', observation: null });
  // The clock has not moved, so a pause counted from the ended reading would keep this one from
  // asking.
  state.answer = () => observed(start);
  expect((await read('Kiel')).state).toBe('ready');
});

test('of more than 64 places the one that was read longest ago is forgotten', async () => {
  const { state, read } = weather();
  const { places } = (await import('../../../bridge/weatherPlacesData.json')).default;
  const ids = places.slice(0, 65).map(([id]) => `geonames:${id}`);
  for (const id of ids.slice(0, 64)) await read(id);
  // Reading the first place again makes the second the oldest, so the 65th pushes out the second.
  await read(ids[0]);
  await read(ids[64]);
  expect(state.asked).toHaveLength(65);
  await read(ids[0]);
  expect(state.asked).toHaveLength(65);
  await read(ids[1]);
  expect(state.asked).toHaveLength(66);
});
