/*
 * Runs the settings dialog in a real browser against the German texts. openDialog renders it with
 * a fake settings object that records each save and leaves it pending until the test answers, so
 * the time during a save can be looked at too. The tests cover choosing by keyboard, a failed
 * save, the required place, and a chosen place that the search does not find.
 */
import { screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { DailyPreferences, NamedDailyPreferences } from '../../../bridge/today';
import { renderInWindow } from '../../kit/testing/renderInWindow';
import { DailySettingsDialog } from '../DailySettingsDialog';

const off: NamedDailyPreferences = { weather: false, city: null, digest: true, motion: 'system' };

/** The open dialog; what it saves waits for the test's answer. */
function openDialog(preferences: NamedDailyPreferences, initialWeather?: boolean) {
  const saves: { readonly preferences: DailyPreferences; readonly answer: (saved: boolean) => void }[] = [];
  const onClose = vi.fn();
  const settings = {
    preferences,
    failed: false,
    reload: () => undefined,
    // The promise settles only when the test calls answer, true for a saved and false for a failed
    // attempt.
    save: (given: DailyPreferences) =>
      new Promise<boolean>((answer) => {
        saves.push({ preferences: given, answer });
      }),
  };
  // Holds the open state as a real parent would, so that closing takes effect and onClose counts
  // it.
  function Dialog() {
    const [open, setOpen] = useState(true);
    const close = () => {
      setOpen(false);
      onClose();
    };
    return <DailySettingsDialog open={open} settings={settings} initialWeather={initialWeather} onClose={close} />;
  }
  renderInWindow(<Dialog />);
  return { saves, onClose };
}

/**
 * A function, as is the one below, so the element is looked up afresh at each use.
 */
const save = () => userEvent.click(screen.getByRole('button', { name: 'Speichern' }));
const place = () => screen.getByRole('combobox', { name: 'Ort in Deutschland' });

test('a place is found, chosen and saved by keyboard; a failed save keeps what was chosen', async () => {
  const { saves, onClose } = openDialog(off, true);
  const search = await screen.findByRole('searchbox', { name: 'Ort suchen' });
  // The initialWeather of true ticks the weather and puts the focus on the search, though the
  // stored preferences have it off.
  expect(search).toHaveFocus();
  await userEvent.keyboard('Zella');
  // Waits out the typing pause and the search. Before that the list is empty and Enter would open
  // nothing.
  await screen.findByText(/^(Ein Ort|\d+ Orte) zur Auswahl\.$/);
  await userEvent.keyboard('{Enter}');
  await userEvent.click(await screen.findByRole('option', { name: /^Zella-Mehlis · / }));
  expect(place()).toHaveTextContent('Zella-Mehlis');
  await save();
  expect(saves[0]?.preferences).toMatchObject({ weather: true, city: 'geonames:2804867', digest: true });
  expect(screen.getByRole('checkbox', { name: 'Wetter anzeigen' })).toBeDisabled();
  // The save is still unanswered here, so Escape must not close the dialog.
  await userEvent.keyboard('{Escape}');
  expect(onClose).not.toHaveBeenCalled();
  saves[0]?.answer(false);
  expect(await screen.findByRole('alert')).toHaveTextContent('Einstellungen konnten nicht gespeichert werden.');
  // The failure gave the form back with its choice, so the second save needs no new input.
  expect(place()).toHaveTextContent('Zella-Mehlis');
  await save();
  saves[1]?.answer(true);
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
});

test('the weather needs a place', async () => {
  const { saves } = openDialog(off);
  const weather = await screen.findByRole('checkbox', { name: 'Wetter anzeigen' });
  expect(place()).toBeDisabled();
  await userEvent.click(weather);
  await save();
  const search = screen.getByRole('searchbox', { name: 'Ort suchen' });
  expect(search).toHaveFocus();
  expect(search).toHaveAccessibleDescription(/^Wähle einen Ort/);
  // The submit was stopped in the form, before settings.save was reached.
  expect(saves).toEqual([]);
  // Unticking the weather takes the notice away and makes a save without a place valid.
  await userEvent.click(weather);
  expect(screen.queryByRole('alert')).toBeNull();
  await save();
  expect(saves[0]?.preferences).toEqual(off);
});

test('a chosen place stays in the list whatever is searched, and a search without a hit says so', async () => {
  openDialog({ ...off, weather: true, city: 'geonames:7', cityName: 'Kleinhausen' });
  // Two characters are enough to start a search, but they normalize to nothing, so no place can
  // match.
  await userEvent.fill(await screen.findByRole('searchbox', { name: 'Ort suchen' }), '--');
  await screen.findByText('Keine passenden Orte gefunden.');
  await userEvent.click(place());
  const options = await screen.findAllByRole('option');
  // Besides the prompt only the chosen place is left, under its stored name because no result
  // carries it.
  expect(options.map((option) => option.textContent)).toEqual(['Bitte Ort wählen', 'Kleinhausen']);
});
