/*
 * Tests the Today page and the ways that lead from it, inside a whole workspace that openWorkspace
 * builds. Each test hands over just the account data and api calls it is about. Where timing
 * matters, a test keeps the resolver or listener of a call and uses it later, so that the screen
 * can be looked at before and after the answer.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { ClassNotices } from '../../bridge/class';
import type { AttentionEntry } from '../../bridge/workspace';
import { openWorkspace } from '../frame/testing/openWorkspace';

const ok = <Data,>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });
const region = (name: string) => screen.findByRole('region', { name });
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));

// Stands here and not at the end of the test that fakes the date, so that the real clock returns
// even if that test fails.
afterEach(() => vi.useRealTimers());
beforeEach(async () => {
  // What one test leaves in the browser's storage would otherwise reach the next.
  localStorage.clear();
  await page.viewport(1280, 800);
});

/**
 * The target 'class:70' belongs to the class with the refId 70, which the tests below use for
 * their class pages.
 */
const attention: readonly AttentionEntry[] = [
  { id: 'e', kind: 'exams', target: 'exam:5', firstSeen: Date.now(), exam: 'Netze · bestanden' },
  { id: 'n', kind: 'notices', target: 'class:70', firstSeen: 2 },
];

test('what is new leaves at once when all is seen, and comes back when that fails', async () => {
  // The answer is held back, which shows that the entries leave before the main process has
  // confirmed anything.
  let answer: (result: IpcResult<null>) => void = () => undefined;
  const markAllSeen = () => new Promise<IpcResult<null>>((resolve) => (answer = resolve));
  await openWorkspace({ account: { attention }, api: { markAllSeen } });
  expect(await region('Neu')).toHaveTextContent('Neues Ergebnis · Netze');
  await press('Alle gesehen');
  await waitFor(() => expect(screen.queryByRole('region', { name: 'Neu' })).toBeNull());
  // The pressed button is gone with its region, so the focus must have moved on to the next
  // heading and not be lost.
  expect(screen.getByRole('heading', { name: 'Weitere Termine' })).toHaveFocus();
  // The refusal undoes the early removal: the region returns, together with a message.
  act(() => answer({ ok: false, code: 'unknown', error: '' }));
  expect(await region('Neu')).toBeVisible();
  expect(screen.getByText('Die Liste konnte gerade nicht geleert werden.')).toBeVisible();
});

test('changed notices lead to the class and back to the same place', async () => {
  const openTarget: Api['openTarget'] = () => ok({ section: 'today', target: { kind: 'class', refId: '70' } } as const);
  await openWorkspace({ account: { attention }, api: { openTarget } });
  const row = await screen.findByRole('button', { name: /^Wichtige Hinweise geändert/ });
  await userEvent.click(row);
  expect(await screen.findByRole('tab', { name: 'Informationen' })).toHaveAttribute('aria-selected', 'true');
  // Alt and the left arrow key go back. `row` was found before leaving, so the focus must be on
  // that same element; a row drawn anew would not pass.
  await userEvent.keyboard('{Alt>}{ArrowLeft}{/Alt}');
  await waitFor(() => expect(row).toHaveFocus());
});

test('the class’s page shows what is new to who comes back to it on the next day', async () => {
  const classPage = (notice: string): ClassNotices => ({
    group: { refId: '70', title: 'FISI 25-A' },
    representatives: [],
    announcements: [`<p>${notice}</p>`],
    members: [],
    buildings: {},
  });
  const getClassNotices = vi.fn<Api['getClassNotices']>(() => ok(classPage('Raum 2.14')));
  await openWorkspace({ api: { getClassNotices } });
  await press('Klasse');
  await userEvent.click(await screen.findByRole('tab', { name: 'Informationen' }));
  // Looks the panel up at each use, so it does not hold on to an element that was replaced
  // meanwhile.
  const notices = () => within(screen.getByRole('tabpanel', { name: 'Informationen' }));
  expect(await notices().findByText('Raum 2.14')).toBeVisible();

  // The new answer must be in place before the focus event, which is what makes the page look
  // again.
  getClassNotices.mockImplementation(() => ok(classPage('Raum 3.01')));
  // Moves the clock on by 24 hours, 86,400,000 ms. Only Date is faked: with fake timers the
  // waiting of `findByText` could stand still.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3_600_000 });
  window.dispatchEvent(new Event('focus'));
  expect(await notices().findByText('Raum 3.01')).toBeVisible();
});

test('a check that zUdirav did not answer does not end as if there were nothing new', async () => {
  // Keeps the listener, so that the test itself can tell of new snapshots when the check is to
  // end.
  let change: Parameters<Api['onSnapshotsChanged']>[0] = () => undefined;
  const onSnapshotsChanged: Api['onSnapshotsChanged'] = (listener) => {
    change = listener;
    return () => undefined;
  };
  // Fails from the start, so the class's data is still missing when the button is pressed.
  const getClassNotices = vi.fn<Api['getClassNotices']>(() =>
    Promise.resolve({ ok: false, code: 'unknown', error: '' }),
  );
  await openWorkspace({ api: { checkNow: () => ok({ started: true }), getClassNotices, onSnapshotsChanged } });
  const known = await window.api.getSnapshots();
  // Narrows the type to the successful answer, and stops the test with a clear reason otherwise.
  if (!known.ok) throw new Error(known.error);
  const { inbox, exams, materials } = known.data;
  await press('Jetzt prüfen');
  // The checks have been started but no snapshot has changed, so the button is still busy.
  await screen.findByRole('button', { name: 'Wird geprüft…' });
  // The class is asked for again, too.
  expect(getClassNotices).toHaveBeenCalledTimes(2);
  // Laid over all three sources, this tells of an attempt that ended offline. If one of them had
  // answered, the check would not count as unanswered.
  const offline = { attemptedAt: 2, problem: 'offline' } as const;
  act(() =>
    change({
      ...known.data,
      inbox: { ...inbox, ...offline },
      exams: { ...exams, ...offline },
      materials: { ...materials, ...offline },
    }),
  );
  expect(await screen.findByText('Gerade nicht möglich.')).toBeVisible();
  expect(screen.getByRole('button', { name: 'Jetzt prüfen' })).toBeEnabled();
});

test('the inbox stands aside when the day’s news are not to be together', async () => {
  const preferences = { weather: false, city: null, digest: false, motion: 'reduced' } as const;
  await openWorkspace({ unread: 2, api: { getDailyPreferences: () => ok(preferences) } });
  // The preferences arrive by a promise and may move the inbox after the first drawing, so the
  // region is looked up again on each try.
  await waitFor(async () => expect((await region('Posteingang')).closest('.today-side')).toBeTruthy());
  expect(document.querySelector('[data-motion="reduced"] .today-main')).toBeTruthy();
});

test('a building is entered once, and its button has the focus again afterwards', async () => {
  const notices: ClassNotices = {
    group: { refId: '70', title: 'FISI 25-A' },
    representatives: [],
    announcements: ['<p>Raum 2.14</p>'],
    members: [],
    buildings: { classroom: '77' },
  };
  const launch3DSpace = vi.fn<Api['launch3DSpace']>(() => ok({ requiresClientSideSso: false, windowSeen: true }));
  // Started 61 minutes ago, which must be told as 1 hour and 1 minute.
  const getLearnSpaceStatus: Api['getLearnSpaceStatus'] = () =>
    ok({ running: true, server: 'Süd', building: 'classroom', since: Date.now() - 61 * 60_000 });
  await openWorkspace({ api: { getClassNotices: () => ok(notices), launch3DSpace, getLearnSpaceStatus } });
  const enter = await screen.findByRole('button', { name: 'Unterrichtsgebäude öffnen' });
  expect(await screen.findByText('DazadUrere 3R läuft · Unterrichtsgebäude (Süd)')).toBeVisible();
  expect(screen.getByText(/seit 1 Std\. 1 Min\./)).toBeVisible();
  await userEvent.click(enter);
  await waitFor(() => expect(enter).toHaveFocus());
  // The id comes from `buildings.classroom` of the class's notices, and not from the class's own
  // refId 70.
  expect(launch3DSpace).toHaveBeenCalledWith('77');
  expect(within(await region('Klasse')).getByText('Raum 2.14')).toBeVisible();
});

test('the weather is asked for only while Today is on screen, and its details close with a key', async () => {
  const preferences = { weather: true, city: 'Leipzig', digest: true, motion: 'system' } as const;
  const now = Date.now();
  // The values sit on edges: -0.4 rounds to a negative zero that must be shown as 0, 2.5 rounds up
  // to 3, and a humidity of null becomes a dash.
  const observation = {
    observedAt: now,
    fetchedAt: now,
    temperature: -0.4,
    condition: 'rain',
    wind: 2.5,
    humidity: null,
    night: null,
  } as const;
  const getDailyWeather = vi.fn<Api['getDailyWeather']>(() => ok({ state: 'ready', observation }));
  const cancelDailyWeather = vi.fn<Api['cancelDailyWeather']>(() => ok(null));
  await openWorkspace({ api: { getDailyPreferences: () => ok(preferences), getDailyWeather, cancelDailyWeather } });
  const weather = await region('Wetter vor Ort');
  await waitFor(() => expect(weather).toHaveTextContent('0 °CNiederschlag / Gewitter'));
  expect(weather).not.toHaveTextContent('-0');
  expect(weather).toHaveTextContent('Wind 3 km/hLuftfeuchte — %');
  const details = within(weather).getByRole('button', { name: /Wetterdetails$/ });
  await userEvent.click(details);
  expect(within(weather).getByText('Wind: 3 km/h')).toBeVisible();
  // Escape has to close the details while the focus is still on their button, which reports it
  // through `aria-expanded`.
  await userEvent.keyboard('{Escape}');
  expect(details).toHaveAttribute('aria-expanded', 'false');

  // How often the weather was asked for up to here does not matter. The number is kept so that
  // leaving Today can be shown to add no further call.
  const asked = getDailyWeather.mock.calls.length;
  await press('Einstellungen');
  // Waits for the cancelling first, as a count taken right after the press could come too early to
  // show anything.
  await waitFor(() => expect(cancelDailyWeather).toHaveBeenCalled());
  expect(getDailyWeather).toHaveBeenCalledTimes(asked);
});
