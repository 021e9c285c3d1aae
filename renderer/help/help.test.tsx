/*
 * Runs the help, the offer and the tours in an opened workspace in a browser, by keyboard and
 * mouse. Elements are found by role and German name, as assistive technology would find them.
 * Calls that would leave the window are replaced by mocks, whose recorded arguments show what
 * would have been remembered or opened.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { IpcResult } from '../../bridge';
import type { AppInfo } from '../../bridge/app';
import type { AccountSnapshot } from '../../bridge/workspace';
import { openWorkspace } from '../frame/testing/openWorkspace';
import { filledStatuses, listen } from '../kit/testing/heard';

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => userEvent.click(button(name));
/**
 * The find helpers wait for the dialog to appear, while those with get fail at once if the element
 * is not there yet.
 */
const help = () => screen.findByRole('dialog', { name: 'Hilfe & Tipps' });
const search = () => screen.getByRole('searchbox', { name: 'Hilfe durchsuchen' });
const step = (name: string) => screen.findByRole('dialog', { name });

// Storage and window size outlive a test in the same page; without this, one that narrows the
// window would change the next.
beforeEach(async () => {
  localStorage.clear();
  await page.viewport(1280, 800);
});

const ok = <Data,>(data: Data): Promise<IpcResult<Data>> => Promise.resolve({ ok: true, data });

/** The workspace of somebody who has never answered the offer, or so. */
async function openAs(onboarding: AccountSnapshot['onboarding'] = 'completed') {
  const setOnboarding = vi.fn(() => ok(null));
  const main = await openWorkspace({ account: { onboarding }, api: { setOnboarding } });
  return { ...main, setOnboarding };
}

test('F1 opens help for the screen, a search finds an article, and the way back leads to its row', async () => {
  const main = await openAs();
  main.navigate({ section: 'courses' });
  // The help depends on the current screen, so F1 has to wait until the navigation has arrived.
  await waitFor(() => expect(document.querySelector('[data-nav="courses"]')).toHaveAttribute('aria-current'));
  await userEvent.keyboard('{F1}');
  const panel = await help();
  await waitFor(() => expect(search()).toHaveFocus());
  expect(within(panel).getAllByRole('heading', { level: 4 })[0]).toHaveTextContent('Kursmaterial');

  // Words that come together with their line are not read out.
  expect(within(panel).getByRole('status')).toBeEmptyDOMElement();
  const heard = listen();
  await userEvent.keyboard('bericht einreichen');
  await waitFor(() => expect(heard).toContain('1 Treffer'));
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(within(panel).getByRole('heading', { name: 'Speichern und Einreichen' })).toHaveFocus();
  expect(within(panel).getByText(/^Die Tour dazu startest du im Bereich „Berichtsheft“/)).toBeVisible();
  await userEvent.click(within(panel).getByRole('button', { name: 'Zurück zur Übersicht' }));
  // The way back puts the focus on the row that was opened, not at the top of the list.
  expect(document.activeElement).toHaveAttribute('data-article', 'berichtsheftSubmit');

  // F1 in the open help brings the focus back to the search field. The first Escape only empties
  // it: the field is still there on the next line.
  await userEvent.keyboard('{F1}xyz{Escape}');
  expect(search()).toHaveValue('');
  // The record keeps growing, so only what is said from here on may count for the second search.
  const before = heard.length;
  await userEvent.keyboard('?!');
  await waitFor(() => expect(heard.slice(before)).toContain('Keine Treffer'));
  // One Escape empties the field, the other closes the help.
  await userEvent.keyboard('{Escape}{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('help waits while a dialog asks something, and keeps the window’s keys from what is below', async () => {
  await openAs();
  await userEvent.keyboard('{Control>}k{/Control}');
  await screen.findByRole('dialog', { name: 'Schneller ans Ziel.' });
  await userEvent.keyboard('{F1}');
  // A single Escape must leave no dialog at all; had F1 opened the help too, one would remain.
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await press('Hilfe & Tipps');
  await help();
  await userEvent.keyboard('{Control>}k{/Control}');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Shift>}{Tab}{/Shift}');
  expect(screen.getByRole('button', { name: 'Was ist neu' })).toHaveFocus();
  // Ctrl+K, which opened another dialog above, must have done nothing while the help was open.
  expect(screen.getAllByRole('dialog')).toHaveLength(1);
});

test('a new account is offered the round once, goes through it by keyboard and ends at the help button', async () => {
  const { setOnboarding } = await openAs('new');
  const offer = await screen.findByRole('dialog', { name: 'Kurzer Rundgang gefällig?' });
  within(offer).getByRole('button', { name: 'Rundgang starten' }).focus();
  await userEvent.keyboard('{Enter}');
  await step('Willkommen bei Tovilo');
  expect(setOnboarding).toHaveBeenLastCalledWith('started');
  await waitFor(() => expect(button('Weiter')).toHaveFocus());
  // On to step 2, back to 1, on to 2, and Enter presses the focused next button: step 3.
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}{PageDown}{Enter}');
  expect((await step('Ausbildung')).textContent).toContain('Schritt 3 von 8');
  // Five presses lead from step 3 to step 8; the other two must be ignored rather than end the
  // tour.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}{ArrowRight}{ArrowRight}{ArrowRight}{ArrowRight}');
  await step('Hilfe & Tipps');
  // Moving between steps remembers nothing; up to here only the start was reported.
  expect(setOnboarding).toHaveBeenCalledTimes(1);
  expect(button('Fertig')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(setOnboarding).toHaveBeenLastCalledWith('completed'));
  expect(button('Hilfe & Tipps')).toHaveFocus();
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('the offer is declined for good; a tour that one looks into by oneself declines nothing', async () => {
  const { setOnboarding } = await openAs('new');
  await screen.findByRole('dialog', { name: 'Kurzer Rundgang gefällig?' });
  await press('Überspringen');
  // Comparing the whole list of calls also proves that "started" was never reported.
  expect(setOnboarding.mock.calls).toEqual([['dismissed']]);
  expect(button('Hilfe & Tipps')).toHaveFocus();
  expect(screen.queryByRole('dialog')).toBeNull();

  // Starts the tour without the offer. Leaving it must then add no call to the one from above.
  window.dispatchEvent(new Event('tovilo:start-app-tour'));
  await step('Willkommen bei Tovilo');
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(setOnboarding).toHaveBeenCalledTimes(1);
});

const announced = /^Neu in Tovilo: Ein kurzer Rundgang/;

test('the offer makes room for any dialog, and comes again after it, but is said once', async () => {
  await openAs('new');
  const heard = listen();
  // Queries instead of getting, because the offer's absence is a valid answer here.
  const offered = () => screen.queryByRole('dialog', { name: 'Kurzer Rundgang gefällig?' });
  await waitFor(() => expect(offered()).toBeVisible());
  await userEvent.keyboard('{Control>}k{/Control}');
  await screen.findByRole('dialog', { name: 'Schneller ans Ziel.' });
  expect(offered()).toBeNull();
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(offered()).toBeVisible());
  // Waits until the sentence has left the status elements, with more time than waitFor's usual
  // second, so that a repetition after the other dialog would be in the record when it is counted.
  await waitFor(() => expect(filledStatuses()).not.toContainEqual(expect.stringMatching(announced)), { timeout: 5000 });
  expect(heard.filter((sentence) => announced.test(sentence))).toHaveLength(1);
});

test('a tour follows its element, says when it is gone, and draws nothing while nothing moves', async () => {
  await openAs();
  await press('Hilfe & Tipps');
  await userEvent.click(within(await help()).getByRole('button', { name: 'Rundgang starten' }));
  const tour = await step('Willkommen bei Tovilo');
  await userEvent.keyboard('{ArrowRight}');
  await step('Heute ist dein Start');
  const row = () => document.querySelector<HTMLElement>('[data-nav="today"]') ?? document.body;
  // The card's own inline style has only left and top, so a width in the style points to the
  // spotlight.
  const lit = () => tour.querySelector('[style*="width"]')?.getBoundingClientRect();
  const top = () => row().getBoundingClientRect().top;
  // The spotlight begins 6 pixels above the element, which is the halo in placeCard.
  await waitFor(() => expect(lit()?.top).toBe(top() - 6));

  // Observing starts only after the spotlight has settled; otherwise its way there would count as
  // drawing.
  const drawn = vi.fn();
  const changes = new MutationObserver(drawn);
  changes.observe(tour, { subtree: true, childList: true, attributes: true, characterData: true });
  for (let frame = 0; frame < 30; frame++) await new Promise(requestAnimationFrame);
  expect(drawn).not.toHaveBeenCalled();
  changes.disconnect();

  // A translation causes neither a scroll nor a resize event, so the tour has to notice the move
  // by other means.
  row().style.translate = '0 100px';
  await waitFor(() => expect(lit()?.top).toBe(top() - 6));
  // A hidden element fails isShown, which brings up the notice; once shown again, it must be found
  // without a new step.
  row().hidden = true;
  expect(await within(tour).findByText(/^Dieses Element ist gerade nicht zu sehen/)).toBeVisible();
  row().hidden = false;
  await waitFor(() => expect(lit()?.top).toBe(top() - 6));
  await page.viewport(700, 500);
  await waitFor(() => expect(lit()?.top).toBe(top() - 6));
});

test('in a narrow window help closes the sidebar, so that a tour finds the top bar', async () => {
  await page.viewport(900, 700);
  await openAs();
  // The sidebar is open before F1, so the tour can only find the top bar if the help has closed
  // it.
  await press('Navigation öffnen');
  await userEvent.keyboard('{F1}');
  await userEvent.click(within(await help()).getByRole('button', { name: 'Rundgang starten' }));
  await step('Willkommen bei Tovilo');
  // Four presses lead from the first step to the fifth, which is about the top bar.
  for (let at = 0; at < 4; at++) await userEvent.keyboard('{ArrowRight}');
  const tour = await step('Wo du gerade bist');
  expect(within(tour).queryByText(/^Dieses Element ist gerade nicht/)).toBeNull();
});

test('the community is a link only where there is an invitation, and says when it does not open', async () => {
  // Failure arrives as a resolved result with ok false, not as a rejection, so the message must
  // come from reading the result.
  const openExternal = vi.fn(() => Promise.resolve<IpcResult<null>>({ ok: false, code: 'unknown', error: '' }));
  const discord = 'https://discord.gg/tovilo';
  const info = { community: { discord }, backgroundChecks: true } as AppInfo;
  await openWorkspace({ settings: { info }, api: { openExternal } });
  await press('Hilfe & Tipps');
  await userEvent.click(within(await help()).getByRole('button', { name: 'Discord öffnen' }));
  expect(openExternal).toHaveBeenCalledWith(discord);
  expect(await screen.findByText('Discord ließ sich nicht im Browser öffnen.')).toBeVisible();
});
