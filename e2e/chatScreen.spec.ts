import { endApp } from '../dev/runningApp';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
  // "Kopiert" is the shortest of them.
  await keepMessages(running.page, 1600);
  await show('chatgpt');
  await expect(question()).toBeVisible();
});
test.afterAll(() => endApp(running));
// Where the last test left the mouse, a hint may lie over the way.
test.beforeEach(() => running.page.mouse.move(0, 0));

const show = (area: string) => running.page.locator(`[data-nav="${area}"]`).click();
const main = () => running.page.locator('.view:not([hidden]) main');
const question = () => main().getByRole('textbox', { name: 'Deine Frage' });
const log = () => main().getByRole('log');
const title = () => main().getByRole('heading', { level: 1 });
const row = (name: string) => main().getByRole('navigation').getByRole('button', { name, exact: false }).first();
const press = (name: string) => running.page.getByRole('button', { name, exact: true }).click();

test('an answer is read while it is written, also after a look at another area', async () => {
  const { page, servers } = running;
  const answer = servers.world.chats.writeNext();
  await question().fill('Was ist VLSM?');
  await question().press('Enter');
  await answer.asked;
  answer.start().write('Jede Abteilung ');
  await expect(log()).toContainText('Jede Abteilung');
  await show('courses');
  answer.write('bekommt ihr Netz.');
  await show('chatgpt');
  await expect(log()).toContainText('Jede Abteilung bekommt ihr Netz.');
  answer.title('VLSM kurz').end();
  await expect(title()).toHaveText('VLSM kurz');

  await press('Kopieren');
  await expect(main().getByRole('button', { name: 'Kopiert' })).toBeVisible();
  await question().press('Control+V');
  await expect(question()).toHaveValue('Jede Abteilung bekommt ihr Netz.');
  await question().fill('');
  await expect(page).toHaveTitle('VLSM kurz – ChatGPT – Tovilo');
});

test('a stopped answer keeps what came, and the next question goes out', async () => {
  const { chats } = running.servers.world;
  const answer = chats.writeNext();
  await question().fill('Erzähl mir alles.');
  await question().press('Enter');
  await answer.asked;
  answer.start().write('Am Anfang');
  await expect(log()).toContainText('Am Anfang');
  await press('Antwort stoppen');
  await answer.left;
  await expect(log()).toContainText('Gestoppt');
  await question().fill('Kurz bitte.');
  await question().press('Enter');
  await expect(log()).toContainText('Soll ich dir dazu eine Aufgabe stellen?');
  expect(chats.received.map(({ text }) => text).slice(-2)).toEqual(['Erzähl mir alles.', 'Kurz bitte.']);
});

test('earlier questions come page by page, and a search needs no accents', async () => {
  await row('Prüfungsvorbereitung').click();
  await expect(log()).toContainText('Frage 24:');
  await expect(log()).not.toContainText('Frage 14:');
  await press('Ältere Nachrichten laden');
  await expect(log()).toContainText('Frage 14:');
  await press('Ältere Nachrichten laden');
  await expect(log()).toContainText('Frage 1:');
  await expect(main().getByRole('button', { name: 'Ältere Nachrichten laden' })).toBeHidden();

  const search = main().getByRole('searchbox');
  await search.fill('ubung LERN');
  await expect(main().getByRole('navigation').getByRole('listitem')).toHaveCount(1);
  await row('Übung Lernfeld 3').click();
  await expect(title()).toHaveText('Übung Lernfeld 3');
  await search.fill('');
});

test('one conversation is deleted at the platform, and the deletion of all can be stopped', async () => {
  const { faults, world } = running.servers;
  const own = () => world.chats.of(world.people.named('azeidler'));
  const before = own().length;
  await row('Laborprotokoll gliedern').hover();
  await press('„Laborprotokoll gliedern“ löschen');
  await press('Löschen');
  await expect(row('Laborprotokoll gliedern')).toBeHidden();
  await expect.poll(() => own().length).toBe(before - 1);

  await press('Alle Unterhaltungen löschen');
  const second = faults.hold('load=delete');
  await press(`Alle ${before - 1} löschen`);
  await second.arrived;
  await press('Anhalten');
  second.release();
  await expect(main().getByText(`Angehalten: 1 von ${before - 1} gelöscht.`, { exact: false })).toBeVisible();
  expect(own()).toHaveLength(before - 2);
});

test('a file from a course goes along byte for byte, and nothing unsent is lost unasked', async () => {
  const { page, servers } = running;
  const { chats, repository } = servers.world;
  await show('courses');
  await main()
    .getByRole('option', { name: /^Netzwerke planen/ })
    .first()
    .click();
  await main()
    .getByRole('option', { name: /^Subnetze berechnen/ })
    .first()
    .click();
  await press('Mit ChatGPT besprechen: Subnetze berechnen – Arbeitsblatt 3');
  const held = main().getByRole('list', { name: 'Angehängte Dateien' });
  await expect(held).toContainText('Subnetze berechnen – Arbeitsblatt 3.pdf');

  await show('settings');
  await page.getByRole('tab', { name: 'Daten' }).click();
  await press('Abmelden');
  // It cannot be saved: one stays, or lets it go.
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('button')).toHaveText(['Ohne Speichern abmelden', 'Zurück']);
  await dialog.getByRole('button', { name: 'Zurück' }).click();
  await show('chatgpt');
  await expect(held).toBeVisible();

  await press('Zusammenfassen');
  await question().press('Enter');
  await expect(log()).toContainText('Soll ich dir dazu eine Aufgabe stellen?');
  await expect(held).toBeHidden();
  const [sent] = chats.received.at(-1)?.files ?? [];
  const { file } = repository.titled('Subnetze berechnen – Arbeitsblatt 3');
  expect(sent?.data.equals(file?.data ?? Buffer.alloc(0))).toBe(true);
});
