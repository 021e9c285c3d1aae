/*
 * Drives the setup in a browser and checks what is shown, focused and announced. `setupAt` gives
 * the answers for somebody at a certain step, and `openAt` opens the workspace with them, where a
 * test can replace single answers. After that a test alternates between `press`, which clicks a
 * button, and `step`, which waits until the next heading has the focus. `listen` collects
 * announcements from the moment it is called, so its place in a test decides which of them count.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { CurriculumSearch, FirstRunState, SetupInfo } from '../../bridge/plan';
import { openWorkspace } from '../frame/testing/openWorkspace';
import { filledStatuses, listen } from '../kit/testing/heard';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { ProfileProvider } from '../workspace/ProfileProvider';
import { FirstRunExperience } from './FirstRunExperience';

/**
 * The comma in `<Data,>` keeps the type parameter from being read as a tag. As `saveFirstRun` it
 * answers with the very state that it is given.
 */
const ok = <Data,>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });
const course = { id: '12', title: 'FISI 25-A' };
/**
 * A search that ran to its end and found no plan; tests override what should differ.
 */
const search: CurriculumSearch = {
  courses: [course],
  candidates: [],
  complete: true,
  issues: [],
  pages: 1,
  checkedAt: '',
  scope: 'focused',
};

/** The answers for somebody who is so far with the setup. */
function setupAt(state: Partial<FirstRunState>, existingUser = false): Partial<Api> {
  // Somebody who has begun and is at the choice of the course, unless `state` says otherwise.
  const info: SetupInfo = {
    state: {
      status: 'started',
      step: 'course',
      course,
      theme: 'system',
      language: 'de',
      ai: false,
      notifications: false,
      ...state,
    },
    existingUser,
    plans: [],
  };
  return {
    getFirstRun: () => ok(info),
    saveFirstRun: ok,
    // Asked without a course it answers for the list of courses, asked with one for the search for
    // a plan.
    discoverCurricula: (courseId) => ok({ ...search, scope: courseId === undefined ? 'courses' : 'focused' }),
  };
}

/**
 * The answers in `api` are spread last and win over those of `setupAt`.
 */
const openAt = (state: Partial<FirstRunState>, existingUser = false, api: Partial<Api> = {}) =>
  openWorkspace({ api: { ...setupAt(state, existingUser), ...api } });

/**
 * Does not wait: a button that is not there yet fails the test at once, so something has to be
 * awaited before.
 */
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));
const step = async (name: string) => waitFor(() => expect(screen.getByRole('heading', { name })).toHaveFocus());

beforeEach(async () => {
  // Storage outlasts a single test, and what one leaves behind must not change how the next
  // begins.
  localStorage.clear();
  await page.viewport(1280, 800);
});

test('whoever hears the setup learns that something is searched, and that nothing was found', async () => {
  // The promise below puts its resolver here at once, before the test calls `finish`.
  let finish: (found: IpcResult<CurriculumSearch>) => void = () => undefined;
  const searched = new Promise<IpcResult<CurriculumSearch>>((resolve) => (finish = resolve));
  const courses = ok<CurriculumSearch>({ ...search, scope: 'courses' });
  // The courses are answered immediately, while the search for the plan stays open until `finish`.
  await openAt({}, false, { discoverCurricula: (courseId) => (courseId === undefined ? courses : searched) });
  await step('Wähle deinen Kurs');
  // Begins only now, so that what the first step announced is not among the two sentences expected
  // below.
  const heard = listen();
  await press('Weiter');
  await step('Dein Kursablaufplan');
  await waitFor(() => expect(heard.at(-1)).toBe('Wird vorbereitet …'));
  finish({ ok: true, data: search });
  await waitFor(() => expect(heard.at(-1)).toMatch(/^Für diesen Kurs haben wir noch keinen möglichen Plan gefunden/));
  // One sentence for the search and one for its outcome; a third would mean that something was
  // said twice.
  expect(heard).toHaveLength(2);
});

test('a search that waits for a new sign-in does not say that there is no plan', async () => {
  const discoverCurricula = vi.fn(() => Promise.resolve({ ok: false, code: 'session-expired', error: '' } as const));
  // Listens from before the opening, so that a wrong sentence is caught however early it comes.
  const heard = listen();
  await openAt({ step: 'selection' }, false, { discoverCurricula });
  await step('Dein Kursablaufplan');
  // The button can be used once the search has ended. Without this wait the checks for missing
  // text would pass before there was an answer.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Weitere Ablagen durchsuchen' })).toBeEnabled());
  expect(discoverCurricula).toHaveBeenCalled();
  expect(screen.queryByText(/noch keinen möglichen Plan gefunden/)).toBeNull();
  expect(heard).not.toContainEqual(expect.stringContaining('noch keinen möglichen Plan gefunden'));
});

test('more courses than are listed do not make the search for a plan incomplete', async () => {
  // Incomplete only as a list of courses: the scope is 'courses' and the issue is its limit. The
  // notice about an incomplete search must not follow from that.
  const courses: CurriculumSearch = { ...search, scope: 'courses', complete: false, issues: ['limit'] };
  const own = { id: 'local-1', title: 'Abendkurs' };
  await openAt({ course: own }, false, { discoverCurricula: () => ok(courses) });
  await screen.findByRole('radio', { name: /^FISI 25-A/ });
  await press('Weiter');
  await step('Dein Kursablaufplan');
  expect(screen.queryByText(/^Die Suche ist unvollständig/)).toBeNull();
});

test('after a PDF that is no plan, only that is said, and not once more what the search has found', async () => {
  const prepareCurriculum = () => Promise.resolve({ ok: false, code: 'invalid-input', error: '' } as const);
  await openAt({ step: 'selection' }, false, { prepareCurriculum });
  await step('Dein Kursablaufplan');
  const local = screen.getByRole('button', { name: 'Eigene PDF importieren' });
  // Lets the first search finish and be announced before `listen` begins; otherwise its sentence
  // would be counted as a repetition.
  await waitFor(() => expect(local).toBeEnabled());
  const heard = listen();
  await userEvent.click(local);
  expect(await screen.findByRole('alert')).toHaveTextContent('nicht vollständig als Kursplan gelesen');
  // Waits until the import is over, so that a sentence which comes with its end is heard as well.
  await waitFor(() => expect(local).toBeEnabled());
  expect(heard.filter((sentence) => sentence.startsWith('Für diesen Kurs'))).toEqual([]);
});

test('a course with a long word for a name leaves the setup as wide as it is', async () => {
  // 14 letters repeated 14 times make 196 characters with no place to break.
  await openAt({ step: 'selection', course: { id: '13', title: 'Fachinformatik'.repeat(14) } });
  await step('Dein Kursablaufplan');
  const content = document.querySelector('dialog[open] header')?.parentElement;
  // Content that sticks out sideways makes `scrollWidth` larger than `clientWidth`. With no dialog
  // both would be undefined and equal, which the next expectation catches.
  expect(content?.scrollWidth).toBe(content?.clientWidth);
  expect(content).toHaveTextContent('Fachinformatik');
});

test('the setup that the settings open lies above them, and a service that it opens lies under nothing', async () => {
  await openAt({ status: 'completed', step: 'done' });
  await press(/, Amira Zeidler$/);
  await userEvent.click(await screen.findByRole('tab', { name: 'Profil & Verbindungen' }));
  await press('Einrichtung starten');
  await step('Willkommen bei Tovilo');
  // The settings opened the setup by a button of the same name, so the next click is confined to
  // this dialog.
  const dialog = within(screen.getByRole('dialog', { name: 'Willkommen bei Tovilo' }));
  await userEvent.click(dialog.getByRole('button', { name: 'Einrichtung starten' }));
  await press('Weiter');
  await press('Keiner davon');
  await press('Dienst öffnen: simpleclub');
  // Neither the setup nor the settings beneath it may stay open above the service.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(document.querySelector('.sidebar [aria-current]')).toHaveAttribute('data-nav', 'learn');
  await press('Einrichtung fortsetzen');
  // The setup goes on at the step from which the service was opened, not at its beginning.
  await step('Deine Verbindungen');
});

test('a double click leads one step on, and not past the next one', async () => {
  // The spy still answers with the state that it is given, so the setup can go on while its calls
  // are recorded.
  const saveFirstRun = vi.fn(ok<FirstRunState>);
  await openAt({ step: 'connections' }, false, { saveFirstRun });
  await step('Deine Verbindungen');
  await userEvent.dblClick(screen.getByRole('button', { name: 'Weiter' }));
  expect(await screen.findByRole('heading', { name: 'Mach Tovilo zu deinem' })).toBeVisible();
  // A second click that reached the next step would finish the setup, and that would show as a
  // save with 'completed'.
  expect(saveFirstRun).not.toHaveBeenCalledWith(expect.objectContaining({ status: 'completed' }));
});

test('a name that could not be kept cannot be written', async () => {
  const getDisplayName = () => Promise.resolve({ ok: false, code: 'not-found', error: '' } as const);
  // Rendered without the workspace around it, only with the provider of the profile, whose name
  // cannot be read here.
  renderInWindow(
    <ProfileProvider>
      <FirstRunExperience onGoTo={() => undefined} onOpenOutlook={() => undefined} />
    </ProfileProvider>,
    { api: { ...setupAt({ step: 'preferences' }), getDisplayName } },
  );
  await step('Mach Tovilo zu deinem');
  expect(screen.getByRole('textbox', { name: 'Bevorzugter Anzeigename' })).toBeDisabled();
  // The locked name field does not keep the setup from being finished.
  await press('Einrichtung abschließen');
  await step('Tovilo ist bereit');
});

test('somebody who knows the app is asked in passing, and can put it off', async () => {
  const saveFirstRun = vi.fn(ok<FirstRunState>);
  await openAt({ status: 'pending', step: 'welcome', course: null }, true, { saveFirstRun });
  expect(await screen.findByText('Möchtest du deine Einrichtung vervollständigen?')).toBeVisible();
  // The question is visible but in no status region, so it is not read out over what somebody is
  // doing.
  await waitFor(() => expect(filledStatuses()).not.toContain('Möchtest du deine Einrichtung vervollständigen?'));
  // Only the next save fails, later ones answer with `ok` again. The first press therefore shows
  // an error and leaves the banner, and the second one removes it.
  saveFirstRun.mockResolvedValueOnce({ ok: false, code: 'unknown', error: '' });
  await press('Später einrichten');
  expect(await screen.findByRole('alert')).toHaveTextContent('konnte nicht sicher gespeichert werden');
  await press('Später einrichten');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Später einrichten' })).toBeNull());
  expect(saveFirstRun).toHaveBeenLastCalledWith(expect.objectContaining({ status: 'skipped' }));
});

test.each(['Später einrichten', 'Einrichtung starten'])(
  'whoever leaves the banner by "%s" goes on at the heading of the page',
  async (name) => {
    await openAt({ status: 'pending', step: 'welcome', course: null }, true);
    // Views that are hidden stay in the document, so the selector has to pick the heading of the
    // one on screen.
    const atHeading = () => expect(document.querySelector('.view:not([hidden]) main h1')).toHaveFocus();
    // The page first puts the focus on its heading by itself. Going to the button earlier could
    // lose the focus to that.
    await waitFor(atHeading);
    (await screen.findByRole('button', { name })).focus();
    // By keyboard the focus is on the button that is about to vanish, which is why it needs a new
    // place.
    await userEvent.keyboard('{Enter}');
    if (name === 'Einrichtung starten') {
      await step('Willkommen bei Tovilo');
      // Leaves the setup again, since the heading behind it can have the focus only once the
      // dialog is closed.
      await userEvent.keyboard('{Escape}');
    }
    await waitFor(atHeading);
    expect(screen.queryByRole('button', { name })).toBeNull();
  },
);

test('when nobody knows how far the setup is, whoever asks for it is told', async () => {
  const getFirstRun = () => Promise.resolve({ ok: false, code: 'offline', error: '' } as const);
  await openAt({}, false, { getFirstRun });
  // Asks for the setup by an event on the window, with no button involved. As its state could not
  // be read, a message has to appear in place of the dialog.
  window.dispatchEvent(new Event('tovilo:open-first-run'));
  expect(await screen.findByText(/^Das hat gerade nicht geklappt/)).toBeVisible();
  expect(screen.queryByRole('dialog')).toBeNull();
});
