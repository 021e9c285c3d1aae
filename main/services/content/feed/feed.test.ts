/*
 * Tests the two list files from validation to parsing, and the address of a plan's page. The cases
 * start from one valid file of each kind and replace some of its fields, so the problems stem from
 * that change alone. Problems are compared as whole lists, which also fixes their wording and
 * order.
 */
import { expect, test } from 'vitest';
import { contentProblemOf } from './contentFetchError';
import { isPlanPage, parsePlanLinksBytes, planLinkUrl, validatePlanLinks } from './planLinks';
import { parseReportLinesBytes, validateReportLines } from './reportLines';

const head = { schema: 1, class: 'FISI 25-A', updatedAt: '2026-08-31T06:00:00Z' };
const day = { date: '2026-08-31', module: 'Netzwerke verstehen', lines: ['Subnetze berechnet'] };
const lines = { kind: 'tovilo-report-lines', ...head, days: [day] };
/**
 * Three characters and 17 times "x" make 20, the exact length of a plan's id.
 */
const id = 'Ab3'.padEnd(20, 'x');
const plans = { kind: 'tovilo-plan-links', ...head, plans: [{ id, title: 'Netzwerke' }] };

/**
 * The days differ in nothing but their date, so only the checks of dates can find something.
 */
const onDates = (...dates: readonly string[]) => ({ days: dates.map((date) => ({ ...day, date })) });
const ofLines = (...of: readonly unknown[]) => ({ days: [{ ...day, lines: of }] });

// A wrong kind or schema ends the validation, so "days: 7" adds no problem in the second case.
// With the invalid date, "2026-02-30" is not kept as the last one: day 3 is compared with day 1
// and, having the same date, is not later.
test.each([
  ['a valid file', {}, []],
  [
    'another kind and schema, and nothing more',
    { kind: 'x', schema: '1', days: 7 },
    ['"kind" is not "tovilo-report-lines".', '"schema" is not 1.'],
  ],
  [
    'what is around the days',
    { class: ' A', updatedAt: '2026-08-31', more: 1, days: {} },
    [
      "The file has other fields than the format's.",
      `"class" is not a class's code.`,
      '"updatedAt" is not an instant in UTC.',
      '"days" is not a list.',
    ],
  ],
  ['more days than a course has', { days: Array.from({ length: 1501 }) }, ['"days" holds more than 1500 days.']],
  [
    'an invalid date hides no wrong order',
    onDates('2026-03-02', '2026-02-30', '2026-03-02'),
    ['Day 2 has no calendar date.', 'Day 3 (2026-03-02) is not after the day before it.'],
  ],
  ['a day with more to it', { days: [{ ...day, code: 'NET1' }] }, ['Day 1 is not a day of the format.']],
  ['a fifth line', ofLines('a', 'b', 'c', 'd', 'e'), ['Day 1 does not have one to 4 lines.']],
  ['a line that ends in a blank', ofLines('a '), ['Day 1 has a line that is not one line of at most 90 characters.']],
  ['two lines in one', ofLines('a\u2028b'), ['Day 1 has a line that is not one line of at most 90 characters.']],
])('report lines: %s', (_what, change, problems) => {
  expect(validateReportLines({ ...lines, ...change })).toEqual(problems);
});

test('a file of nonsense gets no endless list of problems', () => {
  const days = Array.from({ length: 1500 }, () => ({ date: 1, module: 2, lines: 3 }));
  // Each of these days has three problems: its date, its module and its number of lines. After six
  // days there are 18, after the seventh 21, which passes the 20 at which the loop stops.
  expect(validateReportLines({ ...lines, days })).toHaveLength(21);
});

test.each([
  ['a valid file', {}, []],
  ['more than a list shows', { plans: Array.from({ length: 61 }) }, ['"plans" holds more than 60 plans.']],
  ['a plan that is there twice', { plans: [...plans.plans, ...plans.plans] }, [`Plan 2 (${id}) is in the list twice.`]],
  [
    'neither id nor title',
    { plans: [{ id: 'a/../b', title: '' }] },
    ["Plan 1 has no plan's id.", 'Plan 1 has no title of at most 120 characters.'],
  ],
])('learning plans: %s', (_what, change, problems) => {
  expect(validatePlanLinks({ ...plans, ...change })).toEqual(problems);
});

/**
 * Gives the pair 'none' and an empty text when nothing was thrown, so a file that is wrongly taken
 * fails the comparison.
 */
const problemOf = (parse: () => unknown): readonly [string, string] => {
  try {
    parse();
  } catch (failure) {
    return [contentProblemOf(failure), (failure as Error).message];
  }
  return ['none', ''];
};

// The rows follow the order of the checks in parseFile: size, UTF-8, JSON, kind, schema, then all
// the rest. Schema 2 is a whole number above 1 and so 'unsupported-schema'; the text "1" is no
// number and so 'malformed'.
test.each([
  [Buffer.alloc(1024 * 1024 + 1), 'too-large', 'The Berichtsheft lines are larger than the format allows.'],
  [Buffer.from([0xff]), 'malformed', 'The file of the Berichtsheft lines is not UTF-8.'],
  [Buffer.from('{'), 'malformed', 'The file of the Berichtsheft lines is not JSON.'],
  [plans, 'malformed', 'The file is not one of Berichtsheft lines.'],
  [{ ...lines, schema: 2 }, 'unsupported-schema', 'The Berichtsheft lines are of schema 2; this Tovilo reads 1.'],
  [{ ...lines, schema: '1' }, 'malformed', 'The Berichtsheft lines are of schema "1"; this Tovilo reads 1.'],
  [
    { ...lines, class: '', days: 1 },
    'malformed',
    `The Berichtsheft lines are not valid: "class" is not a class's code.; "days" is not a list.`,
  ],
])('a file that is not taken says why: %#', (file, problem, message) => {
  // Buffers go in as they are, to reach the checks that come before the JSON is read.
  const bytes = Buffer.isBuffer(file) ? file : Buffer.from(JSON.stringify(file));
  expect(problemOf(() => parseReportLinesBytes(bytes))).toEqual([problem, message]);
});

test('a plan has one page, with whatever stands behind its address', () => {
  expect(parsePlanLinksBytes(Buffer.from(JSON.stringify(plans)))).toEqual(plans);
  const page = planLinkUrl(id);
  expect(page).toBe(`https://simpleclub.test/learn/plan/${id}?origin=shareLink`);
  // Only the first "x" is replaced, which leaves a valid id of another plan.
  const other = id.replace('x', 'y');
  // Query and fragment do not matter, but a slash after the id makes another path, and another
  // host is refused.
  const answers = [page, `${page}&x#y`, page.replace('?', '/?'), page.replace('simpleclub', 'x'), 'no address'];
  expect(answers.map((address) => isPlanPage(address, id))).toEqual([true, true, false, false, false]);
  // An empty id would lead to exactly this path, "/learn/plan/", so only the check of the id makes
  // the second answer false.
  expect([isPlanPage(page, other), isPlanPage('https://simpleclub.test/learn/plan/', '')]).toEqual([false, false]);
  expect(() => planLinkUrl('../library')).toThrow("Not a plan's id.");
});
