import { giveCoursePlan, setDay } from '../dev/coursePlan';
import { bringFiles, examOfToday, learnAll } from '../dev/pictures/news';
import { endApp } from '../dev/runningApp';
import { expect, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.describe.configure({ mode: 'serial' });
test.beforeAll(async () => {
  running = await startApp();
  await setDay(running, 'class', 9);
  await signIn(running);
  await giveCoursePlan(running);
});
test.afterAll(() => endApp(running));

const today = () => running.page.locator('.view:not([hidden]) main:not([hidden])');
const part = (name: string) => today().getByRole('region', { name, exact: true });
const classRow = () => running.page.locator('[data-nav="class"]');
const press = (name: string | RegExp) => running.page.getByRole('button', { name, exact: true }).click();

const backToToday = () => running.page.locator('[data-nav="today"]').click();

/** The class's notices say something else, and the window has read it. */
async function changeNotice(text: string): Promise<void> {
  const { repository, classPages } = running.servers.world;
  classPages.of(repository.titled('FISI 25-A').refId)?.notices[0]?.splice(0, 1, text);
  await classRow().click();
  await press('Aktualisieren');
  await expect(classRow()).toContainText('Hinweise neu');
  await backToToday();
}

test('a class day says where the class stands and what comes next', async () => {
  await expect(today().getByRole('heading', { level: 1 })).toHaveText(/^Guten (Morgen|Tag), Amira!$/);
  const teaching = part('Heute im Unterricht');
  await expect(teaching).toContainText('Netzwerke planen und einrichten');
  await expect(teaching).toContainText(/Unterricht läuft · bis 16:15 Uhr/);
  await expect(teaching).toContainText(/Tag \d+ von 15/);
  await expect(part('Dein nächster Schritt')).toContainText('Modulprüfung · Netzwerke planen und einrichten');
  await expect(part('Kalender')).toContainText('08:00–16:15');
});

test('what is found when one looks for it stands on the page, and leads there and back', async () => {
  const { world } = running.servers;
  const exam = world.exams.test(examOfToday(world).refId);
  // It lasts for some hours around the real time, which at night end before the window's morning.
  const windowTime = await running.page.evaluate(() => Date.now());
  exam.end = new Date(Math.max(Number(exam.end), windowTime + 60 * 60_000));
  await learnAll(running);
  await expect(part('Dein nächster Schritt')).toContainText('Grundlagen der IT-Sicherheit');
  bringFiles(world, 'Arbeitsblatt', 'Lösung');
  await press('Jetzt prüfen');
  await part('Neu')
    .getByRole('button', { name: /^2 neue Dateien · Tag 12: Routing/ })
    .click();
  await expect(today().getByRole('heading', { level: 1, name: 'Tag 12: Routing' })).toBeVisible();
  // Whoever goes back before they are there has not seen them.
  await expect(today().getByText('Arbeitsblatt')).toBeVisible();
  await backToToday();
  await expect(part('Kalender')).toBeVisible();
  await expect(part('Neu')).toBeHidden();
});

test('the way to the class leads back to the same place, and what is new can be put away', async () => {
  const { page } = running;
  await changeNotice('Am Donnerstag ist Übungstag in Raum 3.07.');
  await expect(part('Klasse')).toContainText('Am Donnerstag ist Übungstag in Raum 3.07.');
  const classPage = part('Klasse').getByRole('button', { name: 'Klassenseite · 15 Mitglieder' });
  await classPage.click();
  await expect(today().getByRole('heading', { level: 1, name: 'Unsere Klasse' })).toBeFocused();
  await page.keyboard.press('Alt+ArrowLeft');
  await expect(classPage).toBeFocused();

  await expect(part('Neu')).toContainText('Wichtige Hinweise geändert');
  await press('Alle gesehen');
  await expect(part('Neu')).toBeHidden();
  await expect(classRow()).not.toContainText('Hinweise neu');

  await changeNotice('Am Freitag ist frei.');
  await part('Neu')
    .getByRole('button', { name: /^Wichtige Hinweise geändert/ })
    .click();
  await expect(today().getByRole('heading', { level: 1, name: 'Unsere Klasse' })).toBeVisible();
  await expect(today().getByText('Am Freitag ist frei.')).toBeVisible();
  await backToToday();
  await expect(part('Neu')).toBeHidden();
});

test('the day stays on screen while the sign-in is over', async () => {
  const { page, servers } = running;
  const classroom = page.getByRole('button', { name: 'Unterrichtsgebäude öffnen' });
  await expect(classroom).toBeEnabled();
  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  await expect(page.getByText('Anmeldung erforderlich')).toBeVisible();
  await expect(classroom).toBeDisabled();
  await expect(part('Heute im Unterricht')).toContainText('Netzwerke planen und einrichten');
  await expect(part('Klasse')).toContainText('Am Freitag ist frei.');
  await signInAgain(running);
  await expect(page.getByText('Anmeldung erforderlich')).toBeHidden();
  await expect(classroom).toBeEnabled();
});

test('what is learned today goes on in the chat', async () => {
  await press('Mit ChatGPT lernen');
  const question = today().getByRole('textbox');
  await expect(question).toHaveValue(/Netzwerke planen und einrichten/);
  // The app would ask what is to become of it.
  await question.fill('');
});
