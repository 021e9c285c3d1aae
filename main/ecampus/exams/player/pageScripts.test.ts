/*
 * Checks how the timer and the edit control are read out of a page's script text, which is matched
 * and never run. The helpers build such scripts with one part changed per case, so a failing row
 * points at that part. Timings go through parseExamTiming first and then into the two functions
 * for what is left; a script that is there but cannot be read has to come out as 'malformed', not
 * as undefined.
 */
import { expect, test } from 'vitest';
import { editControlOf, parseExamTiming, remainingMsAt, remainingSecondsAt } from './pageScripts';

/**
 * Yields script source, not a moment. Month 11 is December, because the scripts count months from
 * 0.
 */
const date = (time: string, day = '2026, 11, 30'): string => `(new Date(${day}, ${time})).getTime() / 1000`;
/**
 * By default 30 of 90 minutes have passed. What `more` holds comes after the first assignments, so
 * it can set test_end again as a page with an end does.
 */
const timer = ({ now = date('10, 0, 0'), start = date('9, 30, 0'), minutes = '90', seconds = '0', more = '' } = {}) =>
  `var test_end = -1,\n server_date = ${now}, test_start = ${start},\n test_time_min = ${minutes}, test_time_sec = ${seconds}, redirectUrl = "";${more}`;
const end = (time: string): string => ` test_end = ${date(time)};`;

test('the working time is in Berlin’s time, with months that count from 0', () => {
  expect(parseExamTiming(['var x = 1;', timer()], true)).toEqual({
    serverNowMs: Date.parse('2026-12-30T09:00:00Z'),
    startedAtMs: Date.parse('2026-12-30T08:30:00Z'),
    limitSeconds: 5400,
  });
  expect(parseExamTiming(['var x = 1;'], false)).toBeUndefined();
});

// With 60 minutes, 3600 - 1800 leaves 1800 seconds; an end at 10:10 cuts that to 600. A limit of
// 29:59 gives 1799 - 1800 = -1, which is raised to 0.
test.each([
  ['of half an hour', timer({ minutes: '60' }), 1800],
  ['that the end of the test cuts short', timer({ minutes: '60', more: end('10, 10, 0') }), 600],
  ['of a test that is over', timer({ minutes: '60', more: end('10, 0, 0') }), 0],
  ['that is used up', timer({ minutes: '29', seconds: '59' }), 0],
])('what is left of a time %s', (_of, script, seconds) => {
  const timing = parseExamTiming([script], true);
  if (!timing || timing === 'malformed') throw new Error('There is no time.');
  expect(remainingSecondsAt(timing)).toBe(seconds);
  // A clock that reads earlier than the time of asking must not add time.
  expect(remainingMsAt(timing, 5000, 4000)).toBe(seconds * 1000);
  expect(remainingMsAt(timing, 5000, 65_250)).toBe(Math.max(0, seconds * 1000 - 60_250));
});

// Month 1 is February, so its day 30 does not exist. The start at 10:01:01 lies 61 seconds ahead,
// just past the one minute that is tolerated.
test.each([
  ['no timer', [], true],
  ['no place to show it', [timer()], false],
  ['two timers', [timer(), timer()], true],
  ['no time at all', [timer({ minutes: '0' })], true],
  ['no minutes', [timer({ minutes: 'x' })], true],
  ['no such day', [timer({ now: date('10, 0, 0', '2026, 1, 30') })], true],
  ['no such hour', [timer({ start: date('24, 0, 0') })], true],
  ['a start after now', [timer({ start: date('10, 1, 1') })], true],
  ['a start two years ago', [timer({ start: date('10, 0, 0', '2024, 11, 30') })], true],
  ['an end that is no date', [timer({ more: ' test_end = later();' })], true],
])('a working time with %s cannot be read', (_what, scripts, hasTimeLeft) => {
  expect(parseExamTiming(scripts, hasTimeLeft)).toBe('malformed');
});

/**
 * The address contains `})` on purpose: the match must run on to the brace before `catch` and not
 * stop inside a string.
 */
const settings = {
  isAnswered: true,
  isAnswerChanged: false,
  autosaveUrl: '',
  autosaveInterval: 0,
  saveOnTimeReachedUrl: 'ilias.php?a=1&b=})',
  withFormChangeDetection: true,
  withBackgroundChangeDetection: false,
  forcedInstantFeedback: false,
  nextQuestionLocks: false,
};
const start = (value: unknown): string =>
  `try { il.TestPlayerQuestionEditControl.init(${JSON.stringify(value)}); } catch (e) { console.log(e); }`;

test('the edit control is read, and refused unless all of it is there', () => {
  expect(editControlOf(['il.Other.init({});'])).toBeUndefined();
  expect(editControlOf(['', start({ ...settings, more: 1 })])).toMatchObject(settings);
  expect(editControlOf([start(settings), start(settings)])).toBe('malformed');
  expect(editControlOf([start(settings).replace('true', 'isTrue()')])).toBe('malformed');
  for (const name of Object.keys(settings)) {
    // JSON.stringify drops an undefined field, so this tests a missing one; null stays in the text
    // and fails on its type.
    expect(editControlOf([start({ ...settings, [name]: undefined })]), name).toBe('malformed');
    expect(editControlOf([start({ ...settings, [name]: null })]), name).toBe('malformed');
  }
});
