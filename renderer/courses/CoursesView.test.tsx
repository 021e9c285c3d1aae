import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api } from '../../bridge';
import type { RepositoryItem } from '../../bridge/courses';
import type { FolderStep } from '../../bridge/navigation';
import type { AttentionEntry } from '../../bridge/workspace';
import { courseOf, itemOf } from './testing/items';
import { holding, renderCourses } from './testing/renderCourses';

const courses = [courseOf('1', 'Netzwerke'), courseOf('2', 'Linux')];
const files = Array.from({ length: 40 }, (_, at) => itemOf(`${100 + at}`, 'file', `Blatt ${100 + at}`));
const levels = new Map([
  ['1', holding(...files, itemOf('11', 'fold', 'Routing'), itemOf('12', 'fold', 'Labor'))],
  ['11', holding(itemOf('111', 'file', 'Tag 08'))],
  ['2', holding(itemOf('21', 'file', 'Rechte'))],
]);
const contents = (refId: string) => levels.get(refId) ?? ({ ok: false, code: 'forbidden', error: '' } as const);

beforeEach(() => page.viewport(1280, 800));

const option = (name: string | RegExp) => screen.findByRole('option', { name });
const heading = (name: string) => screen.findByRole('heading', { level: 1, name });

test('a level seen before is there without asking again, and a failed one is asked again', async () => {
  const { getContents } = renderCourses({ courses, contents });
  await userEvent.click(await option(/Netzwerke/));
  await userEvent.click(await option(/Labor/));
  await screen.findByText('zUdirav lässt das für dein Konto nicht zu.');
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await userEvent.click(await option(/Labor/));
  await screen.findByText('Der Ordner konnte nicht geladen werden.');
  expect(getContents.mock.calls.flat()).toEqual(['1', '12', '12']);
});

test('the keyboard leads down into a folder and back to the place one came from', async () => {
  renderCourses({ courses, contents });
  (await option(/Netzwerke/)).focus();
  await userEvent.keyboard('{Enter}');
  const routing = await option(/Routing/);
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Labor'));
  await userEvent.keyboard('{ArrowRight}');
  const scroller = routing.closest('.km-listing');
  scroller?.scrollTo({ top: 30 });
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Tag 08'));
  expect(scroller?.scrollTop).toBe(0);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Routing'));
  expect(scroller?.scrollTop).toBe(30);
});

test('a long folder is back where it was scrolled, with the rows that were there', async () => {
  const many = Array.from({ length: 1500 }, (_, at) => itemOf(`${1000 + at}`, 'file', `Seite ${at + 1}.`));
  const long = holding(itemOf('11', 'fold', 'Routing'), ...many);
  const { show } = renderCourses({ courses, contents: (refId) => (refId === '1' ? long : contents(refId)) });
  await userEvent.click(await option(/Netzwerke/));
  const last = await screen.findByText('Seite 1500.');
  last.scrollIntoView();
  const scroller = last.closest('.km-listing');
  const offset = scroller?.scrollTop ?? 0;
  const step = { refId: '1', title: 'Netzwerke', type: 'crs' } as const;
  show({ openRequest: { id: 1, path: [step, { refId: '11', title: 'Routing', type: 'fold' }] } });
  await option(/Tag 08/);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await heading('Netzwerke');
  expect(scroller?.scrollTop).toBe(offset);
  expect(screen.getByText('Seite 1500.')).toBeVisible();
});

test('what is known stays while it is read again, even when that fails', async () => {
  const answers = [levels.get('2'), { ok: false, code: 'offline', error: '' } as const];
  renderCourses({ courses, contents: () => answers.shift() ?? contents('') });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  await userEvent.click(screen.getByRole('button', { name: 'Aktualisieren' }));
  expect(await screen.findByText('Der Ordner konnte nicht geladen werden.')).toBeVisible();
  expect(await option(/Rechte/)).toBeVisible();
});

test('a list that was on its way when the sign-in changed is asked for again', async () => {
  const changed = { ok: false, code: 'session-changed', error: '' } as const;
  const answers = [levels.get('2'), changed, holding(itemOf('22', 'file', 'Dienste'))];
  renderCourses({ courses, contents: () => answers.shift() ?? contents('') });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  await userEvent.click(screen.getByRole('button', { name: 'Aktualisieren' }));
  expect(await option(/Dienste/)).toBeVisible();
});

test('after a click that opened a folder the arrow keys choose from it, and no ring was there before', async () => {
  renderCourses({ courses, contents });
  await userEvent.click(await option(/Linux/));
  const row = await option(/Rechte/);
  await waitFor(() => expect(document.activeElement).toHaveAttribute('role', 'listbox'));
  expect(getComputedStyle(document.activeElement as Element).outlineStyle).toBe('none');
  await userEvent.keyboard('{ArrowDown}');
  expect(row).toHaveFocus();
  expect(row).toHaveAttribute('aria-selected', 'true');
});

test('when the folder under the keyboard goes, the first one left has the focus, then the search', async () => {
  const folder = (id: string) => itemOf(id, 'fold', `Teil ${id}`);
  const file = itemOf('31', 'file', 'Plan');
  const answers = [holding(folder('21'), folder('22'), file), holding(folder('21'), file), holding(file)];
  const { show } = renderCourses({ courses, contents: () => answers.shift() ?? contents('') });
  await userEvent.click(await option(/Linux/));
  (await option(/Teil 22/)).focus();
  const comeNews = (id: number) =>
    show({
      attention: [{ kind: 'materials', id: `material:${id}`, target: 'folder:2', firstSeen: Date.now() + id * 60_000 }],
    });
  comeNews(1);
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Teil 21'));
  comeNews(2);
  await waitFor(() => expect(screen.getByRole('searchbox')).toHaveFocus());
});

const withMembers = (...items: readonly RepositoryItem[]) => {
  const data = { items, capabilities: { members: true } };
  return { ok: true, data } as const;
};

test('members that could not be had are asked for again when someone comes back to them', async () => {
  const expired = { ok: false, code: 'session-expired', error: '' } as const;
  const roster = { ok: true, data: { members: [], complete: true, roleMail: false } } as const;
  let asked = 0;
  const getCourseMembers = () => Promise.resolve(++asked === 1 ? expired : roster);
  renderCourses({ courses, contents: () => withMembers(itemOf('21', 'file', 'Rechte')), api: { getCourseMembers } });
  await userEvent.click(await option(/Linux/));
  await userEvent.click(await screen.findByRole('tab', { name: 'Mitglieder' }));
  await waitFor(() => expect(asked).toBe(1));
  expect(document.title).toBe('Mitglieder – Linux – Tovilo');
  await userEvent.click(screen.getByRole('tab', { name: 'Inhalte' }));
  // Somebody has signed in again.
  await userEvent.click(screen.getByRole('tab', { name: 'Mitglieder' }));
  expect(await screen.findByRole('heading', { name: /^Mitglieder/ })).toBeVisible();
});

test('a course that no longer shows its members leads back to what it holds', async () => {
  const answers = [withMembers(itemOf('21', 'file', 'Rechte')), holding(itemOf('22', 'file', 'Dienste'))];
  const { show } = renderCourses({
    courses,
    contents: () => answers.shift() ?? contents(''),
    api: { getCourseMembers: () => new Promise(() => undefined) },
  });
  await userEvent.click(await option(/Linux/));
  await userEvent.click(await screen.findByRole('tab', { name: 'Mitglieder' }));
  const news = { kind: 'materials', id: 'material:22', target: 'folder:2', firstSeen: Date.now() + 1 } as const;
  show({ attention: [news] });
  expect(await option(/Dienste/)).toBeVisible();
});

test('a double click opens the folder that it is on, and shows the file that it is on', async () => {
  const folder = (id: string) => holding(itemOf(`${id}1`, 'fold', `Teil ${id}1`), itemOf('30', 'file', 'Plan'));
  const { getContents } = renderCourses({ courses, contents: folder });
  await userEvent.click(await option(/Netzwerke/));
  await userEvent.click(await option(/Teil 11/));
  await option(/Teil 111/);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  // It is there at once, and its own folder stands where this one stood.
  await userEvent.dblClick(await option(/Teil 11/));
  expect(await heading('Teil 11')).toBeVisible();
  await page.viewport(900, 700);
  // Until the details have left the list's side, its rows are narrower and read otherwise.
  await waitFor(() => expect(screen.queryByRole('complementary')).toBeNull());
  await userEvent.dblClick(await option(/Plan/));
  expect(await screen.findByRole('dialog', { name: 'Datei' })).toBeVisible();
  expect(getContents.mock.calls.flat()).toEqual(['1', '11']);
});

test('two quick presses unfold and fold a course in the tree', async () => {
  renderCourses({ courses, contents: () => holding(itemOf('11', 'fold', 'Teil 11')) });
  await userEvent.click(screen.getByRole('button', { name: 'Ordnerbaum einblenden' }));
  await userEvent.click(await option(/Netzwerke/));
  await userEvent.dblClick(await screen.findByRole('button', { name: 'Netzwerke zuklappen' }));
  expect(await screen.findByRole('button', { name: 'Netzwerke zuklappen' })).toBeVisible();
  await userEvent.click(screen.getByRole('button', { name: 'Ordnerbaum ausblenden' }));
});

test('a key that is held opens one folder, and nothing in it', async () => {
  const openFile = vi.fn<Api['openFile']>(() => new Promise(() => undefined));
  const inside = (refId: string) =>
    holding(refId === '1' ? itemOf('11', 'fold', 'Routing') : itemOf('111', 'file', 'Tag 08'));
  renderCourses({ courses, contents: inside, api: { openFile } });
  const holdFrom = async (name: string) => {
    await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
    await waitFor(() => expect(document.activeElement).toHaveTextContent(name));
    await userEvent.keyboard('{Enter>9/}');
  };
  (await option(/Netzwerke/)).focus();
  for (const next of ['Routing', 'Tag 08']) {
    await userEvent.keyboard('{Enter}');
    await waitFor(() => expect(document.activeElement).toHaveTextContent(next));
  }
  await holdFrom('Routing');
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Tag 08'));
  expect(openFile).not.toHaveBeenCalled();
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await holdFrom('Netzwerke');
  expect(await heading('Netzwerke')).toBeVisible();
});

test('a folder that is not open yet is closed in the tree, too', async () => {
  const locked = itemOf('21', 'fold', 'Musterlösungen', { locked: true });
  renderCourses({
    courses,
    contents: () => holding(locked),
    api: { getCourseTree: () => new Promise(() => undefined) },
  });
  await userEvent.click(screen.getByRole('button', { name: 'Ordnerbaum einblenden' }));
  await userEvent.click(await option(/Linux/));
  const inTree = await screen.findByRole('button', { name: 'Musterlösungen' });
  expect(inTree).toBeDisabled();
  expect(inTree).toHaveAttribute('title', 'Noch nicht freigeschaltet');
  await userEvent.click(screen.getByRole('button', { name: 'Ordnerbaum ausblenden' }));
});

test('heading and list stand where they stood while the folder was on its way', async () => {
  let answer = (): void => undefined;
  const held = new Promise<ReturnType<typeof holding>>((resolve) => (answer = () => resolve(holding(...files))));
  renderCourses({ courses, contents: () => held });
  const places = () => {
    const title = screen.getByRole('heading', { level: 1 });
    const top = title.closest('main > *')?.getBoundingClientRect().top ?? 0;
    return [title, document.querySelector('.km-listing')].map((one) => (one?.getBoundingClientRect().top ?? 0) - top);
  };
  await option(/Linux/);
  const [top] = places();
  await userEvent.click(await option(/Linux/));
  const before = places();
  expect(before[0]).toBe(top);
  answer();
  await option(/Blatt 101/);
  expect(places()).toEqual(before);
});

test('a folder with files that came since it was read is read again', async () => {
  const answers = [holding(itemOf('21', 'file', 'Rechte')), holding(itemOf('22', 'file', 'Dienste'))];
  const { show } = renderCourses({ courses, contents: () => answers.shift() ?? contents('') });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  const news = { kind: 'materials', id: 'material:22', target: 'folder:2', firstSeen: Date.now() + 1 } as const;
  show({ attention: [news] });
  expect(await option(/Dienste/)).toHaveTextContent('neu');
});

const linux = { refId: '2', title: 'Linux', type: 'crs' } as const;
const day = { refId: '22', title: 'Tag 12', type: 'fold' } as const;

/** What the background check tells of a file that it found just now in the last of these folders. */
function found(id: string, ...path: readonly [FolderStep, ...FolderStep[]]): AttentionEntry {
  const { refId, title } = path.at(-1) ?? path[0];
  const folder = { refId, title, path };
  return { kind: 'materials', id: `material:${id}`, target: `folder:${refId}`, firstSeen: Date.now() + 1, folder };
}

test('a folder and a course that are as new as their first file are where the file is said to be', async () => {
  const dashboards = [courses, [...courses, courseOf('3', 'Datenbanken')]];
  const answers = [holding(itemOf('21', 'file', 'Rechte')), holding(itemOf('22', 'fold', 'Tag 12'))];
  const { show } = renderCourses({
    courses,
    contents: () => answers.shift() ?? contents(''),
    api: { getDashboard: () => Promise.resolve({ ok: true, data: dashboards.shift() ?? [] }) },
  });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  show({ attention: [found('221', linux, day), found('31', { refId: '3', title: 'Datenbanken', type: 'crs' })] });
  expect(await option(/Datenbanken/)).toHaveTextContent('1 neue Datei darunter');
  await userEvent.click(await option(/Linux/));
  expect(await option(/Tag 12/)).toHaveTextContent('1 neue Datei darunter');
});

test('a new folder that was moved since is in the course that tells of its files', async () => {
  const answers = [holding(itemOf('21', 'file', 'Rechte')), holding(itemOf('22', 'fold', 'Tag 12'))];
  const { show } = renderCourses({ courses, contents: () => answers.shift() ?? contents('') });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  const before = found('221', { refId: '1', title: 'Netzwerke', type: 'crs' }, day);
  show({ attention: [before] });
  show({ attention: [{ ...found('221', linux, day), firstSeen: before.firstSeen }] });
  await userEvent.click(await option(/Linux/));
  expect(await option(/Tag 12/)).toHaveTextContent('1 neue Datei darunter');
});

test('whom a notification led into a new folder finds it also on the way back', async () => {
  const answers = [holding(itemOf('21', 'file', 'Rechte')), holding(itemOf('22', 'fold', 'Tag 12'))];
  const { show, getContents } = renderCourses({
    courses,
    contents: (refId) => (refId === '2' ? answers.shift() : undefined) ?? holding(itemOf('221', 'file', 'Dienste')),
  });
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  const openRequest = { id: 1, path: [linux, day] };
  show({ openRequest, attention: [found('221', linux, day)] });
  await option(/Dienste/);
  // It counts as seen now.
  show({ openRequest });
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(await option(/Tag 12/)).toBeVisible();
  // The folder did not wait for the list that was left.
  expect(getContents.mock.calls.flat()).toEqual(['2', '22', '2']);
});

test('only a list that does not lead to a new file is read again, and once where it never does', async () => {
  const getDashboard = vi.fn(() => Promise.resolve({ ok: true, data: courses } as const));
  const { show, getContents, markTargetSeen } = renderCourses({ courses, contents, api: { getDashboard } });
  const visit = async () => {
    await userEvent.click(await option(/Linux/));
    await option(/Rechte/);
    await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  };
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  await waitFor(() => expect(markTargetSeen).toHaveBeenCalledTimes(1));
  // The list was read while the check was still under way.
  const listed = found('21', linux);
  show({ attention: [listed] });
  await waitFor(() => expect(markTargetSeen).toHaveBeenCalledTimes(2));
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await visit();
  expect(getContents).toHaveBeenCalledTimes(1);
  // An author has linked this one in a text, so that it is in no list.
  show({ attention: [listed, found('29', linux)] });
  for (let visits = 0; visits < 3; visits++) await visit();
  expect(getContents).toHaveBeenCalledTimes(2);
  expect(getDashboard).toHaveBeenCalledTimes(1);
});

test('courses that could not be read again are asked for when someone comes back to them', async () => {
  const answers = [courses, undefined, [...courses, courseOf('3', 'Datenbanken')]];
  const getDashboard = vi.fn(() => {
    const data = answers.shift();
    return Promise.resolve(data ? ({ ok: true, data } as const) : ({ ok: false, code: 'offline', error: '' } as const));
  });
  const { show } = renderCourses({ courses, contents, api: { getDashboard } });
  await option(/Linux/);
  show({ attention: [found('31', { refId: '3', title: 'Datenbanken', type: 'crs' })] });
  await waitFor(() => expect(getDashboard).toHaveBeenCalledTimes(2));
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  expect(getDashboard).toHaveBeenCalledTimes(2);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  expect(await option(/Datenbanken/)).toBeVisible();
});

test('courses whose refresh met an expired sign-in are read after the new one, also from within a course', async () => {
  const expired = { ok: false, code: 'session-expired', error: '' } as const;
  const answers = [{ ok: true, data: courses } as const, expired];
  const getDashboard = vi.fn(() => Promise.resolve(answers.shift() ?? ({ ok: true, data: courses } as const)));
  const { show } = renderCourses({ courses, contents, api: { getDashboard } });
  await option(/Linux/);
  await userEvent.click(screen.getByRole('button', { name: 'Aktualisieren' }));
  await waitFor(() => expect(getDashboard).toHaveBeenCalledTimes(2));
  await userEvent.click(await option(/Linux/));
  await option(/Rechte/);
  show({ resumes: 1 });
  await waitFor(() => expect(getDashboard).toHaveBeenCalledTimes(3));
});

test('new files stay new until they are in the list', async () => {
  const offline = { ok: false, code: 'offline', error: '' } as const;
  const answers = [holding(itemOf('21', 'file', 'Rechte')), offline, holding(itemOf('22', 'file', 'Dienste'))];
  const { show, getContents, markTargetSeen } = renderCourses({
    courses,
    contents: () => answers.shift() ?? contents(''),
  });
  const openLinux = async () => userEvent.click(await option(/Linux/));
  await openLinux();
  await option(/Rechte/);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  // The clock was set back since.
  const firstSeen = Date.now() + 60_000;
  show({ attention: [{ kind: 'materials', id: 'material:22', target: 'folder:2', firstSeen }] });
  await openLinux();
  await waitFor(() => expect(getContents).toHaveBeenCalledTimes(2));
  expect(await option(/Rechte/)).toBeVisible();
  expect(markTargetSeen).toHaveBeenCalledTimes(1);
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await openLinux();
  expect(await option(/Dienste/)).toHaveTextContent('neu');
  await waitFor(() => expect(markTargetSeen).toHaveBeenCalledTimes(2));
  expect(getContents).toHaveBeenCalledTimes(3);
});

test('a wish from elsewhere opens its folder once', async () => {
  const { show, markTargetSeen } = renderCourses({ courses, contents });
  const step = { refId: '1', title: 'Netzwerke', type: 'crs' } as const;
  show({ openRequest: { id: 1, path: [step, { refId: '11', title: 'Routing', type: 'fold' }] } });
  await heading('Routing');
  await waitFor(() => expect(markTargetSeen).toHaveBeenCalledWith('folder:11'));
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  show({ openRequest: { id: 1, path: [step] } });
  expect(await heading('Netzwerke')).toBeVisible();
  show({ openRequest: { id: 2, path: [{ refId: '2', title: 'Linux', type: 'crs' }] } });
  expect(await heading('Linux')).toBeVisible();
});

test('Ctrl+F searches the level, and Escape leaves the details but not from the search', async () => {
  renderCourses({ courses, contents });
  await userEvent.click(await option(/Netzwerke/));
  await userEvent.click(await option(/Blatt 103/));
  await userEvent.keyboard('{ArrowDown}{End}{ArrowUp}');
  const details = () => within(screen.getByRole('complementary')).getByRole('heading').textContent;
  expect(details()).toBe('Blatt 138');
  await userEvent.keyboard('{Control>}f{/Control}BLATT 13');
  expect(await screen.findByText(/^10 Treffer in „Netzwerke“/)).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(details()).toBe('Blatt 138');
  // The whole level is there again, in which the row is another one.
  await waitFor(() => expect(screen.queryByText(/Treffer in/)).toBeNull());
  await waitFor(() => expect(screen.getAllByRole('option').length).toBeGreaterThan(30));
  (await option(/Blatt 138/)).focus();
  await userEvent.keyboard('{Escape}');
  expect(details()).toBe('Details');
});

test('long titles push nothing out of the window', async () => {
  const title = `Systeme ${'sicher vernetzen '.repeat(12)}${'Sicherheitskonzept'.repeat(5)}`;
  const level = holding(itemOf('11', 'fold', title), itemOf('12', 'file', title));
  renderCourses({ courses: [courseOf('1', title)], contents: () => level });
  await userEvent.click(await option(/Kurs$/));
  await userEvent.click(await option(/Datei/));
  const main = screen.getByRole('main');
  expect(main.scrollWidth).toBe(main.clientWidth);
});

test('in a narrow window the details lie over the list and give the focus back', async () => {
  await page.viewport(900, 700);
  renderCourses({ courses, contents });
  await userEvent.click(await option(/Netzwerke/));
  expect(screen.queryByRole('complementary')).toBeNull();
  await userEvent.click(await option(/Blatt 101/));
  const panel = await screen.findByRole('dialog', { name: 'Datei' });
  await userEvent.keyboard('{Tab}{Tab}');
  expect(panel).toContainElement(document.activeElement as HTMLElement);
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(document.activeElement).toHaveTextContent('Blatt 101'));
  expect(screen.queryByRole('dialog')).toBeNull();
});
