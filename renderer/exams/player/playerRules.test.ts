/*
 * Checks the pure rules behind the player: which pick stays on screen, what is known of its
 * saving, and what the time left leads to. Times are passed in as plain numbers, so no clock has
 * to be faked. The states come from the same helpers as in the player's tests.
 */
import { expect, test } from 'vitest';
import type { ExamPlayerState, QuestionState } from '../../../bridge/player';
import { questionAt, shownAgain } from '../testing/attempt';
import { carryOver, isDirty, remainingAt, savesAfter, selectedKeyOf, showsClock, statusAfterStep } from './playerRules';

const second = questionAt(2);
const savedSecond: QuestionState = {
  ...questionAt(3),
  navigation: questionAt(3).navigation?.map((place) => ({ ...place, status: 'answered' })) ?? [],
};

// Each row starts from a pick of 2B on question 2 that the step carried. The columns are the state
// that came back, the key that is kept and the status.
test.each<readonly [string, ExamPlayerState, string | null, string]>([
  ['the next question after a save', savedSecond, null, 'saved'],
  ['the next question although the platform has no answer', questionAt(3), null, 'clean'],
  ['a save that was refused', shownAgain(second, 'save-rejected'), '2B', 'error'],
  ['a save that was lost', shownAgain(second, 'recovered-not-saved'), '2B', 'error'],
  ['a save that arrived all the same', shownAgain(second, 'recovered-saved', '2B'), null, 'saved'],
  ['a finish that was interrupted', shownAgain(second, 'finish-interrupted', '2B'), null, 'clean'],
  ['a refused save of a question that lost the option', shownAgain(questionAt(3), 'save-rejected'), null, 'error'],
])('after a pick comes %s', (_, state, kept, status) => {
  expect(carryOver(second, '2B', state)?.key ?? null).toBe(kept);
  expect(statusAfterStep(second, true, state)).toBe(status);
});

test('a pick counts for the question on which it was made, until the platform has it', () => {
  const choice = { token: 'question-2', key: '2B' };
  expect([selectedKeyOf(second, choice), isDirty(second, choice)]).toEqual(['2B', true]);
  // The token belongs to question 2, so question 1 ignores the pick and shows its own saved 1A.
  expect([selectedKeyOf(questionAt(1), choice), isDirty(questionAt(1), choice)]).toEqual(['1A', false]);
  expect(isDirty(questionAt(2, { question: { changePending: true } }), null)).toBe(true);
});

test('the time left counts from the moment at which it came', () => {
  const state = questionAt(1, { timing: { remainingMs: 1000 } });
  // At 500, before the arrival at 1000, the full time counts; at 1400 it is 1000 − 400 = 600; at
  // 9000 it stops at zero.
  expect([500, 1400, 9000].map((now) => remainingAt(state, 1000, now))).toEqual([1000, 600, 0]);
  expect(remainingAt({ ...state, kind: 'finished' }, 1000, 1000)).toBeUndefined();
});

test('a test that is open for days has a clock only on the last one', () => {
  const hours = (count: number, more = {}) => questionAt(1, { timing: { remainingMs: count * 3_600_000, ...more } });
  const open = hours(30, { isRough: true });
  // 30 hours with a rough end show no clock; seven hours later 23 are left, which is below a day.
  expect([0, 7 * 3_600_000].map((now) => showsClock(open, remainingAt(open, 0, now)))).toEqual([false, true]);
  expect(showsClock(hours(30), 30 * 3_600_000)).toBe(true);
});

test('past an end that was moved each choice is saved at once, and one that failed is not sent without end', () => {
  const moved = questionAt(1, { endMoved: true });
  const after = (remaining: number | undefined) => [false, true].map((failed) => savesAfter(moved, remaining, failed));
  expect(after(undefined)).toEqual([0, undefined]);
  // The working time still counts.
  expect(after(60_000)).toEqual([0, 45_000]);
  // At exactly zero nothing is sent any more, whether or not a save has failed.
  expect(after(0)).toEqual([undefined, undefined]);
});
