/*
 * Runs Setup against a fake main process and compares what it shows with what gets saved. A shared
 * helper loads the setup, opens the dialog and waits for the first search to end, so a test starts
 * with that search already among the recorded calls. Single answers are then swapped for failures
 * or held back, which shows how Setup orders its saves, drops answers nobody waits for and turns
 * error codes into messages. Much of the state changes before the first await, so several
 * expectations follow a call directly.
 */
import { expect, test, vi } from 'vitest';
import type { Api, IpcFailure, IpcResult } from '../../bridge';
import type { CurriculumPreview, CurriculumSearch, FirstRunState, SetupInfo } from '../../bridge/plan';
import { fakeApi } from '../kit/testing/fakeApi';
import { Setup } from './Setup';

const started: FirstRunState = {
  status: 'started',
  step: 'course',
  course: null,
  theme: 'system',
  language: 'de',
  ai: false,
  notifications: false,
};
const course = { id: '12', title: 'Klasse' };
/**
 * The scope mirrors the question: no course id gives 'courses', an id such as '12' gives
 * 'focused'. Tests read it to tell which search filled the state.
 */
const found = (courseId?: string): CurriculumSearch => ({
  courses: [course],
  candidates: [],
  complete: true,
  issues: [],
  pages: 0,
  checkedAt: '',
  scope: courseId === undefined ? 'courses' : 'focused',
});
/**
 * The cast lets the preview carry just a few fields. The token matters most, because cancelling
 * and confirming pass it on.
 */
const preview = { token: 't', course, warnings: [], existing: null } as unknown as CurriculumPreview;

const ok = <Data>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });
const failed = (code: IpcFailure['code']): Promise<IpcFailure> => Promise.resolve({ ok: false, code, error: '' });

/** An answer that comes when the test says so. */
function later<Data>() {
  // The promise runs its executor at once, so this placeholder is already replaced when the
  // function returns the pair.
  let answer: (data: Data) => void = () => undefined;
  const promise = new Promise<IpcResult<Data>>((resolve) => (answer = (data) => resolve({ ok: true, data })));
  return { promise, answer };
}

/** The setup in an open dialog, with a main process that keeps what it gets. */
async function open(state: Partial<FirstRunState> = {}, api: Partial<Api> = {}) {
  // Saving replaces this variable and getFirstRun reads it at each call, so a later reading gets
  // the last saved record.
  let kept: SetupInfo = { state: { ...started, ...state }, existingUser: false, plans: [] };
  const saveFirstRun = vi.fn((next: FirstRunState) => {
    kept = { ...kept, state: next };
    return ok(next);
  });
  const discoverCurricula = vi.fn((courseId?: string) => ok(found(courseId)));
  const cancelCurriculum = vi.fn(() => ok(null));
  // The overrides come last and win over the defaults. A test that brings its own
  // discoverCurricula must count calls on that one, as the mock returned below is then not called.
  fakeApi({ getFirstRun: () => ok(kept), saveFirstRun, discoverCurricula, cancelCurriculum, ...api });
  const setup = new Setup();
  await setup.load({ theme: 'system', language: 'de' }, () => undefined);
  setup.open();
  const shown = () => setup.state.get();
  const idle = () => vi.waitFor(() => expect(shown()?.busy).toBeNull());
  // Opening starts a search, and Setup does one thing at a time: a prepare or search begun while
  // it is busy would return without doing anything.
  await idle();
  return { setup, shown, idle, kept: () => kept.state, saveFirstRun, discoverCurricula, cancelCurriculum };
}

test('it searches as one goes on, and a choice holds before it is saved', async () => {
  const { setup, shown, idle, kept, discoverCurricula } = await open();
  expect(discoverCurricula.mock.calls).toEqual([[undefined, false]]);
  setup.chooseCourse(course);
  setup.goTo('selection');
  // No await before this: the new record is in the state before the save is sent, and goTo builds
  // on the course chosen just above.
  expect(shown()?.record).toMatchObject({ step: 'selection', course });
  await idle();
  expect(discoverCurricula.mock.calls.slice(1)).toEqual([['12', false]]);
  await vi.waitFor(() => expect(kept()).toMatchObject({ step: 'selection', course }));
});

test('what cannot be saved is taken back, and the next choice is not lost with it', async () => {
  const { setup, shown, kept, saveFirstRun } = await open();
  saveFirstRun.mockImplementationOnce(() => failed('unknown'));
  setup.chooseCourse(course);
  await vi.waitFor(() => expect(shown()).toMatchObject({ message: 'saveFailed', record: { course: null } }));
  // This failing save is no longer the newest when its answer comes, because keep has queued
  // another. Only a failure of the newest save restores the saved record, and the record from keep
  // already contains the course, so one successful save stores both.
  saveFirstRun.mockImplementationOnce(() => failed('unknown'));
  setup.chooseCourse(course);
  expect(await setup.keep({ ai: true })).toBe(true);
  expect(shown()).toMatchObject({ message: null, record: { course, ai: true } });
  expect(kept()).toMatchObject({ course, ai: true });
});

test('whoever puts it off while something is read need not wait, and no preview is left behind', async () => {
  const prepared = later<CurriculumPreview | null>();
  const { setup, shown, kept, cancelCurriculum } = await open(
    { step: 'selection', course },
    { prepareCurriculum: () => prepared.promise },
  );
  const preparing = setup.prepare('7');
  expect(shown()?.busy).toBe('reading');
  // Putting off raises the run number and clears busy without waiting for the document. The late
  // answer below then belongs to an old run, so its preview is cancelled by its token and not
  // shown.
  await setup.putOff();
  expect(shown()).toMatchObject({ shown: 'nothing', busy: null });
  expect(kept()).toMatchObject({ status: 'skipped', step: 'selection' });
  prepared.answer(preview);
  await preparing;
  expect(cancelCurriculum.mock.calls).toEqual([['t']]);
  expect(shown()?.review).toBeNull();
});

test('a search that somebody has left begins again when they come back', async () => {
  // It never settles, so going back has to free the setup by itself, without any answer to the
  // search.
  const never = new Promise<never>(() => undefined);
  const { setup, shown, idle, discoverCurricula } = await open({ course });
  discoverCurricula.mockReturnValueOnce(never);
  setup.goTo('selection');
  expect(shown()?.busy).toBe('reading');
  setup.goBack();
  expect(shown()).toMatchObject({ busy: null, record: { step: 'course' } });
  setup.goTo('selection');
  await idle();
  expect(shown()?.search?.scope).toBe('focused');
  // The first call comes from opening. The two equal ones are the abandoned search and its
  // repetition, which starts because going back cleared the mark that it had been searched.
  expect(discoverCurricula.mock.calls).toEqual([
    [undefined, false],
    ['12', false],
    ['12', false],
  ]);
});

test('a search that the end of the sign-in has stopped goes on after the next one', async () => {
  // Opening uses up the first answer and leaves the setup waiting. The next search meets
  // 'session-changed', asks again at once within the same run and gets the courses. The last one
  // finds the list empty and fails with 'unknown', which makes four calls in all.
  const answers = [() => failed('session-expired'), () => failed('session-changed'), () => ok(found())];
  const discoverCurricula = vi.fn(() => (answers.shift() ?? (() => failed('unknown')))());
  const { setup, shown } = await open({}, { discoverCurricula });
  expect(shown()).toMatchObject({ waiting: { extended: false }, message: null });
  await setup.searchAgain();
  expect(shown()).toMatchObject({ waiting: null, search: { courses: [course] } });
  await setup.searchAgain();
  expect(shown()).toMatchObject({ message: 'discoveryFailed', search: { courses: [course] } });
  expect(discoverCurricula).toHaveBeenCalledTimes(4);
});

// The number counts all searches, including the one from opening, so 1 means that the failure
// started no other.
test.each([
  ['invalid-input', 'parseFailed', 1],
  ['offline', 'unavailable', 1],
  // The search has forgotten the document by now, and finds it again.
  ['forbidden', 'unavailable', 2],
] as const)('a document that cannot be read (%s) leads back to the others', async (code, message, searches) => {
  const { setup, shown, discoverCurricula } = await open(
    { step: 'selection', course },
    { prepareCurriculum: () => failed(code) },
  );
  await setup.prepare('7');
  expect(shown()).toMatchObject({ message, busy: null, record: { step: 'selection' } });
  expect(discoverCurricula).toHaveBeenCalledTimes(searches);
});

test('a preview that is too old is given up; any other failure leaves it to try again', async () => {
  const confirmCurriculum = vi.fn(() => failed('unknown'));
  const { setup, shown } = await open(
    { step: 'selection', course },
    { prepareCurriculum: () => ok(preview), confirmCurriculum },
  );
  await setup.prepare('7');
  await setup.confirm();
  expect(shown()).toMatchObject({ message: 'importFailed', review: { preview } });
  confirmCurriculum.mockImplementationOnce(() => failed('invalid-input'));
  await setup.confirm();
  // Only the review goes. The step stays at 'review', since dropping a preview does not touch the
  // record.
  expect(shown()).toMatchObject({ message: 'importFailed', review: null, record: { step: 'review' } });
});

test('the plan that is taken over reaches the whole window', async () => {
  const changed = vi.fn();
  window.addEventListener('tovilo:curriculum-changed', changed, { once: true });
  // Setup looks only at whether confirming worked, so an empty object is enough as data.
  const { setup, shown } = await open(
    { step: 'selection', course },
    { prepareCurriculum: () => ok(preview), confirmCurriculum: () => ok({} as never) },
  );
  await setup.prepare(null);
  await setup.confirm();
  expect(changed).toHaveBeenCalledOnce();
  expect(shown()).toMatchObject({ review: null, busy: null, message: null });
});

test.each([false, true])(
  'whoever comes back to a plan that was not found has it searched (failed: %s)',
  async (fails) => {
    const { setup, shown, idle, discoverCurricula } = await open({ course });
    // Set after opening, so the failure hits the search in the course and not the one for the list
    // of courses.
    if (fails) discoverCurricula.mockImplementationOnce(() => failed('offline'));
    setup.goTo('selection');
    await idle();
    setup.goBack();
    // The list of courses takes the place of what was found in one of them.
    if (!fails) await setup.searchAgain();
    // Both ways arrive here without a result for the course: the search failed, or the list with
    // scope 'courses' has replaced it. Going back cleared the mark of the earlier search, so this
    // step searches once more.
    setup.goTo('selection');
    await idle();
    expect(shown()).toMatchObject({ message: null, search: { scope: 'focused' } });
  },
);

test('a course on this computer has nothing of a search that was incomplete', async () => {
  const partial = (courseId?: string) => ok({ ...found(courseId), complete: false, issues: ['limit'] as const });
  const own = { ...started, step: 'selection', course: { id: 'local-1', title: 'Abendkurs' } } as const;
  const { setup, shown } = await open({}, { discoverCurricula: partial, createLocalSetupCourse: () => ok(own) });
  await setup.createCourse('Abendkurs');
  // The courses found at opening stay to choose from, while complete: false and the 'limit' issue
  // of that search are reset. The record is the one the main process answered with, taken over
  // whole.
  expect(shown()).toMatchObject({ record: own, search: { courses: [course], complete: true, issues: [] } });
});
