import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { notificationChannels } from '../bridge';
import type { Mail } from '../dev/servers/life/mailboxes';
import { endApp } from '../dev/runningApp';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
  await keepMessages(running.page);
  await running.page.locator('[data-nav="mail"]').click();
  await expect(row('Raumwechsel')).toBeVisible();
});
test.afterAll(() => endApp(running));
test.beforeEach(async () => {
  // Where the last test left the mouse, a hint may lie over the way.
  await running.page.mouse.move(0, 0);
});

const mailbox = () => running.page.locator('.mail-page');
const rows = () => mailbox().locator('[data-mail-id]');
const row = (text: string) => rows().filter({ hasText: text });
const reader = (subject: string) => mailbox().getByRole('article', { name: subject });
const press = (name: string | RegExp) => mailbox().getByRole('button', { name, exact: true }).click();
const choose = (folder: string) => mailbox().getByRole('navigation').getByRole('button', { name: folder }).click();
const heading = (name: string) => mailbox().getByRole('heading', { level: 1, name });
const unreadInSidebar = (count: string) => expect(running.page.locator('[data-nav="mail"]')).toContainText(count);

const found = (subject: string): Mail => {
  const mail = running.servers.world.mailboxes.mails.find((one) => one.subject.startsWith(subject));
  if (!mail) throw new Error(`No mail is called ${subject}.`);
  return mail;
};

for (const form of ['table', 'data'] as const) {
  test(`the mailbox as a ${form} is read and sorted`, async () => {
    const { page, servers } = running;
    servers.world.mailboxes.form = form;
    await page.getByRole('button', { name: 'Aktualisieren' }).click();
    await expect(page.getByRole('button', { name: 'Aktualisieren' })).toBeEnabled();

    await unreadInSidebar('3');
    await row('Lerngruppe').click();
    await expect(reader('Lerngruppe am Mittwoch?')).toContainText('Wir gehen die Subnetze noch einmal durch.');
    await unreadInSidebar('2');
    await expect.poll(() => found('Lerngruppe').read).toBe(true);
    await press('Als ungelesen markieren');
    await expect(row('Lerngruppe')).toContainText('Ungelesen');
    await unreadInSidebar('3');

    const search = page.getByRole('searchbox', { name: 'Nachrichten nach Absender' });
    await search.fill('muller');
    await expect(rows()).toHaveCount(1);
    await expect(row('Sophie Müller').locator('mark')).toHaveText('Müller');
    await search.press('Escape');
    await expect(rows()).toHaveCount(8);

    await press('Als Favorit merken');
    await press('Favoriten (1)');
    await expect(rows()).toHaveCount(1);
    await press('Nicht mehr als Favorit merken');
    await press('Alle Nachrichten anzeigen');
    await expect(rows()).toHaveCount(8);

    await press('In den Papierkorb');
    await expect(row('Lerngruppe')).toHaveCount(0);
    await page.getByRole('button', { name: 'Rückgängig' }).click();
    await expect(row('Lerngruppe')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Rückgängig' })).toHaveCount(0);
  });
}

test('what is in the Trash is deleted for good after a question', async () => {
  const { mailboxes, people } = running.servers.world;
  mailboxes.form = 'table';
  await running.page.getByRole('button', { name: 'Aktualisieren' }).click();
  // No real mailbox changes its form under a list that is still being read.
  await expect(running.page.getByRole('button', { name: 'Aktualisieren' })).toBeEnabled();
  await row('Wartung').click();
  await press('In den Papierkorb');
  await expect(row('Wartung')).toHaveCount(0);
  await choose('Papierkorb');
  await row('Wartung').click();
  await press('Endgültig löschen');
  await running.page.getByRole('dialog').getByRole('button', { name: 'Endgültig löschen' }).click();
  await expect(mailbox().getByText('Dieser Ordner ist leer.')).toBeVisible();
  expect(mailboxes.in(mailboxes.folderOf(people.named('azeidler'), 'trash'))).toEqual([]);
  await choose('Posteingang');
});

test('an attachment is saved where the person wants it', async () => {
  const { app, home } = running;
  const file = path.join(home, 'Eigener Name.pdf');
  await app.evaluate(({ dialog }, filePath) => {
    dialog.showSaveDialog = (...args: unknown[]) => {
      Object.assign(globalThis, { suggested: (args.at(-1) as { defaultPath: string }).defaultPath });
      return Promise.resolve({ canceled: false, filePath });
    };
  }, file);
  await row('Unterlagen').click();
  await press('Anhänge speichern');
  const { data } = found('Unterlagen').attachments[0] ?? { data: new Uint8Array() };
  await expect
    .poll(() =>
      readFile(file).then(
        (saved) => saved.equals(data),
        () => false,
      ),
    )
    .toBe(true);
  const suggested = await app.evaluate(() => Reflect.get(globalThis, 'suggested') as string);
  expect(path.basename(suggested)).toBe('Uebungsblatt VLAN.pdf');
});

test('an answer to one’s own mail goes to whoever got it', async () => {
  const { page } = running;
  await choose('Gesendet');
  await row('Frage zu Aufgabe 4').click();
  await press('Antworten');
  const answer = page.getByRole('dialog', { name: 'Antworten' });
  await expect(answer.locator('[data-recipient]')).toHaveText(['Dirk Neumann']);
  await page.keyboard.press('Escape');
  await choose('Posteingang');
});

test('a mail that was deleted in the browser meanwhile leaves the list with the first try', async () => {
  const { mailboxes } = running.servers.world;
  await row('Berichtsheft').click();
  await expect(reader('Berichtsheft')).toContainText('bis Freitag ab');
  mailboxes.mails = mailboxes.mails.filter((mail) => mail !== found('Berichtsheft'));
  await press('In den Papierkorb');
  await expect(mailbox().getByRole('alert')).toContainText('nicht mehr zu finden');
  await expect(row('Berichtsheft')).toHaveCount(0);
  await expect(mailbox().getByRole('heading', { name: /^Nachrichten/ })).toBeFocused();
});

test('a mail opens from the bell, whatever folder is on screen', async () => {
  const { app, page } = running;
  const { id } = found('Raumwechsel');
  await choose('Gesendet');
  await expect(heading('Gesendet')).toBeVisible();
  const news = { kind: 'mail', section: 'mail', id: `mail:${id}`, target: `mail:${id}`, timestamp: Date.now() };
  await app.evaluate(
    ({ BrowserWindow }, [channel, items]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, items),
    [notificationChannels.notify, [{ ...news, sender: 'Kursbetreuung', subject: 'Neuer Raum' }]] as const,
  );
  await page.getByRole('button', { name: /^Benachrichtigungen/ }).click();
  await page.locator('.bell-menu').getByText('Neuer Raum').click();
  await expect(heading('Posteingang')).toBeVisible();
  await expect(reader('Raumwechsel am Donnerstag')).toContainText('Raum 2.14');
});

test('the keyboard alone reads a folder of 800 mails, also where list and reader take turns', async () => {
  const { page, servers } = running;
  const { mailboxes, people } = servers.world;
  const amira = people.named('azeidler');
  const from = people.named('kbrandt');
  const folder = mailboxes.foldersOf(amira).find(({ kind }) => kind === 'user');
  if (!folder) throw new Error('There is no own folder.');
  const now = Date.now();
  for (let at = 1; at < 800; at++) {
    mailboxes.put(folder, {
      from,
      subject: `Aufgabe ${String(at).padStart(3, '0')}`,
      text: `Text ${at}`,
      at: new Date(now - at * 60_000),
      read: true,
    });
  }
  await choose('Bewerbung');
  await expect(rows()).toHaveCount(800);
  await page.keyboard.press('ArrowDown');
  await expect(reader('Aufgabe 001')).toContainText('Text 1');
  for (let step = 0; step < 20; step++) await page.keyboard.press('ArrowDown');
  await expect(reader('Aufgabe 021')).toContainText('Text 21');
  await expect(row('Aufgabe 021')).toBeFocused();

  await page.setViewportSize({ width: 820, height: 700 });
  await expect(row('Aufgabe 021')).toBeHidden();
  await press('Zur Nachrichtenliste');
  await expect(row('Aufgabe 021')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(reader('Aufgabe 021')).toBeVisible();
  await page.keyboard.press('Alt+ArrowLeft');
  await expect(row('Aufgabe 021')).toBeFocused();
  await page.setViewportSize({ width: 1280, height: 800 });
});

test('after a sign-in that ended in the middle, sorting goes on', async () => {
  const { page, servers } = running;
  // The workspace goes on only for the account that it knows.
  await page.evaluate(() => window.api.getMailFavorites());
  servers.world.signIns.endAll();
  await choose('Papierkorb');
  await expect(mailbox().getByText('Deine zUdirav-Sitzung ist abgelaufen.')).toBeVisible();
  await signInAgain(running);
  await row('Mitschrift').click();
  await press('In den Papierkorb');
  await expect(row('Mitschrift')).toHaveCount(0);
  expect(found('Mitschrift').folder).not.toBe(found('Raumwechsel').folder);
});
