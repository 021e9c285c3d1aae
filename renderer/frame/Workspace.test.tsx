/*
 * Opens the whole signed-in window in a real browser and checks it from outside, by roles,
 * accessible names, focus and measured positions. The tests steer it by presses and keys, or
 * through the object that openWorkspace returns, whose navigate and notify stand for requests of
 * the main process. The tests for small windows set the viewport before they open the workspace,
 * so that it starts in that layout. Screens and focus often come late, hence the many waits before
 * the next step.
 */
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { IpcResult } from '../../bridge';
import type { ZuzChatReady } from '../../bridge/chat';
import type { NavigationRequest } from '../../bridge/navigation';
import type { NewsItem } from '../../bridge/news';
import { ready } from '../chat/testing/renderChat';
import { courseOf, itemOf } from '../courses/testing/items';
import { fakeSite } from '../sites/testing/fakeSites';
import { openWorkspace } from './testing/openWorkspace';

/**
 * A string has to match the whole accessible name, so a button whose name carries a count must be
 * asked for with it; a pattern may match a part.
 */
const button = (name: string | RegExp) => screen.getByRole('button', { name });
/**
 * Looks only inside the navigation landmark, so a button of the same name in the top bar or on a
 * screen cannot make the query ambiguous.
 */
const row = (name: string) =>
  within(screen.getByRole('navigation', { name: 'Bereiche' })).getByRole('button', { name });
const press = (name: string | RegExp) => userEvent.click(button(name));
/**
 * Waits, because most screens load their code when they are first shown and the heading comes
 * later than the navigation.
 */
const heading = (name: string | RegExp) => screen.findByRole('heading', { level: 1, name });
const current = () => document.querySelector('.sidebar [aria-current]')?.getAttribute('data-nav');

beforeEach(async () => {
  // Settings such as the letter size are read from here; what one test stores would otherwise
  // shape the next.
  localStorage.clear();
  await page.viewport(1280, 800);
});

test('the sidebar says in words what is new, and keeps doing so when it is folded', async () => {
  const attention = [{ id: 'n', kind: 'notices' as const, target: 'class:70', firstSeen: 1 }];
  await openWorkspace({ unread: 120, account: { attention } });
  // The badge is capped, 120 becomes 99+, while the accessible name keeps the real count.
  expect(button('Posteingang 120 ungelesen')).toHaveTextContent('99+');
  expect(button('Klasse Hinweise neu')).toBeEnabled();
  await press('Navigation einklappen');
  // Folded, label and count are joined with a comma; unfolded, only a space stood between them.
  expect(button('Posteingang, 120 ungelesen')).toBeVisible();
  expect(button('Klasse, Hinweise neu')).toBeVisible();
  expect(button('Navigation ausklappen')).toHaveAttribute('aria-expanded', 'false');
});

test('the name beside a folded sidebar goes with the press, and does not come back over the next area', async () => {
  const main = await openWorkspace();
  await press('Navigation einklappen');
  row('Heute').focus();
  // Starting on the row above makes this a real keyboard move onto Kursmaterial, whose focus has
  // to bring up the tooltip.
  await userEvent.keyboard('{Tab}');
  expect(row('Kursmaterial')).toHaveFocus();
  expect(await screen.findByRole('tooltip')).toHaveTextContent('Kursmaterial');
  await userEvent.keyboard('{Enter}');
  await heading('Meine Kurse');
  expect(screen.queryByRole('tooltip')).toBeNull();
  // This change comes without a press in the sidebar, and must not bring the tooltip back either.
  main.navigate({ section: 'exams' });
  await heading('Prüfungen');
  expect(screen.queryByRole('tooltip')).toBeNull();
});

test('in a narrow window the sidebar is a drawer that leads back to where it was opened', async () => {
  await page.viewport(1000, 700);
  const main = await openWorkspace();
  // The window starts by focusing the heading of Today. Waiting for it keeps that focus from
  // arriving after the drawer has opened.
  expect(await heading(/^Guten /)).toHaveFocus();
  await press('Navigation öffnen');
  expect(row('Heute')).toHaveFocus();
  expect(document.querySelector('.workspace')).toHaveAttribute('inert');
  await userEvent.keyboard('{Escape}');
  // Escape leads back to the button that opened the drawer, not to the heading that had the focus
  // before.
  expect(button('Navigation öffnen')).toHaveFocus();

  await press('Navigation öffnen');
  row('Einstellungen').focus();
  await userEvent.keyboard('{Enter}');
  await heading('Einstellungen');
  expect(button('Navigation öffnen')).toBeVisible();
  // The pressed row goes with the drawer and the focus drops to the body; the sidebar then puts it
  // on the current row of the rail.
  await waitFor(() => expect(row('Einstellungen')).toHaveFocus());

  await press('Navigation öffnen');
  main.navigate({ section: 'mail' });
  // A request from outside has to close the drawer as well: while it is open the workspace is
  // inert, and no heading in it could take the focus.
  await waitFor(async () => expect(await heading('Posteingang')).toHaveFocus());

  await press('Navigation öffnen');
  // At 1200 px the sidebar is a column again. A drawer left open must not keep the workspace inert
  // there.
  await page.viewport(1200, 700);
  await waitFor(() => expect(document.querySelector('.workspace')).not.toHaveAttribute('inert'));
  expect(button('Navigation einklappen')).toBeVisible();
});

test('the top bar says how many are online, and offers the restart as soon as an update is ready', async () => {
  const onRestartForUpdate = vi.fn();
  const update = { phase: 'ready', version: '2.8.0', step: null, percent: null, total: null } as const;
  await openWorkspace({ settings: { update, onRestartForUpdate } });
  expect(screen.getByRole('status', { name: '14 Tovilo-Apps online' })).toHaveTextContent('14 online');
  await press('Neu starten');
  expect(onRestartForUpdate).toHaveBeenCalledTimes(1);
});

/** They lie over the top bar's end. */
const windowButtons = 138;

test.each([1093, 900])(
  'in a window of %i px the top bar keeps everything in reach, with large letters too',
  async (width) => {
    await page.viewport(width, 614);
    const update = { phase: 'ready', version: '2.8.0', step: null, percent: null, total: null } as const;
    const main = await openWorkspace({ settings: { update } });
    document.documentElement.style.setProperty('--font-scale', '1.16');
    main.navigate({ section: 'mail' });
    await heading('Posteingang');
    // Controls that the bar hides at this width are left out, as they measure zero and would fail
    // the size check.
    const controls = [...document.querySelectorAll('.topbar :is(button, input)')].filter((one) =>
      one.checkVisibility(),
    );
    const places = controls.map((one) => one.getBoundingClientRect()).sort((one, other) => one.left - other.left);
    places.forEach(({ right, width: own }, at) => {
      expect(own).toBeGreaterThan(20);
      // Each control has to end before the next one begins. The last has no neighbour and is held
      // against the window buttons: 1093 - 138 = 955, or 900 - 138 = 762. Rounding down forgives a
      // fraction of a pixel.
      expect(Math.floor(right)).toBeLessThanOrEqual(places[at + 1]?.left ?? width - windowButtons);
    });
  },
);

test.each([1093, 900])('in a window of %i px the button that sends a question is in reach', async (width) => {
  await page.viewport(width, 614);
  const main = await openWorkspace({ api: { getZuzChat: () => Promise.resolve({ ok: true, data: ready }) } });
  main.navigate({ section: 'chatgpt' });
  const send = await screen.findByRole('button', { name: 'Senden' });
  expect(send.getBoundingClientRect().right).toBeLessThan(width);
});

test('what runs meanwhile is reported beside a site, which would stand still below it', async () => {
  const main = await openWorkspace({ api: fakeSite('simpleclub', 'simpleclub.test').api });
  // The void keeps the callback from returning anything: act would take a returned promise for
  // work that has to be awaited.
  act(() => void main.toasts.progress('Ordner wird heruntergeladen'));
  const toast = screen.getByText('Ordner wird heruntergeladen');
  main.navigate({ section: 'learn' });
  await screen.findByText('simpleclub · simpleclub.test');
  const stage = document.querySelector('[data-site]');
  // If there were no stage, the limit would be 0 and the test would fail instead of passing
  // unnoticed.
  expect(toast.getBoundingClientRect().right).toBeLessThan(stage?.getBoundingClientRect().left ?? 0);
  await press('Navigation einklappen');
  // The toast is hidden, not removed: the same element has to be visible again as soon as an area
  // without a site is on screen.
  expect(toast).not.toBeVisible();
  main.navigate({ section: 'exams' });
  expect(toast).toBeVisible();
});

const withCourses = () =>
  openWorkspace({
    api: {
      getDashboard: () => Promise.resolve({ ok: true, data: [courseOf('1', 'Linux'), courseOf('2', 'Netzwerke')] }),
      // Answers alike for each course, so whichever one is opened holds the single file Tag 08.
      getContents: () =>
        Promise.resolve({
          ok: true,
          data: { items: [itemOf('21', 'file', 'Tag 08')], capabilities: { members: false } },
        }),
    },
  });

test('the way back to the courses gives the focus to the course that one was in', async () => {
  await withCourses();
  await press('Kursmaterial');
  (await screen.findByRole('option', { name: /Netzwerke/ })).focus();
  await userEvent.keyboard('{Enter}');
  await heading('Netzwerke');
  button('Zurück zu Meine Kurse').focus();
  await userEvent.keyboard('{Enter}');
  // Netzwerke is the second course, so a list that merely focuses its first option would not pass.
  await waitFor(() => expect(screen.getByRole('option', { name: /Netzwerke/ })).toHaveFocus());
});

test('in a small window with large letters, the details lie over the files beside the tree', async () => {
  await page.viewport(1093, 614);
  // Stored before the workspace opens, so that it starts with large letters. At 1093 px there is
  // then no room for tree, files and details side by side.
  localStorage.setItem('tovilo.fontSize', 'large');
  await withCourses();
  await press('Kursmaterial');
  await userEvent.click(await screen.findByRole('option', { name: /Netzwerke/ }));
  await screen.findByRole('option', { name: /Tag 08/ });
  expect(screen.getByRole('complementary', { name: 'Details' })).toBeVisible();
  await press('Ordnerbaum einblenden');
  expect(screen.queryByRole('complementary', { name: 'Details' })).toBeNull();
  await userEvent.click(screen.getByRole('option', { name: /Tag 08/ }));
  // The details were a region beside the files; with the tree shown they come as a dialog, and
  // only once a file is chosen.
  expect(await screen.findByRole('dialog', { name: 'Datei' })).toBeVisible();
});

test('the search finds an area by its name and hands over the focus', async () => {
  await openWorkspace();
  await userEvent.keyboard('{Control>}k{/Control}');
  const dialog = await screen.findByRole('dialog', { name: 'Schneller ans Ziel.' });
  const field = within(dialog).getByRole('searchbox', { name: 'Arbeitsbereiche durchsuchen' });
  await waitFor(() => expect(field).toHaveFocus());
  await userEvent.keyboard('quark');
  expect(within(dialog).getByRole('status')).toHaveTextContent('Kein passender Arbeitsbereich.');
  await userEvent.keyboard('{Escape}');
  // The search was opened by keys, yet closing it puts the focus on its button in the top bar.
  await waitFor(() => expect(button('Arbeitsbereich suchen')).toHaveFocus());

  await userEvent.keyboard('{Control>}k{/Control}');
  await waitFor(() => expect(screen.getByRole('searchbox')).toHaveValue('quark'));
  // The old query has to be replaced by typing: "quarkpost" would find nothing, while "post" finds
  // Posteingang.
  await userEvent.keyboard('post{Enter}');
  await waitFor(async () => expect(await heading('Posteingang')).toHaveFocus());
  expect(current()).toBe('mail');
});

test('a heading that comes with the first answer takes over the focus, if nobody has moved it', async () => {
  let answer: (status: IpcResult<ZuzChatReady>) => void = () => undefined;
  // The promise stays open until the test calls answer, so the heading shown before the first
  // answer can be checked. Each call replaces answer, which then settles the latest request.
  const getZuzChat = () => new Promise<IpcResult<ZuzChatReady>>((answered) => (answer = answered));
  const openChat = async () => {
    const main = await openWorkspace({ api: { getZuzChat } });
    main.navigate({ section: 'chatgpt' });
    await waitFor(async () => expect(await heading('ChatGPT')).toHaveFocus());
  };
  await openChat();
  act(() => answer({ ok: true, data: ready }));
  expect(await heading('Neue Unterhaltung')).toHaveFocus();

  // Takes the first window away, as two workspaces in one document would make the queries
  // ambiguous.
  cleanup();
  await openChat();
  // Stands for a person who has gone elsewhere: the heading that comes with the answer must leave
  // the focus here.
  row('Prüfungen').focus();
  act(() => answer({ ok: true, data: ready }));
  await heading('Neue Unterhaltung');
  expect(row('Prüfungen')).toHaveFocus();
});

test('what the main process asks for comes on screen, and an area that is unknown changes nothing', async () => {
  const main = await openWorkspace();
  main.navigate({ section: 'exams' });
  await waitFor(async () => expect(await heading('Prüfungen')).toHaveFocus());
  // The types rule out an unknown area, but a request can still name one at run time, hence the
  // cast.
  main.navigate({ section: 'calendar' } as unknown as NavigationRequest);
  expect(current()).toBe('exams');
});

test('news that was missed can still be opened, at least its area', async () => {
  const mail: NewsItem = {
    id: '1',
    kind: 'mail',
    section: 'mail',
    target: 'mail:1',
    timestamp: Date.now(),
    sender: '',
    subject: 'Termin',
  };
  const exam: NewsItem = { id: '2', kind: 'exams', section: 'exams', target: 'exam:2', timestamp: 1, exam: 'Netze' };
  // The target cannot be opened any more, so the window falls back to the section of the news:
  // exam:2 leads to Prüfungen.
  const gone: IpcResult<never> = { ok: false, code: 'not-found', error: '' };
  const openTarget = vi.fn(() => Promise.resolve<IpcResult<NavigationRequest>>(gone));
  const main = await openWorkspace({ api: { openTarget } });
  await press('Benachrichtigungen');
  expect(screen.getByRole('dialog', { name: 'Benachrichtigungen' })).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  // The second click of a double click must not close what the first one opened.
  await userEvent.dblClick(button('Benachrichtigungen'));
  expect(screen.getByRole('dialog', { name: 'Benachrichtigungen' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  main.notify([mail, exam]);
  await press('Benachrichtigungen, 2 ungelesen');
  // The empty sender of the mail is read out as "Von unbekannt".
  const first = screen.getByRole('menuitem', { name: /^Ungelesen: Neue Nachricht Von unbekannt: Termin / });
  expect(first).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(openTarget).toHaveBeenCalledWith('exam:2');
  await heading('Prüfungen');

  // Opening the exam marked it as read, so 2 became 1.
  await press('Benachrichtigungen, 1 ungelesen');
  // Walking out of the menu backwards closes it, just as Escape does.
  await userEvent.keyboard('{Shift>}{Tab}{Tab}{Tab}{/Shift}');
  await waitFor(() => expect(screen.queryByRole('menu')).toBeNull());

  await press('Benachrichtigungen, 1 ungelesen');
  await userEvent.click(screen.getByRole('menuitem', { name: 'Alle gelesen' }));
  // The focus stays within the menu after the press, so that the next Escape still reaches it.
  expect(screen.getByRole('menu')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  expect(button('Benachrichtigungen')).toHaveFocus();
});
