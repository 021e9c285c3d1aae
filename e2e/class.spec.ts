import type { Servers } from '../dev/servers';
import { windowAt } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

let kept: KeptHome;
let servers: Servers;
let running: RunningApp;
test.describe.configure({ mode: 'serial' });
test.beforeAll(async () => {
  kept = await keepHome();
  ({ servers } = kept);
  running = await startApp(kept);
  await signIn(running);
});
test.afterAll(async () => {
  await running.close();
  await kept[Symbol.asyncDispose]();
});

const main = () => running.page.locator('.view:not([hidden]) main:not([hidden])');
const classRow = () => running.page.locator('[data-nav="class"]');
const toToday = () => running.page.locator('[data-nav="today"]').click();
const press = (name: string | RegExp) => running.page.getByRole('button', { name, exact: true }).click();
const tab = (name: string) => main().getByRole('tab', { name }).click();

test('the sidebar names the class, and a classmate is found by login', async () => {
  const { page } = running;
  await expect(page.locator('.course-chip')).toContainText('FISI 25-A');
  await classRow().click();
  await expect(main().getByRole('heading', { level: 1, name: 'Unsere Klasse' })).toBeFocused();
  await expect(main()).toContainText('FISI 25-A · 15 Mitglieder');
  await main().getByRole('searchbox').fill('smuel');
  await expect(main().getByRole('complementary')).toContainText('Sophie Müller');
  await main().getByRole('button', { name: 'Suche leeren' }).click();
});

test('a changed notice is marked until it has been read once', async () => {
  const { repository, classPages } = servers.world;
  const { refId } = repository.titled('FISI 25-A');
  classPages.of(refId)?.notices[0]?.splice(0, 1, 'Am Donnerstag ist Übungstag in Raum 3.07.');
  await press('Aktualisieren');
  await expect(classRow()).toContainText('Hinweise neu');
  await toToday();
  await classRow().click();
  await expect(main().getByText('Am Donnerstag ist Übungstag in Raum 3.07.')).toBeVisible();
  await expect(classRow()).not.toContainText('Hinweise neu');
  await expect(main().getByText('Geändert', { exact: true })).toHaveCount(2);
  await toToday();
  await classRow().click();
  await expect(main().getByText(/^Zuletzt geändert/)).toBeVisible();
  await expect(main().getByText('Geändert', { exact: true })).toHaveCount(0);
});

test('the class stays on screen while the sign-in is over, and a page that fails is asked for again', async () => {
  const { app, page } = running;
  const { refId } = servers.world.repository.titled('FISI 25-A');
  const asked = () => servers.arrivals.filter(({ url }) => url.includes(`ref_id=${refId}`)).length;
  servers.world.signIns.endAll();
  await press('Aktualisieren');
  await expect(page.getByText('Anmeldung erforderlich')).toBeVisible();
  await expect(main().getByText('Am Donnerstag ist Übungstag in Raum 3.07.')).toBeVisible();
  const before = asked();
  await page.getByRole('button', { name: 'Neu anmelden' }).click();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByRole('link', { name: 'Mit ZUZ-Konto anmelden' }).click();
  await platform.getByLabel('Konto').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden' }).click();
  // What was asked for before goes on by itself.
  await expect.poll(asked).toBeGreaterThan(before);
  await expect(page.getByRole('button', { name: 'Aktualisieren' })).toBeEnabled();

  servers.faults.status(`ref_id=${refId}`, 500);
  await press('Aktualisieren');
  await expect(main().getByRole('alert')).toContainText('Die Kursseite konnte nicht gelesen werden.');
  await expect(main().getByRole('button', { name: /^Kursmaterial öffnen/ })).toBeEnabled();
  await main().getByRole('button', { name: 'Erneut versuchen' }).click();
  await expect(main().getByText('Am Donnerstag ist Übungstag in Raum 3.07.')).toBeVisible();
});

test('a course shows its members, who are found without their accents', async () => {
  await tab('Informationen');
  await main()
    .getByRole('button', { name: /^Kursmaterial öffnen/ })
    .click();
  await expect(main().getByRole('heading', { level: 1, name: 'FISI 25-A' })).toBeVisible();
  await tab('Mitglieder');
  await main().getByRole('searchbox').fill('leon');
  await expect(main().getByText('Léon Dubois')).toBeVisible();
  await expect(main().getByText('Amira Zeidler')).toBeHidden();
});

test('a chosen name holds until it is taken back, over a restart too', async () => {
  const openProfile = async () => {
    await running.page.locator('[data-nav="settings"]').click();
    await tab('Profil & Verbindungen');
  };
  const choose = async (name: string) => {
    await main().getByRole('textbox', { name: 'Anzeigename' }).fill(name);
    await main().getByRole('button', { name: 'Speichern' }).click();
  };
  await openProfile();
  await choose('merve celik');
  await expect(main()).toContainText('So heißt schon jemand aus deiner Klasse.');
  await choose('Ami');
  await expect(main()).toContainText('Deine Klasse sieht dich als „Ami“.');

  await running.close();
  servers.world.signIns.endAll();
  running = await startApp(kept);
  await signIn(running);
  await openProfile();
  await expect(main().getByRole('textbox', { name: 'Anzeigename' })).toHaveValue('Ami');
  await choose('');
  await expect(main()).toContainText('Deine Klasse sieht dich als „Amira Z.“.');
});
