/*
 * Checks the pure functions of a practice run and its score against one small practice, whose
 * unsupported q2 is never asked. Clock times and random draws are passed in, so nothing here waits
 * or depends on chance. Each step returns a run that the next one takes, and `toBe` shows that a
 * step without effect hands back the very same object.
 */
import { expect, test } from 'vitest';
import { matching, multipleChoice, practiceOf, singleChoice } from '../testing/practice';
import {
  assignMatch,
  availableModes,
  chooseAnswer,
  endRun,
  goTo,
  isOpen,
  remainingMs,
  startRun,
  tickOptions,
  timeUp,
  type PracticeRun,
} from './practiceRun';
import { scoreRun } from './practiceScore';

/**
 * The 60 seconds become a deadline only in runs started with `timed`.
 */
const record = practiceOf(
  [
    singleChoice('q1', 2),
    { kind: 'unsupported', id: 'q2', originalPosition: 2, reason: 'type' },
    multipleChoice('q3'),
    matching('q4'),
  ],
  { originalDurationSeconds: 60 },
);
const full = { mode: 'full', shuffle: false, timed: false } as const;
const start = (options: Partial<Parameters<typeof startRun>[1]> = {}, now = 1000, random?: () => number): PracticeRun =>
  startRun(record, { ...full, ...options }, now, random);

test('a mode is offered while it has questions, and takes them in the order of the exam', () => {
  const modes = availableModes(record, ['q4', 'gone', 'q1']);
  expect(modes.map(({ mode, count }) => `${mode} ${count}`)).toEqual([
    'full 3',
    'original-mistakes 2',
    'last-mistakes 2',
  ]);
  // An id the practice does not know matches no question, so last-mistakes counts 0 and is
  // dropped.
  expect(availableModes(record, ['gone'])).toHaveLength(2);
  expect(start({ mode: 'last-mistakes', lastMistakes: ['q4', 'q1'] }).order).toEqual(['q1', 'q4']);
  expect(() => start({ mode: 'last-mistakes' })).toThrow('A practice run needs at least one question.');
});

// With draws of 0, place 2 swaps with 0 to give q4, q3, q1, then 1 with 0 to give q3, q4, q1. NaN
// counts as 0; a draw of 1 would reach place 3 and is held at the last one.
test.each([
  [() => 0, ['q3', 'q4', 'q1']],
  [() => 0.999, ['q1', 'q3', 'q4']],
  [() => NaN, ['q3', 'q4', 'q1']],
  [() => 1, ['q1', 'q3', 'q4']],
])('shuffled by %s', (random, order) => expect(start({ shuffle: true }, 0, random).order).toEqual(order));

test('the time runs from the start to the deadline, whoever looks when', () => {
  const run = start({ timed: true });
  // Started at 1000, the deadline is 61000. A reading before the start counts as the start, so 500
  // also leaves 60000.
  expect([500, 1000, 31_000, 61_000, 99_000].map((now) => remainingMs(run, now))).toEqual([
    60_000, 60_000, 30_000, 0, 0,
  ]);
  expect([timeUp(run, 60_999), timeUp(run, 61_000)]).toEqual([false, true]);
  // The deadline itself is already too late for an answer.
  expect(chooseAnswer(record, run, 'q1', 'q1A', 61_000)).toBe(run);
  const ended = endRun(run, 99_000, 'time');
  expect(ended.ended).toEqual({ at: 61_000, by: 'time' });
  expect(endRun(ended, 99_999, 'student')).toBe(ended);
  // Once a run has ended, its own end counts instead of the clock: 61000 - 31000.
  expect(remainingMs(endRun(run, 31_000, 'student'), 99_000)).toBe(30_000);
  expect([remainingMs(start(), 99_000), isOpen(start(), 1e9)]).toEqual([undefined, true]);
});

test('answers are kept as they stand in the question; what changes nothing gives back the same run', () => {
  const run = start();
  const chosen = chooseAnswer(record, run, 'q1', 'q1B', 2000);
  expect(chosen.answers).toEqual({ q1: 'q1B' });
  // In turn: the same key again, a key of another question, the wrong kind of question, a question
  // not asked, nothing ticked where nothing was, one foreign key that voids the whole tick, no
  // match to take back, a target that is not offered, and a place held at 0.
  for (const same of [
    chooseAnswer(record, chosen, 'q1', 'q1B', 2000),
    chooseAnswer(record, chosen, 'q1', 'q3A', 2000),
    chooseAnswer(record, chosen, 'q3', 'q3A', 2000),
    chooseAnswer(record, chosen, 'q2', 'q2A', 2000),
    tickOptions(record, chosen, 'q3', [], 2000),
    tickOptions(record, chosen, 'q3', ['q3A', 'q1A'], 2000),
    assignMatch(record, chosen, 'q4', 'q4A', undefined, 2000),
    assignMatch(record, chosen, 'q4', 'q4A', 'q4A', 2000),
    goTo(chosen, -3),
  ])
    expect(same).toBe(chosen);

  // The ticks are filtered from the offered options, which sorts them and drops the repeated q3C.
  const ticked = tickOptions(record, run, 'q3', ['q3C', 'q3A', 'q3C'], 2000);
  expect(ticked.answers).toEqual({ q3: ['q3A', 'q3C'] });
  expect(tickOptions(record, ticked, 'q3', [], 2000).answers).toEqual({});

  const one = assignMatch(record, run, 'q4', 'q4C', 'q41', 2000);
  const two = assignMatch(record, one, 'q4', 'q4A', 'q41', 2000);
  // Two sources may share a target, and the pairs follow the order of the sources, not that of the
  // matching.
  expect(two.answers['q4']).toMatchObject({ assignments: [{ sourceKey: 'q4A' }, { sourceKey: 'q4C' }] });
  expect(assignMatch(record, one, 'q4', 'q4C', undefined, 2000).answers).toEqual({});
});

test.each([
  [99, 2],
  [1.7, 1],
])('to the question at %d', (index, current) => expect(goTo(start(), index)).toMatchObject({ current }));

/**
 * The place of a target picks its source: pairs('1', '2') matches q4A with q41 and q4B with q42,
 * and leaves q4C open.
 */
const pairs = (...targets: readonly string[]) => ({
  kind: 'matching' as const,
  assignments: targets.map((target, at) => ({ sourceKey: `q4${'ABC'[at] ?? ''}`, targetKey: `q4${target}` })),
});

test.each([
  ['q1', 'q1A', 'correct'],
  ['q1', 'q1B', 'wrong'],
  ['q3', ['q3C', 'q3A'], 'correct'],
  ['q3', ['q3A'], 'wrong'],
  ['q3', ['q3A', 'q3B', 'q3C'], 'wrong'],
  ['q3', undefined, 'unanswered'],
  ['q4', pairs('1', '2', '3'), 'correct'],
  ['q4', pairs('1', '2', '2'), 'wrong'],
  ['q4', pairs('1', '2'), 'wrong'],
])('%s answered with %j is %s', (id, answer, verdict) => {
  const answers = answer === undefined ? {} : { [id]: answer };
  // Answers are put in directly, so scoring also meets an order that tickOptions would not store,
  // such as q3C before q3A.
  expect(scoreRun(record, { ...start(), answers }).verdicts[id]).toBe(verdict);
});

test('the score counts questions, and points where each question has some', () => {
  const run = chooseAnswer(
    record,
    start({ shuffle: true }, 1000, () => 0),
    'q1',
    'q1A',
    2000,
  );
  expect(scoreRun(record, endRun(run, 3000, 'student'))).toMatchObject({
    total: 3,
    correct: 1,
    unanswered: 2,
    percent: 33,
    points: { reached: 2, max: 4 },
    mistakes: ['q3', 'q4'],
    endedBy: 'student',
  });
  // One question without points is enough to leave the points out.
  const some = practiceOf([singleChoice('q1', 2), singleChoice('q2')]);
  expect(scoreRun(some, startRun(some, full, 0))).not.toHaveProperty('points');
});
