import { windowAt } from '../dev/runningApp';
import type { Attempt, TestSettings } from '../dev/servers/life/exams';
import type { RepositoryObject } from '../dev/servers/life/repository';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running);
});
test.afterAll(async () => {
  // Where a test has failed, an exam may still run; closing would ask about it.
  await running.app.evaluate(({ app }) => void setImmediate(() => app.exit()));
  await running.close();
});

const view = () => running.page.locator('.view:not([hidden]) main');
const press = (name: string | RegExp) => view().getByRole('button', { name }).click();
const answerDialog = (name: string) => running.page.getByRole('dialog').getByRole('button', { name }).click();
const question = (place: string) => view().getByRole('heading', { name: `Frage ${place}` });
const option = (name: string) => view().getByRole('radio', { name });
const openExams = () => running.page.locator('[data-nav="exams"]').click();

function exam(name: string): RepositoryObject {
  const { repository } = running.servers.world;
  const found = repository
    .inside(repository.titled('Prüfungen FISI 25-A').refId)
    .find(({ title }) => title.includes(name));
  if (!found) throw new Error(`There is no exam ${name}.`);
  return found;
}

/** What the platform has of Amira's latest attempt. */
function attemptAt(name: string): Attempt {
  const { exams, people } = running.servers.world;
  const attempt = exams.participation(exam(name).refId, people.named('azeidler')).attempts.at(-1);
  if (!attempt) throw new Error(`There is no attempt at ${name}.`);
  return attempt;
}

const start = async (name: string) => {
  await openExams();
  await view().getByRole('article', { name }).getByRole('button', { name: 'Prüfung starten' }).click();
  await press('Prüfung starten');
};

const security = 'Grundlagen der IT-Sicherheit';
const english = 'Fachenglisch: Probeprüfung';

test('an exam from its start to its result', async () => {
  const total = running.servers.world.exams.test(exam(security).refId).questions.length;
  await start(security);
  await expect(question(`1 von ${total}`)).toBeFocused();
  await option('Integrität').check();
  await press('Weiter');
  await expect(question(`2 von ${total}`)).toBeFocused();
  await expect(view().getByText('Antwort gespeichert').first()).toBeVisible();

  await press('Frage 1, Beantwortet');
  await expect(option('Integrität')).toBeChecked();
  await option('Vertraulichkeit').check();
  // On the platform an hour and a half goes by, but for four minutes.
  const { startedAt, answers } = attemptAt(security);
  startedAt.setTime(startedAt.getTime() - 86 * 60_000);
  await press('Frage 3, Unbeantwortet');
  await expect(question(`3 von ${total}`)).toBeFocused();
  expect(answers.get('70501')).toEqual(['2']);

  await option('Mit einem Code aus einer App').check();
  await expect(
    view()
      .getByText(/^Weniger als 5 Minuten übrig/)
      .first(),
  ).toBeVisible();
  await press('Test beenden');
  await expect(running.page.getByRole('dialog')).toContainText('Deine Antwort auf Frage 3 wird dabei gespeichert.');
  await answerDialog('Weiter zur Abgabe');
  const handedIn = view().getByRole('heading', { name: 'Test abgegeben' });
  const confirm = running.page.getByRole('button', { name: 'Endgültig abgeben' });
  await expect(confirm).toBeVisible();
  // A press that comes too soon does not count.
  await expect(async () => {
    if (await confirm.isVisible()) await confirm.click({ timeout: 2000 });
    await expect(handedIn).toBeVisible({ timeout: 2000 });
  }).toPass();
  expect(answers.get('70503')).toEqual(['1']);

  await press('Zur Prüfung');
  await expect(view().getByRole('heading', { level: 1, name: security })).toBeFocused();
  await expect(view().getByRole('button', { name: /^Prüfung (öffnen|fortsetzen)$/ })).toHaveCount(0);
  await running.page.keyboard.press('Alt+ArrowLeft');
  await view()
    .getByRole('tab', { name: /^Ergebnisse/ })
    .click();
  await expect(view().getByRole('button', { name: new RegExp(`^${security}`) })).toContainText('2 / ');
});

test('what is done in a window of the platform is there when the exam comes back', async () => {
  const { app, page, servers } = running;
  const questions = servers.world.exams.test(exam(security).refId).questions;
  servers.world.exams.add(exam(english).refId, { questions, workingMinutes: 60, allowedAttempts: 1 });
  await openExams();
  await view()
    .getByRole('tab', { name: /^Anstehend/ })
    .click();
  await start(english);
  await press('Im zUdirav fortsetzen');
  await expect(view().getByRole('heading', { name: 'Im zUdirav-Fenster geöffnet' })).toBeFocused();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByRole('radio').nth(1).check();
  await platform.getByRole('link', { name: 'Weiter', exact: true }).click();
  await expect(platform.getByText('Was macht ein Passwort am wirksamsten stark?')).toBeVisible();
  const closed = platform.waitForEvent('close');
  await press('Prüfung neu öffnen');
  await closed;
  await expect(question(`2 von ${questions.length}`)).toBeFocused();
  await press('Zurück');
  await expect(option('Verfügbarkeit')).toBeChecked();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a sign-in that ends in the middle takes no answer along', async () => {
  await keepMessages(running.page);
  await option('Vertraulichkeit').check();
  running.servers.world.signIns.endAll();
  await press('Weiter');
  await expect(view().getByText(/weil sich die Anmeldung geändert hat/)).toBeVisible();
  await signInAgain(running);
  await expect(running.page.getByText('Du bist wieder angemeldet.')).toBeVisible();
  await press('Prüfung neu öffnen');
  await expect(option('Vertraulichkeit')).toBeEnabled();
  await expect(option('Vertraulichkeit')).toBeChecked();
  await press('Weiter');
  await expect(question('2 von')).toBeFocused();
  expect(attemptAt(english).answers.get('70501')).toEqual(['2']);
});

test('signing out names the running exam first; after a reload it goes on where it was', async () => {
  const { app, page } = running;
  await option('Seine Länge').check();
  await page.locator('[data-nav="settings"]').click();
  await view().getByRole('tab', { name: 'Daten' }).click();
  await press('Abmelden');
  const dialog = page.getByRole('dialog', { name: 'Ungespeicherte Änderungen' });
  await expect(dialog).toContainText('eine Antwort ist noch nicht von zUdirav bestätigt');
  await dialog.getByRole('button', { name: 'Zurück' }).click();
  await openExams();
  await expect(option('Seine Länge')).toBeChecked();
  await press('Weiter');
  await expect(question('3 von')).toBeFocused();

  // The page objects to it for as long as the exam runs; a crash would not ask.
  await app.evaluate(({ BrowserWindow }) => {
    BrowserWindow.getAllWindows()[0]?.webContents.once('will-prevent-unload', (event) => event.preventDefault());
  });
  await page.reload();
  await openExams();
  await press('Prüfung fortsetzen');
  await expect(question('3 von')).toBeFocused();
  await press('Frage 2, Beantwortet');
  await expect(option('Seine Länge')).toBeChecked();
});

test('the time that runs out over the confirmation hands nothing in', async () => {
  const { page } = running;
  await page.clock.install();
  await press('Test beenden');
  await answerDialog('Weiter zur Abgabe');
  const dialog = page.getByRole('dialog', { name: 'Test endgültig abgeben?' });
  await expect(dialog).toBeVisible();
  const attempt = attemptAt(english);
  attempt.startedAt.setTime(attempt.startedAt.getTime() - 60 * 60_000);
  await page.clock.fastForward('01:00:00');
  await expect(dialog).toHaveCount(0);
  await expect(view().getByRole('heading', { name: 'Die Prüfung ist beendet' })).toBeVisible();
  expect(attempt.finishedAt).toBeUndefined();
});

/** Adds an exam, and begins it as soon as the list has it. */
async function startNew(title: string, settings: Partial<TestSettings>): Promise<string> {
  const { exams, repository } = running.servers.world;
  const { refId } = repository.add({ kind: 'tst', title }, repository.titled('Prüfungen FISI 25-A').refId);
  exams.add(refId, { questions: exams.test(exam(security).refId).questions.slice(0, 2), ...settings });
  // The tests before have put the window's clock forward by hours: it would take the exam for over at its next look.
  await running.page.clock.setSystemTime(new Date());
  await openExams();
  await running.page.keyboard.press('Alt+ArrowLeft');
  await running.page.keyboard.press('Alt+ArrowLeft');
  await running.page.getByRole('button', { name: 'Aktualisieren' }).click();
  await start(title);
  return refId;
}

/** Lets time go by in the app. */
async function pass(ms: number): Promise<void> {
  await running.app.evaluate((_electron, passed) => {
    const now = performance.now.bind(performance);
    performance.now = () => now() + passed;
  }, ms);
  await running.page.clock.fastForward(ms);
}

test('the choice on screen when the time runs out is on the platform, and nothing is handed in', async () => {
  const { servers } = running;
  const { exams } = servers.world;
  const name = 'Kurztest Passwörter';
  const refId = await startNew(name, { workingMinutes: 60, ownTimeEach: true, list: 'hidden' });
  await option('Verfügbarkeit').check();
  await press('Weiter');
  await expect(question('2 von 2')).toBeFocused();
  await option('Ein Sonderzeichen am Ende').check();

  const attempt = attemptAt(name);
  const answers = () => [...attempt.answers.values()].flat();
  /** Lets time go by everywhere, until so much is left. */
  const waitUntil = async (left: number) => {
    const ms = attempt.startedAt.getTime() + 60 * 60_000 - exams.now().getTime() - left;
    attempt.startedAt.setTime(attempt.startedAt.getTime() - ms);
    await pass(ms);
  };
  expect(answers()).toEqual(['1']);
  await waitUntil(14_500);
  await expect.poll(answers).toEqual(['1', '1']);
  await option('Seine Länge').check();
  await expect.poll(answers).toEqual(['1', '0']);
  await expect(view().getByText('Antwort gespeichert').first()).toBeVisible();

  await waitUntil(0);
  await expect(view().getByText(/^Die Bearbeitungszeit ist abgelaufen/)).toBeVisible();
  await expect(option('Seine Länge')).toBeChecked();
  expect([attempt.finishedAt, exams.participation(refId, servers.world.people.named('azeidler')).attempts]).toEqual([
    undefined,
    [attempt],
  ]);
});

test('an exam that closes at a fixed time warns of it and saves the choice before, and goes on while zUdirav lets it', async () => {
  const minute = 60_000;
  const end = new Date(Math.ceil(Date.now() / minute + 60) * minute);
  await startNew('Kurztest bis zum Schluss', { end });
  await expect(view().getByRole('timer')).toContainText(/Verbleibend\s*(59|1:00)/);
  const answers = () => [...attemptAt('Kurztest bis zum Schluss').answers.values()].flat();
  await option('Verfügbarkeit').check();
  await pass(end.getTime() - Date.now() - 14_500);
  await expect.poll(answers).toEqual(['1']);
  await expect(view().getByText('Antwort gespeichert').first()).toBeVisible();
  // With each page, the platform's own clock counts again, on which no time has gone by.
  await pass(end.getTime() - Date.now() + minute);
  await expect(view().getByRole('timer')).toContainText('00:00');
  await option('Integrität').check();
  await expect.poll(answers).toEqual(['0']);
  await press('Weiter');
  await expect(question('2 von 2')).toBeFocused();
});

test('an exam whose period ends while it is taken is over, and does not go on in zUdirav', async () => {
  const { exams } = running.servers.world;
  const period = (minutes: number) => ({
    from: new Date(Date.now() - 3_600_000),
    until: new Date(Date.now() + minutes * 60_000),
  });
  const refId = await startNew('Kurztest im Zeitraum', { access: period(60) });
  await option('Verfügbarkeit').check();
  exams.test(refId).access = period(-1);
  await press('Weiter');
  await expect(view().getByRole('heading', { name: 'Die Prüfung ist beendet' })).toBeFocused();
});

test('an exam with a password opens in zUdirav, and is taken here once the password is given', async () => {
  await startNew('Kurztest mit Passwort', { password: 'Ahorn' });
  await press('Prüfung in zUdirav öffnen');
  const platform = await windowAt(running.app, 'https://zudirav.test/');
  await platform.getByRole('button', { name: 'Test starten' }).click();
  await platform.getByLabel('Passwort').fill('Ahorn');
  await platform.getByRole('button', { name: 'Absenden' }).click();
  await expect(platform.getByRole('radio').first()).toBeVisible();
  await press('Prüfung neu öffnen');
  await expect(question('1 von 2')).toBeFocused();
});
