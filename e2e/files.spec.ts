/*
 * Follows files and links of a course out of the app: opened in a program, saved singly or as a
 * folder, or handed to the browser. One app is shared and the course is opened once beforehand, so
 * each test starts from the place where the one before it stopped. Messages on the page tell when
 * a step is done, and only then is the disk looked at.
 */
import { readdir, readFile } from 'node:fs/promises';
import path from 'node:path';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
let downloads: string;

test.beforeAll(async () => {
  running = await startApp();
  const { home, page } = running;
  downloads = path.join(home, 'Downloads', 'Tovilo');
  await signIn(running);
  await keepMessages(page);
  await page.locator('[data-nav="courses"]').click();
  await choose(/^Netzwerke planen/);
});
test.afterAll(() => running.close());

const courses = () => running.page.locator('.view:not([hidden]) main');
const choose = (name: string | RegExp) => courses().getByRole('option', { name }).first().click();
const press = (name: string) => running.page.getByRole('button', { name, exact: true }).click();
const says = (text: string | RegExp) => expect(running.page.getByText(text).first()).toBeVisible();

test('a file opens in its program, and a saved one from the message about it', async () => {
  await choose(/^Subnetze berechnen/);
  await press('Extern öffnen');
  await says('Subnetze berechnen – Arbeitsblatt 3.pdf geöffnet');
  await press('Herunterladen');
  // Opening the file has already put a copy under the plain name into the downloads, so this one
  // gets a number instead of replacing it.
  await says('Subnetze berechnen – Arbeitsblatt 3 (1).pdf gespeichert');
  await press('Datei öffnen');
  await says('Subnetze berechnen – Arbeitsblatt 3 (1).pdf geöffnet');
  const saved = await readdir(downloads);
  const title = 'Subnetze berechnen – Arbeitsblatt 3';
  // A space sorts before a dot, which puts the numbered copy first.
  expect(saved.sort()).toEqual([`${title} (1).pdf`, `${title}.pdf`]);
  const { file } = running.servers.world.repository.titled(title);
  for (const name of saved) {
    expect((await readFile(path.join(downloads, name))).equals(file?.data ?? Buffer.alloc(0))).toBe(true);
  }
});

test('a whole folder arrives with what is in it, and tells what is missing', async () => {
  const { faults, world } = running.servers;
  // Breaks off one of the three transfers on its way, which leaves two files and one failure.
  faults.add(`file_${world.repository.titled('Laborprotokoll Vorlage').refId}`, { kind: 'break-off', after: 100 });
  await choose(/^VLAN und Routing/);
  await press('Alles herunterladen');
  await says('2 von 3 Dateien heruntergeladen (1 fehlgeschlagen).');
  await says(`Gespeichert in ${path.join(downloads, 'VLAN und Routing')}`);
  const saved = await readdir(path.join(downloads, 'VLAN und Routing'), { recursive: true });
  // The recursive listing includes the subfolder itself, so these are two files and one folder.
  // The failed file must not leave a partial copy behind.
  expect(saved.sort()).toEqual(['Tag 08', path.join('Tag 08', 'Tag 08 – Routing zwischen VLANs.pdf'), 'switch-1.txt']);
});

test('a link to another site opens in the browser and leaves no empty window, and an unsafe one says so', async () => {
  const { app, page, servers } = running;
  // Replaced in the main process, so no real browser starts. The addresses are kept on
  // `globalThis` because a function passed to `evaluate` cannot reach the variables of the test.
  await app.evaluate(({ shell }) => {
    const opened: string[] = [];
    Object.assign(globalThis, { opened });
    shell.openExternal = (url) => Promise.resolve(void opened.push(url));
  });
  const windows = () => app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length);
  // Leaves the folder that the previous test had opened.
  await page.keyboard.press('Alt+ArrowLeft');
  await choose(/^Subnetzrechner/);
  await press('Link öffnen');
  await expect
    .poll(() => app.evaluate(() => (globalThis as unknown as { readonly opened: string[] }).opened))
    .toEqual(['https://tovilo.test/subnetz']);
  await expect.poll(windows).toBe(1);

  // Changed only after the first click, so the second must use the new address. Plain http is
  // refused with a message, and the app's own window stays the only one.
  servers.world.repository.titled('Subnetzrechner').link = 'http://tovilo.test/subnetz';
  await press('Link öffnen');
  await says('Subnetzrechner konnte nicht geöffnet werden.');
  await expect.poll(windows).toBe(1);
});
