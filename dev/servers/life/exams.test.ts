/*
 * Checks what `Exams` offers as time passes, and how `pointsFor` counts. The helper builds a fresh
 * `Exams` for each call, with a clock that moves only through `pass`, so no test waits or sees
 * another's attempts.
 */
import { expect, test } from 'vitest';
import { networkQuestions } from './examQuestions';
import { Exams, pointsFor, type TestSettings } from './exams';
import { People } from './people';

const person = new People().named('azeidler');

function exam(settings: Partial<TestSettings>) {
  let minutes = 0;
  const exams = new Exams(() => new Date(minutes * 60_000));
  // The settings come last, so a test can replace even the questions.
  exams.add('1', { questions: networkQuestions, ...settings });
  return {
    exams,
    pass: (more: number) => (minutes += more),
    offer: () => exams.offer('1', person),
    start: () => exams.start('1', person),
    finish: () => exams.finish('1', person),
  };
}

test('time that runs out hands nothing in, and leaves no further attempt', () => {
  const { exams, pass, offer, start } = exam({ workingMinutes: 30, allowedAttempts: 3 });
  start();
  pass(29);
  expect(offer()).toEqual({ kind: 'resume' });
  // Now 31 minutes have gone, past the limit of 30; the attempt still counts as running because
  // `offer` ends one only under `ownTimeEach`.
  pass(2);
  expect(offer()).toEqual({ kind: 'none', reason: 'time-up' });
  expect(exams.running('1', person)).toBeDefined();
  expect(exams.shownAttempts('1', person)).toHaveLength(1);
});

test('with a time of its own for each attempt, the next one can begin', () => {
  const { exams, pass, offer, start } = exam({ workingMinutes: 30, ownTimeEach: true, allowedAttempts: 2 });
  start();
  pass(31);
  // This call itself finishes the old attempt at its deadline; without it, `start` would return
  // that attempt again.
  expect(offer()).toEqual({ kind: 'start', again: true });
  expect(exams.running('1', person)).toBeUndefined();
  start();
  pass(31);
  // Both attempts are used up, so the second is left running and its time is simply over.
  expect(offer()).toEqual({ kind: 'none', reason: 'time-up' });
});

test('after an attempt there may be a wait, or nothing left', () => {
  const waiting = exam({ waitMinutes: 60 });
  waiting.start();
  waiting.finish();
  // A partial match, because the offer also carries the `until` date.
  expect(waiting.offer()).toMatchObject({ reason: 'waiting' });
  waiting.pass(61);
  expect(waiting.offer()).toEqual({ kind: 'start', again: true });
  const once = exam({ allowedAttempts: 1 });
  once.start();
  once.finish();
  expect(once.offer()).toMatchObject({ reason: 'no-attempt-left' });
});

test('answers bring points part by part, an order only as a whole', () => {
  const [, multiple, , ordering, cloze] = networkQuestions;
  expect(multiple && pointsFor(multiple, ['1', '1', '1', ''])).toBe(3);
  expect(ordering && pointsFor(ordering, ['1', '3', '2', '0'])).toBe(0);
  // The gap left open costs its own share and no more.
  expect(cloze && pointsFor(cloze, ['10.20.30.1', '', '240'])).toBe(2);
});
