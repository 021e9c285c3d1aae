import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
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

/** Today with the weather of a place that was found by its name. */
const today: GoTo = async ({ page }) => {
  const panel = page.getByRole('region', { name: /^(Wetter vor Ort|Local weather)$/ });
  await panel.getByRole('button', { name: /^(Ort wählen|Choose location)$/ }).click();
  await page.getByRole('searchbox', { name: /^(Ort suchen|Find a place)$/ }).fill('Muenchen');
  await page.getByText(/(zur Auswahl|to choose from)\.$/).waitFor();
  await page.keyboard.press('Enter');
  await page.getByRole('option', { name: 'München · Bayern', exact: true }).click();
  await page.getByRole('button', { name: /^(Speichern|Save)$/ }).click();
  await panel.getByText('7 °C').first().waitFor();
};

/** The same half an hour later, when the weather service is gone. */
const serviceGone: GoTo = async (running) => {
  const { app, page, servers } = running;
  await today(running);
  servers.faults.status('weather.test', 503);
  await app.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 31 * 60_000;
  });
  await chooseArea(running, 'settings');
  await chooseArea(running, 'today');
  await page.getByText(/^(Veraltete Wetterdaten|Outdated weather)/).waitFor();
};

export const places: Places = {
  'today-weather': today,
  'today-weather-old': serviceGone,
  'today-settings': dialog(),
  'today-settings-places': dialog('Neustadt an', true),
  'today-settings-missing': dialog('Zella'),
};
