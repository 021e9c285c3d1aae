import { expect, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.describe.configure({ mode: 'serial' });
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
});
test.afterAll(() => running.close());

const panel = () => running.page.getByRole('region', { name: 'Wetter vor Ort' });

/** Time passes for the main process, which decides when the weather service is asked again. */
const pass = (minutes: number) =>
  running.app.evaluate((_electron, ms) => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + ms;
  }, minutes * 60_000);

/** Leaves Today and comes back, which looks at the weather at once. */
async function comeBack(): Promise<void> {
  const { page } = running;
  await page.locator('[data-nav="settings"]').click();
  await expect(panel()).toBeHidden();
  await page.locator('[data-nav="today"]').click();
}

test('a place is found and chosen, and the weather service learns nothing else', async () => {
  const { page, servers } = running;
  await panel().getByRole('button', { name: 'Ort wählen' }).click();
  await expect(page.getByRole('checkbox', { name: 'Wetter anzeigen' })).toBeChecked();
  await page.getByRole('searchbox', { name: 'Ort suchen' }).fill('Muenchen');
  await expect(page.getByText(/zur Auswahl\.$/)).toBeVisible();
  await page.keyboard.press('Enter');
  await page.getByRole('option', { name: 'München · Bayern', exact: true }).click();
  expect(servers.world.weather.asked).toEqual([]);
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(panel()).toContainText('München');
  await expect(panel()).toContainText('7 °C');
  const query = '?lat=48.14&lon=11.58&tz=Europe%2FBerlin&units=dwd';
  expect(servers.world.weather.asked).toEqual([{ query, cookie: null }]);
});

test('while the service is gone, the last observation says how old it is; then it comes back', async () => {
  const { faults, world } = running.servers;
  faults.status('weather.test', 503);
  await pass(31);
  await comeBack();
  await expect(panel()).toContainText('Veraltete Wetterdaten');
  await expect(panel()).toContainText('7 °C');
  world.weather.values = { ...world.weather.values, temperature: 11.6 };
  await pass(2);
  await comeBack();
  await expect(panel()).toContainText('12 °C');
  await expect(panel()).not.toContainText('Veraltete Wetterdaten');
  // The first answer had set one.
  expect(world.weather.asked.map(({ cookie }) => cookie)).toEqual([null, null]);
});

test('an expired sign-in changes neither the place nor the page', async () => {
  const { page, servers } = running;
  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  await expect(page.getByText('Anmeldung erforderlich')).toBeVisible();
  await comeBack();
  await expect(panel()).toContainText('München');
  await signInAgain(running);
  await expect(page.getByText('Anmeldung erforderlich')).toBeHidden();
  await expect(panel()).toContainText('12 °C');
});

test('nothing is asked once the weather is off', async () => {
  const { page, servers } = running;
  await panel().getByRole('button', { name: 'Heute anpassen' }).click();
  await page.getByRole('checkbox', { name: 'Wetter anzeigen' }).uncheck();
  await page.getByRole('button', { name: 'Speichern' }).click();
  await expect(panel()).not.toContainText('°C');
  const before = servers.world.weather.asked.length;
  await pass(31);
  await comeBack();
  expect(await page.evaluate(() => window.api.getDailyWeather())).toMatchObject({ ok: true, data: { state: 'off' } });
  expect(servers.world.weather.asked).toHaveLength(before);
});
