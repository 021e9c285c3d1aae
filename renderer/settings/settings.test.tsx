/*
 * Drives the settings inside the workspace, once as a page reached by navigation and once as a
 * dialog opened from the button with the person's name. The tests go by roles and German texts,
 * and read the overall save state from the page header and a category's own mark from its tab.
 * `openPage` takes replacements for single bridge calls, so a test decides what saving or resizing
 * answers. The last test renders one row alone and hands it the preferences through the context.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Api, IpcResult } from '../../bridge';
import type { SetDisplayNameAnswer } from '../../bridge/profile';
import { openWorkspace } from '../frame/testing/openWorkspace';
import { renderInWindow } from '../kit/testing/renderInWindow';
import { DailyPreferencesContext } from '../workspace/useDailyPreferences';
import { TodayPreferencesRow } from './TodayPreferencesRow';

const names = { avatarId: '12', eCampusName: 'Amira Z.', displayName: null, name: 'Amira Zeidler' };
/**
 * Matched from the start only, so `Profil` finds `Profil & Verbindungen`, also while the mark for
 * unsaved changes adds to the tab's accessible name.
 */
const tab = (name: string) => screen.getByRole('tab', { name: new RegExp(`^${name}`) });
const status = () => document.querySelector('.page-header [role=status]');

beforeEach(async () => {
  // Storage outlives a single test, so what one leaves behind would change how the next one
  // starts.
  localStorage.clear();
  await page.viewport(1280, 800);
});

async function openPage(api: Partial<Api> = {}) {
  const main = await openWorkspace({ api });
  main.navigate({ section: 'settings' });
  // `tab` looks without waiting, so the categories have to stand there before a test gets hold of
  // the page.
  await screen.findByRole('tab', { name: 'Allgemein' });
  return main;
}

test('every key along the categories leads to the next one, over both ends', async () => {
  await openPage();
  tab('Allgemein').focus();
  // Presses one key and returns the heading of the panel shown after it. The focused element must
  // be the selected tab before the heading is read.
  const shown = async (key: string): Promise<string> => {
    await userEvent.keyboard(`{${key}}`);
    await waitFor(() => expect(document.activeElement).toHaveAttribute('aria-selected', 'true'));
    return within(screen.getByRole('tabpanel')).getByRole('heading').textContent;
  };
  // From the first category ArrowUp wraps to the last, ArrowRight wraps back to the first, and two
  // more steps forward end on the third. The elements are awaited one after the other, so the
  // presses do not overlap.
  expect([
    await shown('ArrowUp'),
    await shown('ArrowRight'),
    await shown('ArrowRight'),
    await shown('ArrowDown'),
  ]).toEqual(['Über', 'Allgemein', 'Darstellung', 'Profil & Verbindungen']);
  expect(await shown('ArrowLeft')).toBe('Darstellung');
});

/**
 * The first three are calls that went through but were refused with a reason; in the last the call
 * itself failed, so it has a code and no `data`.
 */
const refusals: readonly (readonly [answer: IpcResult<SetDisplayNameAnswer>, said: RegExp])[] = [
  [{ ok: true, data: { saved: false, problem: 'taken' } }, /So heißt schon jemand/],
  [{ ok: true, data: { saved: false, problem: 'characters' } }, /Nur Buchstaben/],
  [{ ok: true, data: { saved: false, problem: 'length' } }, /Höchstens 32 Zeichen/],
  [{ ok: false, code: 'offline', error: '' }, /Nicht gespeichert: zUdirav ist momentan nicht erreichbar/],
];

test('a name that is not saved stays through other categories and areas, and every refusal says why', async () => {
  // A list of its own, because `shift` uses it up: calls one to four get the refusals in their
  // order, and the fifth finds nothing left and is answered with the saved names.
  const answers = refusals.map(([answer]) => answer);
  const saved = { ...names, displayName: 'Mira', name: 'Mira' };
  const setDisplayName = vi.fn(() =>
    Promise.resolve(answers.shift() ?? ({ ok: true, data: { saved: true, names: saved } } as const)),
  );
  const main = await openPage({ setDisplayName });
  await userEvent.click(tab('Profil'));
  const field = await screen.findByRole('textbox', { name: 'Anzeigename' });
  await userEvent.fill(field, 'Mira');
  expect(screen.getByText(/Dein Entwurf bleibt beim Wechsel/)).toBeVisible();
  await waitFor(() => expect(status()).toHaveTextContent('Nicht gespeichert'));
  await userEvent.click(tab('Daten'));
  expect(await within(tab('Profil')).findByRole('img', { name: 'Nicht gespeichert' })).toBeVisible();
  main.navigate({ section: 'exams' });
  main.navigate({ section: 'settings' });
  await userEvent.click(tab('Profil'));

  for (const [, said] of refusals) {
    await userEvent.click(screen.getByRole('button', { name: 'Speichern' }));
    expect(await screen.findByText(said)).toBeVisible();
    expect(field).toHaveValue('Mira');
    await waitFor(() => expect(status()).toHaveTextContent('Speichern fehlgeschlagen'));
  }
  // The four clicks have used up the refusals, so Enter brings the fifth call, the one that saves.
  await userEvent.keyboard('{Enter}');
  expect(await screen.findByText(/Deine Klasse sieht dich als „Mira“/)).toBeVisible();
  await waitFor(() => expect(status()).toHaveTextContent('Gespeichert'));
  await waitFor(() => expect(screen.queryByRole('img', { name: 'Nicht gespeichert' })).toBeNull());
});

test('the dialog opens where it was closed, promises no draft, and goes when the person leaves', async () => {
  const onSignOut = vi.fn();
  await openWorkspace({ settings: { onSignOut } });
  // The name is matched by its end, and the same pattern finds the button again when the focus
  // should have returned to it.
  const open = () => userEvent.click(screen.getByRole('button', { name: /, Amira Zeidler$/ }));
  await open();
  await userEvent.click(await screen.findByRole('tab', { name: 'Profil & Verbindungen' }));
  await userEvent.fill(await screen.findByRole('textbox', { name: 'Anzeigename' }), 'Mira');
  expect(screen.queryByText(/Dein Entwurf bleibt/)).toBeNull();
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.getByRole('button', { name: /, Amira Zeidler$/ })).toHaveFocus());

  await open();
  // No category is chosen after reopening, so finding the field shows that the category was
  // remembered, and its being empty shows that the draft was not.
  expect(await screen.findByRole('textbox', { name: 'Anzeigename' })).toHaveValue('');
  await userEvent.click(screen.getByRole('tab', { name: 'Daten' }));
  await userEvent.click(screen.getByRole('button', { name: 'Abmelden' }));
  expect(onSignOut).toHaveBeenCalledOnce();
});

test('a window that cannot fill the screen says so until the next try', async () => {
  // Read at each call, so the same function refuses the first press and grants the second.
  let works = false;
  const changeWindowSizing: Api['changeWindowSizing'] = () =>
    Promise.resolve(works ? { ok: true, data: { fullscreen: true } } : { ok: false, code: 'unknown', error: '' });
  await openPage({
    changeWindowSizing,
    getWindowSizing: () => Promise.resolve({ ok: true, data: { fullscreen: false } }),
  });
  await userEvent.click(tab('Darstellung'));
  await userEvent.click(screen.getByRole('button', { name: 'Vollbild' }));
  expect(await screen.findByRole('alert')).toHaveTextContent('Die Fenstergröße konnte nicht geändert werden.');
  works = true;
  await userEvent.click(screen.getByRole('button', { name: 'Vollbild' }));
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
});

// A city is told by its own text or, where it is an id such as `geonames:7`, by `cityName`.
// Without a city the weather is told as off although `weather` is true, and motion is mentioned
// only when it is reduced.
test.each([
  [
    { weather: true, city: 'Leipzig', digest: true, motion: 'system' },
    'Wetter für Leipzig · Tagesinfos zusammengefasst',
  ],
  [
    { weather: true, city: 'geonames:7', cityName: 'Wien', digest: false, motion: 'reduced' },
    'Wetter für Wien · Tagesinfos einzeln · Bewegung reduziert',
  ],
  [{ weather: true, city: null, digest: true, motion: 'system' }, 'Wetter aus · Tagesinfos zusammengefasst'],
] as const)('%j is told as %j', (preferences, told) => {
  const known = { preferences, failed: false, reload: () => undefined, save: () => Promise.resolve(false) };
  renderInWindow(
    <DailyPreferencesContext value={known}>
      <TodayPreferencesRow />
    </DailyPreferencesContext>,
  );
  expect(screen.getByText(told)).toBeVisible();
});
