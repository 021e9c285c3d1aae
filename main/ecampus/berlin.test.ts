/*
 * Checks how written dates become calendar days and UTC moments by Berlin clocks, in winter, in
 * summer and around both clock changes. Relative words are read against a fixed day, so those
 * results don't depend on when the tests run.
 */
import { expect, test } from 'vitest';
import { addDays, berlinInstant, berlinWallClockMs, parseIliasDateTime, todayInBerlin } from './berlin';

test.each([
  ['5. März 2024, 14:30', '2024-03-05', '2024-03-05T13:30:00.000Z'],
  ['12. Mär 2023, 10:15', '2023-03-12', '2023-03-12T09:15:00.000Z'],
  ['05.07.2024 9:05', '2024-07-05', '2024-07-05T07:05:00.000Z'],
  ['Abgabe: 24. Dez. 2024', '2024-12-24', '2024-12-23T23:00:00.000Z'],
  ['Heute, 07:58', '2024-03-01', '2024-03-01T06:58:00.000Z'],
  ['Gestern, 16:40', '2024-02-29', '2024-02-29T15:40:00.000Z'],
  ['Today, 4:59pm', '2024-03-01', '2024-03-01T15:59:00.000Z'],
  ['Today, 12:05am', '2024-03-01', '2024-02-29T23:05:00.000Z'],
  ['Tomorrow', '2024-03-02', '2024-03-01T23:00:00.000Z'],
])('reads "%s"', (text, date, instant) => {
  expect(parseIliasDateTime(text, '2024-03-01')).toMatchObject({ date, instant });
});

// The 31st of February would roll over into March, so it is refused. "5. Quartal 2024" has the
// shape of a named month, and its failure ends the search before the valid date behind it is
// tried.
test.each(['31.02.2024', '5. Quartal 2024, 05.03.2024', 'Version 3.1', ''])('finds no date in "%s"', (text) => {
  expect(parseIliasDateTime(text)).toBeUndefined();
});

// 02:30 on 31 March doesn't exist: the first offset of two hours leads to 00:30 UTC, where the
// offset is one hour, which gives 01:30 UTC, or 03:30 on the clock.
test('puts the hour that a clock change skips or repeats where a person would look', () => {
  expect(berlinInstant('2024-03-31', '02:30')).toBe('2024-03-31T01:30:00.000Z');
  expect(berlinInstant('2024-10-27', '02:30')).toBe('2024-10-27T01:30:00.000Z');
  expect(berlinInstant('2024-10-27', '01:30')).toBe('2024-10-26T23:30:00.000Z');
});

test("keeps to Berlin's calendar", () => {
  expect(todayInBerlin(new Date('2024-06-30T22:30:00Z'))).toBe('2024-07-01');
  expect([addDays('2024-02-28', 2), addDays('2024-01-01', -1), addDays('soon', 1)]).toEqual([
    '2024-03-01',
    '2023-12-31',
    undefined,
  ]);
});

test('takes no impossible time', () => {
  expect(berlinWallClockMs(2024, 7, 5, 9, 5, 30)).toBe(Date.UTC(2024, 6, 5, 7, 5, 30));
  for (const [day, hour, minute] of [
    [30, 9, 0],
    [5, 24, 0],
    [5, 9, 60],
    [5, 9.5, 0],
  ] as const)
    expect(berlinWallClockMs(2024, 2, day, hour, minute, 0)).toBeNaN();
});
