/*
 * Checks the pure functions of the setup's state, without a window or a Setup object. The helpers
 * build on one another: infoOf lays changes over a base record, and stateOf runs that through
 * setupOf and then opens the dialog. The tests cover how a setup begins, how its status moves,
 * what is searched by itself and which documents are shown.
 */
import { expect, test } from 'vitest';
import type { CurriculumCandidate, CurriculumSearch, FirstRunState, SetupInfo } from '../../bridge/plan';
import { askedFor, atStep, foundDocuments, lookOf, putOff, setupOf, wantedSearch, type SetupState } from './setupState';

const record: FirstRunState = {
  status: 'pending',
  step: 'welcome',
  course: null,
  theme: 'system',
  language: 'de',
  ai: false,
  notifications: false,
};
/**
 * Differs from the base record in both values, so a result shows whether the window or the record
 * has won.
 */
const dark = { theme: 'dark', language: 'en' } as const;
const infoOf = (state: Partial<FirstRunState>, existingUser = false): SetupInfo => ({
  state: { ...record, ...state },
  existingUser,
  plans: [],
});
/**
 * Opens the dialog after setupOf, which never does so itself; wantedSearch would otherwise answer
 * undefined in each case.
 */
const stateOf = (state: Partial<FirstRunState>, more: Partial<SetupState> = {}): SetupState => ({
  ...setupOf(infoOf(state), dark),
  shown: 'dialog',
  ...more,
});
/**
 * The scope "focused" marks a search that has gone beyond the list of courses, so it leaves
 * nothing more to look for in the selection.
 */
const search: CurriculumSearch = {
  courses: [{ id: '12', title: 'Klasse' }],
  candidates: [],
  complete: true,
  issues: [],
  pages: 1,
  checkedAt: '',
  scope: 'focused',
};

test.each([
  ['pending', false, 'soon'],
  ['pending', true, 'offer'],
  ['started', false, 'soon'],
  ['started', true, 'soon'],
  ['completed', false, 'nothing'],
  ['skipped', true, 'nothing'],
] as const)('a setup that is %s, for somebody who used the app before: %s, shows %s', (status, existing, shown) => {
  expect(setupOf(infoOf({ status }, existing), dark).shown).toBe(shown);
});

test('only somebody who has chosen a theme and a language gets them back', () => {
  expect(lookOf(infoOf({}))).toBeNull();
  expect(setupOf(infoOf({}), dark).record).toMatchObject(dark);
  expect(lookOf(infoOf({ status: 'skipped' }))).toEqual({ theme: 'system', language: 'de' });
  // The stored review comes back as the selection, since a preview does not outlive the window.
  expect(setupOf(infoOf({ status: 'started', step: 'review' }), dark).record).toMatchObject({
    step: 'selection',
    theme: 'system',
  });
});

test('a setup that was completed once stays so, whatever is done in it later', () => {
  // Each row holds the status before, after going to a step, and after putting off.
  for (const [status, going, later] of [
    ['pending', 'started', 'skipped'],
    ['skipped', 'started', 'skipped'],
    ['completed', 'completed', 'completed'],
  ] as const) {
    // Starting from the review lets putOff show both of its effects, the status and the step back
    // to the selection.
    const before = { ...record, status, step: 'review' } as const;
    expect(atStep(before, 'course')).toMatchObject({ status: going, step: 'course' });
    expect(putOff(before)).toMatchObject({ status: later, step: 'selection' });
  }
  // Asking again for a completed setup begins at the welcome, yet its status does not fall back to
  // "started".
  expect(askedFor(stateOf({ status: 'completed', step: 'done' })).record).toMatchObject({
    status: 'completed',
    step: 'welcome',
  });
  // A setup still under way goes on where it stood.
  expect(askedFor(stateOf({ status: 'started', step: 'connections' })).record.step).toBe('connections');
});

const course = { id: '12', title: 'Klasse' };
/**
 * The prefix "local-" is what tells a course of this computer from one of the platform.
 */
const local = { id: 'local-7', title: 'Abendkurs' };
// The expected value is "courses", the id of the chosen course, or undefined for no search. A
// failed search is known by searched being equal to what would be wanted now.
test.each<readonly [string, SetupState, string | undefined]>([
  ['the courses', stateOf({ step: 'course' }), 'courses'],
  [
    'the plan of the chosen course',
    stateOf({ step: 'selection', course }, { search: { ...search, scope: 'courses' } }),
    '12',
  ],
  ['nothing twice', stateOf({ step: 'selection', course }, { search }), undefined],
  ['nothing that failed', stateOf({ step: 'course' }, { searched: 'courses' }), undefined],
  ['nothing for a course that is only here', stateOf({ step: 'selection', course: local }), undefined],
  ['nothing while something runs', stateOf({ step: 'course' }, { busy: 'saving' }), undefined],
  ['nothing unseen', stateOf({ step: 'course' }, { shown: 'nothing' }), undefined],
  ['nothing without a sign-in', stateOf({ step: 'course' }, { waiting: { extended: false } }), undefined],
])('it searches by itself for %s', (_what, state, expected) => {
  expect(wantedSearch(state)).toBe(expected);
});

test('documents that nothing speaks for are counted, and shown on request', () => {
  const found = (id: string, hints: CurriculumCandidate['hints'], courseId = '12') =>
    ({ id, courseId, hints }) as CurriculumCandidate;
  // The first has a hint and is shown, the second has none and is only counted, and the third
  // belongs to course 13 and is left out of both: others is 2 - 1 = 1.
  const candidates = [found('1', ['name']), found('2', []), found('3', ['name'], '13')];
  const state = stateOf({ step: 'selection', course }, { search: { ...search, candidates } });
  expect(foundDocuments(state)).toEqual({ shown: [candidates[0]], others: 1 });
  expect(foundDocuments({ ...state, othersShown: true }).shown).toEqual(candidates.slice(0, 2));
});
