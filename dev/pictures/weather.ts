import type { RunningApp } from '../runningApp';
import type { GoTo, Places } from './places';
import { places as settings } from './settings';

/** The dialog in which Today is set up, from the settings; with the weather on where a place is searched. */
const dialog =
  (search?: string, open = false): GoTo =>
  async (running: RunningApp) => {
    const { page } = running;
    await settings['settings']?.(running);
    await page.getByRole('button', { name: /^(Anpassen|Customize)$/ }).click();
    if (search === undefined) return;
    await page.getByRole('checkbox', { name: /^(Wetter anzeigen|Show weather)$/ }).check();
    await page.getByRole('searchbox', { name: /^(Ort suchen|Find a place)$/ }).fill(search);
    await page.getByText(/(zur Auswahl|to choose from)\.$/).waitFor();
    if (open) await page.getByRole('searchbox', { name: /^(Ort suchen|Find a place)$/ }).press('Enter');
    else await page.getByRole('button', { name: /^(Speichern|Save)$/ }).click();
  };

export const places: Places = {
  'today-settings': dialog(),
  'today-settings-places': dialog('Neustadt an', true),
  'today-settings-missing': dialog('Zella'),
};
