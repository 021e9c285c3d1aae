import { notificationChannels } from '../bridge';
import type { NavigationRequest } from '../bridge/navigation';
import type { Mail } from '../dev/servers/life/mailboxes';
import { endApp, windowAt } from '../dev/runningApp';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
  await keepMessages(running.page);
  // The workspace goes on only for the account that it knows.
  await running.page.evaluate(() => window.api.getMailFavorites());
});
test.afterAll(() => endApp(running));

const dialog = (name: string) => running.page.getByRole('dialog', { name, exact: true });
const mail = () => dialog('Neue Nachricht');
const people = (field: string) => mail().getByRole('combobox', { name: `Empfänger (${field})` });
const press = (name: string) => mail().getByRole('button', { name, exact: true }).click();
const area = (name: string) => running.page.locator(`[data-nav="${name}"]`);
const inboxOf = (login: string, subject: string): readonly Mail[] => {
  const { mailboxes, people: all } = running.servers.world;
  return mailboxes.in(mailboxes.folderOf(all.named(login), 'inbox')).filter((one) => one.subject === subject);
};
/** From inside the dialog: what stands around it is out of reach. */
async function signInAgain(login = 'azeidler'): Promise<void> {
  const { app, servers } = running;
  await press('Neu anmelden');
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill(login);
  await platform.getByLabel('Passwort').fill(servers.world.people.named(login).password ?? '');
  const closed = platform.waitForEvent('close');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await closed;
}
const quit = () => running.app.evaluate(({ app }) => void setImmediate(() => app.quit()));
const problem = () => mail().locator('footer').getByRole('alert');
/** Leads there as a desktop notification does. */
const goTo = (request: NavigationRequest) =>
  running.app.evaluate(
    ({ BrowserWindow }, [channel, target]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, target),
    [notificationChannels.navigate, request] as const,
  );
async function openMembers(title: string): Promise<void> {
  const { refId } = running.servers.world.repository.titled(title);
  await goTo({ section: 'courses', target: { kind: 'folder', refId, path: [{ refId, title, type: 'crs' }] } });
  await running.page.getByRole('tab', { name: /^Mitglieder/ }).click();
}
const unsaved = () => running.page.getByRole('dialog').filter({ hasText: 'Nachricht „Laborprotokoll“' });

test('what is written stays through everything, until the other trainee has it', async () => {
  const { page, servers } = running;
  await openMembers('Wirtschaft und Soziales');
  await page.getByRole('button', { name: 'Nachricht an Jonas Özdemir' }).click();
  await expect(mail().locator('[data-recipient]')).toHaveText(['joezdemir']);
  await press('Cc');
  await people('Cc').fill('celik');
  await mail().getByRole('option', { name: 'Merve Çelik' }).click();
  await mail().getByLabel('Betreff').fill('Laborprotokoll');
  const text = mail().getByRole('textbox', { name: 'Nachricht' });
  await text.fill('Hallo Jonas');

  await text.press('Escape');
  await dialog('Nachricht verwerfen?').getByRole('button', { name: 'Abbrechen' }).click();
  await expect(text).toBeFocused();
  await page.keyboard.type('!');
  await expect(text).toHaveValue('Hallo Jonas!');

  await goTo({ section: 'exams' });
  await expect(area('exams')).toHaveAttribute('aria-current', 'page');
  await expect(text).toBeVisible();

  await quit();
  await unsaved().getByRole('button', { name: 'Zurück' }).click();
  await expect(text).toHaveValue('Hallo Jonas!');

  servers.world.signIns.endAll();
  await press('Senden');
  await expect(mail().getByRole('button', { name: 'Neu anmelden' })).toBeVisible();
  await expect(mail().getByRole('button', { name: 'Senden' })).toBeEnabled();
  await signInAgain('joezdemir');
  await expect(mail().locator('[data-session-notice] [role="alert"]')).toBeVisible();
  await expect(text).toHaveValue('Hallo Jonas!');
  await signInAgain();
  await expect(mail().locator('[data-session-notice]')).toHaveCount(0);
  const held = servers.faults.hold('cmd=post');
  await text.press('Control+Enter');
  await held.arrived;
  await quit();
  const waiting = dialog('Einen Moment, bitte');
  await expect(waiting).toContainText('wird gerade gesendet');
  await waiting.getByRole('button', { name: 'Zurück' }).click();
  held.release();
  await expect(page.getByText('Nachricht gesendet')).toBeVisible();
  await expect(mail()).toHaveCount(0);
  expect(inboxOf('joezdemir', 'Laborprotokoll').map((one) => one.text)).toEqual(['Hallo Jonas!']);
});

test('what the platform may have sent is not sent twice', async () => {
  const { page, servers } = running;
  const { mailboxes, people: all } = servers.world;
  await area('mail').click();
  await page.getByRole('button', { name: 'Verfassen' }).click();
  await people('An').fill('joezdemir');
  await expect(mail().getByText('Nicht im Adressbuch.')).toBeVisible();
  await people('An').press('Enter');
  await mail().getByLabel('Betreff').fill('Einmal');
  mailboxes.writing.nextAnswers.push('elsewhere');
  await press('Senden');
  await expect(problem()).toContainText('hat den Versand nicht bestätigt');
  await expect(mail().getByRole('button', { name: 'Senden' })).toBeDisabled();
  await press('Als Entwurf speichern');
  await expect(page.getByText('Entwurf gespeichert')).toBeVisible();
  const amira = all.named('azeidler');
  const named = (kind: 'sent' | 'drafts') =>
    mailboxes.in(mailboxes.folderOf(amira, kind)).filter(({ subject }) => subject === 'Einmal').length;
  expect([named('sent'), named('drafts')]).toEqual([1, 1]);
});

test('a role is written to, also after a new sign-in that begins with trouble on the platform', async () => {
  const { page, servers } = running;
  await openMembers('Netzwerke planen und einrichten');
  await page.getByRole('button', { name: 'Mail an Mitglieder' }).click();
  const roles = dialog('Mail an Mitglieder');
  await roles.getByRole('checkbox', { name: 'Alle Tutoren' }).check();
  await roles.getByRole('button', { name: 'Nachricht schreiben' }).click();
  await mail().getByLabel('Betreff').fill('An die Tutoren');
  servers.world.signIns.endAll();
  await press('Als Entwurf speichern');
  servers.faults.errorPage('ilmailmembersearchgui');
  await signInAgain();
  await expect(mail().locator('[data-session-notice]')).toHaveCount(0);
  await press('Senden');
  await expect(page.getByText('An Alle Tutoren · Netzwerke planen und einrichten')).toBeVisible();
  await expect(mail()).toHaveCount(0);
});

test('a misspelled word is corrected from the menu of its field', async () => {
  const { app, page } = running;
  await area('mail').click();
  await page.getByRole('button', { name: 'Verfassen' }).click();
  const subject = mail().getByLabel('Betreff');
  await subject.fill('Hauss');
  await app.evaluate(({ BrowserWindow, Menu }) => {
    Menu.prototype.popup = function () {
      Reflect.set(globalThis, 'menu', this);
    };
    // No browser checks the spelling during tests.
    BrowserWindow.getAllWindows()[0]?.webContents.prependListener('context-menu', (_event, params) => {
      Object.assign(params, { misspelledWord: 'Hauss', dictionarySuggestions: ['Haus', 'Hauses'] });
    });
  });
  /** The menu that shows; chooses from it. */
  const menu = (choice?: string) =>
    app.evaluate((_electron, wanted) => {
      const shown = Reflect.get(globalThis, 'menu') as Electron.Menu | undefined;
      shown?.items.find(({ label }) => label === wanted)?.click();
      return shown?.items.filter(({ enabled }) => enabled).map(({ label }) => label);
    }, choice);
  await subject.click({ button: 'right' });
  await expect.poll(menu).toEqual(['Haus', 'Hauses', '', 'Einfügen']);
  await menu('Haus');
  await expect(subject).toHaveValue('Haus');
  await page.keyboard.press('Escape');
  await dialog('Nachricht verwerfen?').getByRole('button', { name: 'Verwerfen' }).click();
});

test('a new signature stands in the next answer', async () => {
  const { page } = running;
  await area('mail').click();
  await page.getByRole('button', { name: 'Mail-Einstellungen' }).click();
  const settings = dialog('Mail-Einstellungen');
  await settings.getByLabel('Signatur').fill('Viele Grüße');
  await settings.getByRole('button', { name: 'Speichern' }).click();
  await expect(settings).toHaveCount(0);
  await page.locator('[data-mail-id]', { hasText: 'Lerngruppe' }).click();
  await page.getByRole('button', { name: 'Antworten' }).click();
  const answer = dialog('Antworten');
  const text = answer.getByRole('textbox', { name: 'Nachricht' });
  await expect(text).toHaveValue(/^\n\nViele Grüße\n\nSophie Müller schrieb am/);
  await expect(text).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(answer).toHaveCount(0);
});

test('what was thrown away is asked about once, and the next trainee finds no trace of it', async () => {
  const { page } = running;
  await page.getByRole('button', { name: 'Verfassen' }).click();
  await mail().getByLabel('Betreff').fill('Geheim');
  await page.keyboard.press('Escape');
  await dialog('Nachricht verwerfen?').getByRole('button', { name: 'Verwerfen' }).click();
  await expect(mail()).toHaveCount(0);
  await page.locator('.account-entry').click();
  await page.getByRole('tab', { name: 'Daten', exact: true }).click();
  await page.getByRole('button', { name: 'Abmelden' }).click();
  await signIn(running, 'joezdemir');
  await area('mail').click();
  await page.locator('[data-mail-id]', { hasText: 'Laborprotokoll' }).click();
  await expect(page.getByRole('article', { name: 'Laborprotokoll' })).toContainText('Hallo Jonas!');
  await page.getByRole('button', { name: 'Verfassen' }).click();
  await expect(mail().getByLabel('Betreff')).toHaveValue('');
  await expect(mail().getByRole('textbox', { name: 'Nachricht' })).toHaveValue('');
});
