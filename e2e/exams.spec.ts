/*
 * Drives the running app through its exams view, from the first search to handing in an exam and
 * starting again, while the simulated servers are changed or held up behind it. One home with its
 * servers is kept for the whole run, whereas the app itself is replaced by the tests that restart
 * it. The tests run in order and build on each other: the tab counts include results of earlier
 * tests, and what a test adds as an extra exam it removes again. The last one changes to another
 * account, so nothing that needs the first can follow it.
 */
import { notificationChannels } from '../bridge/notifications';
import { windowAt } from '../dev/runningApp';
import type { RepositoryObject } from '../dev/servers/life/repository';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

/**
 * Outlives the app process: a test can close `running` and start the app again with the same home
 * and servers.
 */
let kept: KeptHome;
let running: RunningApp;
// Playwright runs this again in a new worker after a failed test, so the tests after it do not
// find what earlier ones had changed in this process.
test.beforeAll(async () => {
  kept = await keepHome();
  running = await startApp(kept);
  await signIn(running);
});
// The app goes first, as it still uses the home. The disposer is called by hand because a variable
// shared by the tests cannot be declared with `await using`.
test.afterAll(async () => {
  await running.close();
  await kept[Symbol.asyncDispose]();
});

/**
 * A function rather than a fixed locator, because `running` is replaced on a restart and the page
 * of a closed app is of no use.
 */
const exams = () => running.page.locator('.view:not([hidden]) main');
const card = (name: string) => exams().getByRole('article', { name });
const heading = (name: string) => exams().getByRole('heading', { level: 1, name });
/** Midnight may pass while the tests run. */
const inNineDays = /in [89] Tagen/;
const openExams = () => running.page.locator('[data-nav="exams"]').click();

/**
 * Compares only the end of the title, so whatever stands before the name does not matter; the
 * first match in the folder counts. Throwing here names the missing exam, where an undefined one
 * would fail later and less clearly.
 */
function exam(name: string): RepositoryObject {
  const { repository } = kept.servers.world;
  const found = repository
    .inside(repository.titled('Prüfungen FISI 25-A').refId)
    .find(({ title }) => title.endsWith(name));
  if (!found) throw new Error(`There is no exam ${name}.`);
  return found;
}

test('the search fills in card by card, and goes on after a sign-in that ended in its middle', async () => {
  const { app, page, servers } = running;
  // Both holds are set before the view opens, otherwise the requests could be through already.
  // They stop the search at two points: before the folder is known, and before its last exam has
  // been read.
  const last = servers.faults.hold(`ref_id=${exam('Serverdienste bereitstellen').refId}`);
  const folder = servers.faults.hold(`ref_id=${servers.world.repository.titled('Prüfungen FISI 25-A').refId}`);
  await openExams();
  await folder.arrived;
  await expect(exams().getByRole('progressbar', { name: 'Suche nach Prüfungen läuft' })).toBeVisible();
  folder.release();
  await last.arrived;
  // While one exam's page is still held, its card is there without a time and another card is
  // already complete, so cards do not wait for the whole search.
  await expect(card('Serverdienste bereitstellen')).toContainText('Wird gelesen…');
  await expect(card('Grundlagen der IT-Sicherheit')).toContainText('Jetzt');

  // The sign-ins end while the request is still held, so its answer comes after the end. Released
  // first, the page might be read before the sign-in is gone.
  servers.world.signIns.endAll();
  last.release();
  await page.getByRole('button', { name: 'Neu anmelden' }).click();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  // Listens before the click, since the window may close before a later listener is in place.
  const closed = platform.waitForEvent('close');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await closed;
  // Nobody has started the search again: the held card gets its time after the sign-in alone.
  await expect(card('Serverdienste bereitstellen')).toContainText(inNineDays);
  await expect(exams().getByRole('progressbar')).toHaveCount(0);
});

test('a result opens from elsewhere, and its page in a window of zUdirav', async () => {
  const { app, page } = running;
  const { refId } = exam('Netzwerke und Dienste');
  // What a click on the news of a result does.
  await app.evaluate(
    ({ BrowserWindow }, [channel, request]) => BrowserWindow.getAllWindows()[0]?.webContents.send(channel, request),
    [notificationChannels.navigate, { section: 'exams', target: { kind: 'exam', refId } }] as const,
  );
  // The focused heading shows that the message led straight to this exam and not just to the list.
  await expect(heading('Netzwerke und Dienste')).toBeFocused();
  await expect(exams().getByRole('row', { name: /^2 \(zählt\)/ })).toContainText('12 / 14');
  await exams().getByRole('button', { name: 'Ergebnisse in zUdirav öffnen' }).click();
  const results = await windowAt(app, 'https://zudirav.test/');
  await expect(results.getByText('Übersicht der Testdurchläufe')).toBeVisible();
  await results.close();
  await page.keyboard.press('Alt+ArrowLeft');
  await expect(heading('Prüfungen')).toBeVisible();
});

test('a new result comes with a refresh', async () => {
  const { page, servers } = running;
  const { exams: tests, people } = servers.world;
  const { refId } = exam('Grundlagen der IT-Sicherheit');
  const amira = people.named('azeidler');
  // The attempt is started, answered and finished on the server's side, past the app, which
  // therefore learns of it only by asking.
  const attempt = tests.start(refId, amira);
  // Each question gets its own solution as the answer, hence the 100 % below.
  for (const { id, solution } of tests.test(refId).questions) attempt.answers.set(id, solution);
  tests.finish(refId, amira);
  await openExams();
  await expect(card('Serverdienste bereitstellen')).toContainText(inNineDays);
  await page.getByRole('button', { name: 'Aktualisieren' }).click();
  await exams().getByRole('tab', { name: 'Ergebnisse (4)' }).click();
  await expect(exams().getByRole('button', { name: /^Grundlagen der IT-Sicherheit/ })).toContainText('100 %');
  // Goes back to the upcoming exams, because the next test looks for its cards there.
  await exams().getByRole('tab', { name: 'Anstehend (3)' }).click();
});

test('with zUdirav in English, exams have their times, too', async () => {
  const { page, servers } = running;
  const { exams: tests, people, repository } = servers.world;
  // This object is live: setting `readsEnglish` on it later changes how the platform answers this
  // person.
  const habits = tests.habits(people.named('azeidler'));
  const folder = repository.titled('Prüfungen FISI 25-A').refId;
  const { questions } = tests.test(exam('Grundlagen der IT-Sicherheit').refId);
  // Counts from now in milliseconds, so `inHours(-2)` is two hours ago. The first exam below thus
  // ended an hour ago; the second has no start and ends in an hour.
  const inHours = (hours: number): Date => new Date(Date.now() + hours * 3_600_000);
  const added = [
    { title: 'Kurztest von vorhin', start: inHours(-2), end: inHours(-1) },
    { title: 'Kurztest bis zum Schluss', end: inHours(1), workingMinutes: 90 },
  ].map(({ title, ...times }) => {
    const { refId } = repository.add({ kind: 'tst', title }, folder);
    tests.add(refId, { questions, ...times });
    return refId;
  });
  habits.readsEnglish = true;
  await openExams();
  await page.getByRole('button', { name: 'Aktualisieren' }).click();
  // The 90 working minutes are shown as 60 + 30, although the exam closes in an hour.
  await expect(card('Kurztest bis zum Schluss')).toContainText('1 Std. 30 Min.');
  // Has to come before the next check: a count of zero would also hold while the search has not
  // got to the exam yet.
  await expect(exams().getByRole('progressbar')).toHaveCount(0);
  await expect(card('Kurztest von vorhin')).toHaveCount(0);

  // The account and the folder are put back as they were, and the refresh makes the app forget
  // both exams before the next test.
  habits.readsEnglish = false;
  for (const refId of added) repository.remove(refId);
  await page.getByRole('button', { name: 'Aktualisieren' }).click();
  await expect(card('Kurztest bis zum Schluss')).toHaveCount(0);
});

test('an exam that was handed in has not expired, also when nobody looks before it has closed', async () => {
  const { servers } = kept;
  const { exams: tests, repository } = servers.world;
  const name = 'Kurztest am Morgen';
  const { refId } = repository.add({ kind: 'tst', title: name }, repository.titled('Prüfungen FISI 25-A').refId);
  const { questions } = tests.test(exam('Grundlagen der IT-Sicherheit').refId);
  // With results never shown, the app can only tell that the exam was handed in, not how it went.
  // The object is kept because its end is set further down.
  const test = tests.add(refId, { questions: questions.slice(0, 1), allowedAttempts: 1, results: 'never' });
  const press = (button: string) => exams().getByRole('button', { name: button }).click();
  await openExams();
  await running.page.getByRole('button', { name: 'Aktualisieren' }).click();
  await card(name).getByRole('button', { name: 'Prüfung starten' }).click();
  await press('Prüfung starten');
  await exams().getByRole('radio', { name: 'Integrität' }).check();
  await press('Test beenden');
  await running.page.getByRole('dialog').getByRole('button', { name: 'Weiter zur Abgabe' }).click();
  const confirm = running.page.getByRole('button', { name: 'Endgültig abgeben' });
  await expect(confirm).toBeVisible();
  // A press that comes too soon does not count.
  await expect(async () => {
    // After a press that counted the button is gone, so a retry must not wait for it; the short
    // timeouts let the next round come soon.
    if (await confirm.isVisible()) await confirm.click({ timeout: 2000 });
    await expect(exams().getByRole('heading', { name: 'Test abgegeben' })).toBeVisible({ timeout: 2000 });
  }).toPass();

  // The app is closed before the exam ends, so it cannot notice the closing while it runs and
  // meets an exam that is already over.
  await running.close();
  test.end = new Date();
  running = await startApp(kept);
  await signIn(running);
  await openExams();
  await exams()
    .getByRole('tab', { name: /^Ergebnisse/ })
    .click();
  const result = exams().getByRole('button', { name: new RegExp(`^${name}`) });
  await expect(result).toContainText('Abgeschlossen');
  // Waiting for this request proves that the refresh reads the exam again. Without it, the last
  // check could pass on what was shown before.
  const page = servers.faults.hold(`ref_id=${refId}`);
  const refresh = running.page.getByRole('button', { name: 'Aktualisieren' });
  await refresh.click();
  await page.arrived;
  page.release();
  await expect(refresh).toBeEnabled();
  await expect(result).toContainText('Abgeschlossen');
  repository.remove(refId);
  await exams()
    .getByRole('tab', { name: /^Anstehend/ })
    .click();
});

test('after a restart, wherever that is, the known exams are there before the platform has answered', async () => {
  await openExams();
  await expect(card('Serverdienste bereitstellen')).toContainText(inNineDays);
  // The search must be finished before the app closes, so that the exams are known at the next
  // start.
  await expect(exams().getByRole('progressbar')).toHaveCount(0);
  await running.close();
  running = await startApp({ ...kept, env: { TZ: 'America/New_York' } });
  await signIn(running);
  const { faults, world } = kept.servers;
  // The folder's answer is held back until the checks are done, so the cards cannot come from a
  // new search.
  const folder = faults.hold(`ref_id=${world.repository.titled('Prüfungen FISI 25-A').refId}`);
  await openExams();
  await expect(card('Serverdienste bereitstellen')).toContainText(inNineDays);
  // Whoever gets up for it needs the firm's time.
  await expect(card('Serverdienste bereitstellen')).toContainText(/09:00\D+11:00/);
  folder.release();
  faults.clear();
});

test('where no folder is named after them, exams are found in the courses, also when one of these fails', async () => {
  const { page, servers } = running;
  await page.evaluate(() => window.api.signOut());
  await signIn(running, 'joezdemir');
  // One course fails from the start, and the exams of the others must still appear. The fault can
  // stay, as no test follows.
  servers.faults.status(`ref_id=${servers.world.repository.titled('Wirtschaft und Soziales').refId}`, 500);
  await openExams();
  await expect(card('Lernkontrolle Vererbung')).toContainText('Jetzt');
  await exams().getByRole('tab', { name: 'Ergebnisse (1)' }).click();
  await expect(exams().getByRole('button', { name: /^Prüfung Klassen und Objekte/ })).toContainText('Bestanden');
});
