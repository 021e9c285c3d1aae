import { readdir, readFile } from 'node:fs/promises';
import path from 'node:path';
import { windowAt } from '../dev/runningApp';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

// What the platform answers on its bad days, and how it answers where it is set up otherwise.

let running: RunningApp;

test.beforeAll(async () => {
  running = await startApp();
  running.servers.world.platform.favourites = 'tiles';
  await signIn(running);
  await keepMessages(running.page);
  await running.page.locator('[data-nav="courses"]').click();
});
test.afterAll(() => running.close());

const courses = () => running.page.locator('.view:not([hidden]) main');
const item = (name: string | RegExp) => courses().getByRole('option', { name }).first();
const press = (name: string) => running.page.getByRole('button', { name, exact: true }).first().click();

test('favourites as tiles beside courses as a list are all there', async () => {
  for (const name of [/^Netzwerke planen/, /^Betriebssysteme und Dienste/, /^Wirtschaft und Soziales/])
    await expect(item(name)).toBeVisible();
});

test('maintenance is called what it is, and the next try works once it is over', async () => {
  const { platform } = running.servers.world;
  platform.maintenance = 'sentence';
  await item(/^Betriebssysteme/).click();
  await expect(
    courses()
      .getByText(/^zUdirav antwortet momentan nicht wie erwartet/)
      .first(),
  ).toBeVisible();
  platform.maintenance = 'page';
  await press('Erneut versuchen');
  await expect(
    courses()
      .getByText(/^zUdirav antwortet momentan nicht wie erwartet/)
      .first(),
  ).toBeVisible();
  platform.maintenance = undefined;
  await press('Erneut versuchen');
  await expect(item('Linux')).toBeVisible();
});

test('a web page among the course files is saved as it is', async () => {
  const { repository } = running.servers.world;
  const data = Buffer.from('<html><form><button name="cmd[doStandardAuthentication]">Anmelden</button></form></html>');
  const file = { name: 'Übung 1.html', mediaType: 'text/html;charset=UTF-8', data };
  repository.add({ kind: 'file', title: 'Übung 1', file }, repository.titled('Linux').refId);
  await item('Linux').click();
  await item(/^Übung 1/).click();
  await press('Herunterladen');
  await expect(running.page.getByText('Übung 1.html gespeichert').first()).toBeVisible();
  const downloads = path.join(running.home, 'Downloads', 'Tovilo');
  expect(await readdir(downloads)).toEqual(['Übung 1.html']);
  expect((await readFile(path.join(downloads, 'Übung 1.html'))).equals(data)).toBe(true);
});

test('where visitors see a catalogue, an ended sign-in is noticed, and signing in again begins at the form', async () => {
  const { app, page, servers } = running;
  servers.world.platform.publicArea = 'tree';
  servers.world.signIns.endAll();
  await item(/^Dienste/).click();
  await expect(page.getByText('Deine zUdirav-Sitzung ist abgelaufen.').first()).toBeVisible();
  // The check of the sign-in makes a visitor of this browser session, who gets the catalogue from then on.
  await app.evaluate(({ session }) =>
    session.fromPartition('persist:ecampus-login').fetch('https://zudirav.test/ilias.php?baseClass=ilDashboardGUI'),
  );
  await press('Neu anmelden');
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await expect(page.getByText('Du bist wieder angemeldet.').first()).toBeVisible();
});
