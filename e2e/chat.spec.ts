import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { endApp, windowAt } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
let folder: string;
test.beforeAll(async () => {
  folder = await mkdtemp(path.join(tmpdir(), 'tovilo-chat-'));
  running = await startApp();
  await signIn(running);
  await go('chatgpt');
});
test.afterAll(async () => {
  await endApp(running);
  await rm(folder, { recursive: true });
});

const view = () => running.page.locator('.view:not([hidden])');
const go = (area: string) => running.page.locator(`[data-nav="${area}"]`).click();
const field = () => view().getByRole('textbox', { name: 'Deine Frage' });
const attached = () => view().getByRole('list', { name: 'Angehängte Dateien' }).getByRole('listitem');
const answers = () => view().getByRole('article', { name: 'ZUZ ChatGPT' });
const chats = () => running.servers.world.chats;

async function ask(text: string) {
  await field().fill(text);
  await field().press('Enter');
}

async function written(name: string, content: string) {
  const file = path.join(folder, name);
  await writeFile(file, content);
  return file;
}

/** Chooses files as a person does, whose dialog only the system can show. */
async function choose(...files: string[]) {
  await running.app.evaluate(({ dialog }, filePaths) => {
    dialog.showOpenDialog = () => Promise.resolve({ canceled: false, filePaths });
  }, files);
  await view().getByRole('button', { name: 'Datei hinzufügen' }).click();
}

async function drop(...files: readonly string[]) {
  const { page } = running;
  const { x = 0, y = 0, width = 0 } = (await field().boundingBox()) ?? {};
  const browser = await page.context().newCDPSession(page);
  const data = { items: [], files: [...files], dragOperationsMask: 1 };
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await browser.send('Input.dispatchDragEvent', { type, x: x + width / 2, y: y - 100, data });
  await browser.detach();
}

/** Opens a course and hands one of its files to the chat. */
async function discuss(course: string, file: string) {
  await go('courses');
  const shown = view().getByRole('option', { name: new RegExp(`^${file}`) });
  if (!(await shown.isVisible()))
    await view()
      .getByRole('option', { name: new RegExp(`^${course}`) })
      .click();
  await shown.click();
  await view()
    .getByRole('button', { name: `Mit ChatGPT besprechen: ${file}` })
    .click();
  await expect(field()).toBeVisible();
}

test('files from a course, from the dialog and from the desktop arrive byte for byte', async () => {
  const { repository } = running.servers.world;
  const sheet = 'Subnetze berechnen – Arbeitsblatt 3';
  await discuss('Netzwerke planen und einrichten', sheet);
  await expect(attached()).toHaveText([new RegExp(`${sheet}.pdf`)]);
  const notes = await written('Übung „1“ 😀.txt', 'Grüße\r\naus dem Labor');
  await choose(notes);
  await expect(attached()).toHaveCount(2);

  await mkdir(path.join(folder, 'Ordner.txt'), { recursive: true });
  const table = await written('Geräte.csv', 'Name;Netz\nLager;/27\n');
  await drop(path.join(folder, 'Ordner.txt'), await written('Bild.pdf', '\x89PNG'), table);
  await expect(attached()).toHaveCount(3);
  await expect(view().getByText('Bild.pdf: Inhalt passt nicht zum Dateityp')).toBeVisible();
  await expect(view().getByText('Ordner.txt: keine einzelne Datei')).toBeVisible();

  await ask('Was steht hier? – „Alles“ 👋🏽');
  await expect(answers().last()).toHaveAttribute('data-status', 'done');
  await expect(attached()).toHaveCount(0);
  expect(chats().received.at(-1)).toMatchObject({
    text: 'Was steht hier? – „Alles“ 👋🏽',
    files: [
      { name: `${sheet}.pdf`, data: Buffer.from(repository.titled(sheet).file?.data ?? []) },
      { name: 'Übung „1“ 😀.txt', data: await readFile(notes) },
      { name: 'Geräte.csv', data: await readFile(table) },
    ],
  });
});

test('of eleven files ten are taken, and one that was saved again is added again', async () => {
  const names = Array.from({ length: 11 }, (_, at) => `Blatt ${at + 1}.txt`);
  await drop(...(await Promise.all(names.map((name) => written(name, 'Aufgabe')))));
  await expect(attached()).toHaveCount(10);
  await expect(view().getByText('Blatt 11.txt: mehr Dateien nimmt eine Nachricht nicht an')).toBeVisible();

  const before = chats().received.length;
  const saved = await written('Blatt 1.txt', 'Aufgaben');
  await ask('Und hier?');
  await expect(view().getByText(/Die Datei hat sich geändert/)).toBeVisible();
  await expect(field()).toHaveValue('Und hier?');
  await expect(attached()).toHaveCount(10);
  expect(chats().received).toHaveLength(before);
  await view().getByRole('button', { name: 'Datei entfernen: Blatt 1.txt' }).click();
  await expect(attached()).toHaveCount(9);
  await choose(saved);
  await expect(attached()).toHaveCount(10);
  await field().press('Enter');
  await expect(answers().last()).toHaveAttribute('data-status', 'done');
  expect(chats().received.at(-1)?.files.at(-1)?.data.toString()).toBe('Aufgaben');
});

test('a question is stopped at every moment, goes out once at most, and the next one is taken', async () => {
  const { app } = running;
  const stop = () => view().getByRole('button', { name: 'Antwort stoppen' }).click();
  const before = chats().received.length;

  // While its file is still being read.
  await choose(await written('langsam.txt', 'Aufgabe'));
  await expect(attached()).toHaveCount(1);
  await app.evaluate(() => {
    const files = process.getBuiltinModule('node:fs/promises');
    const { open } = files;
    const goOn = new Promise<void>((resolve) => Object.assign(globalThis, { goOn: resolve }));
    files.open = async (...file) => {
      // The app saves files of its own meanwhile.
      if (!String(file[0]).endsWith('langsam.txt')) return open(...file);
      files.open = open;
      await goOn;
      return open(...file);
    };
  });
  await ask('Erste Frage');
  await stop();
  await expect(field()).toHaveValue('Erste Frage');
  await expect(attached()).toHaveCount(1);

  // Before the answer begins.
  const second = chats().writeNext();
  await ask('Zweite Frage');
  await app.evaluate(() => (globalThis as unknown as { goOn(): void }).goOn());
  expect((await second.asked).text).toBe('Zweite Frage');
  await stop();
  await second.left;
  await expect(field()).toHaveValue('Zweite Frage');

  // In the middle of it.
  const third = chats().writeNext();
  await ask('Dritte Frage');
  await third.asked;
  third.start().write('Das ist ');
  await expect(answers().last()).toContainText('Das ist');
  await stop();
  await third.left;
  await expect(attached()).toHaveCount(0);
  await expect(answers().last()).toHaveAttribute('data-status', 'stopped');

  await ask('Vierte Frage');
  await expect(answers().last()).toHaveAttribute('data-status', 'done');
  const asked = chats().received.slice(before);
  expect(asked.map(({ text }) => text)).toEqual(['Zweite Frage', 'Dritte Frage', 'Vierte Frage']);
});

test('when the sign-in expires during an answer, its text stays, the files go, and the chat goes on afterwards', async () => {
  const { app, page, servers } = running;
  // Something of the account's own, by which the app learns whose sign-in it is.
  await page.evaluate(() => window.api.getMailFavorites());
  const answer = chats().writeNext();
  await ask('Was ist ein Router?');
  await answer.asked;
  answer.start().write('Ein Router verbindet');
  await expect(answers().last()).toContainText('Ein Router verbindet');
  await discuss('Netzwerke planen und einrichten', 'Subnetze berechnen – Arbeitsblatt 3');
  await expect(attached()).toHaveCount(1);

  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  await answer.left;
  await expect(answers().last()).toHaveAttribute('data-status', 'failed');
  await expect(answers().last()).toContainText('Ein Router verbindet');
  await expect(attached()).toHaveCount(0);
  await expect(view().getByText(/Deine ausgewählten Dateien wurden entfernt/)).toBeVisible();

  const renewed = page.evaluate(() => window.api.login());
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  expect(await renewed).toMatchObject({ ok: true });
  await ask('Und ein Switch?');
  await expect(answers().last()).toHaveAttribute('data-status', 'done');
  expect(chats().received.at(-1)).toMatchObject({ text: 'Und ein Switch?' });
});

test('the terms are decided on the page of the chat itself, which the app opens', async () => {
  const { app, page } = running;
  const availability = () => page.evaluate(() => window.api.getZuzChat(true));
  chats().rules.termsDecided = false;
  expect(await availability()).toMatchObject({ data: { status: 'consent-required' } });
  await page.evaluate(() => window.api.openZuzChatInEcampus());
  const platform = await windowAt(app, 'https://zudirav.test/_chatgpt/');
  await platform.getByRole('button', { name: 'Zustimmen' }).click();
  await expect.poll(() => chats().rules.termsDecided).toBe(true);
  expect(await availability()).toMatchObject({ data: { status: 'ready' } });
  await platform.close();
});
