/*
 * Reads the evaluations of exams, question by question, while answers are held up, refused or cut
 * off by a restart. The tests build on each other and must run in order: they share one home and
 * one app, each goes on from the page where the last one stopped, and the final one looks for the
 * answers that the earlier ones loaded.
 */
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

let kept: KeptHome;
/**
 * Replaced by the last test, which starts a second app on the same home; the teardown closes
 * whichever is current.
 */
let running: RunningApp;
test.beforeAll(async () => {
  kept = await keepHome();
  running = await startApp(kept);
  await signIn(running);
});
test.afterAll(async () => {
  await running.close();
  // Disposed by hand, since 'await using' would give the home up at the end of the setup hook. The
  // app that lives in it is closed first.
  await kept[Symbol.asyncDispose]();
});

const view = () => running.page.locator('.view:not([hidden]) main');
const press = (name: string | RegExp) => view().getByRole('button', { name }).click();
const question = (place: string) => view().getByRole('region', { name: `Frage ${place}` });
/**
 * The part of a request by which the servers' faults recognise the loading of an answer.
 */
const answerPages = 'cmd=outCorrectSolution';

/** Opens the evaluation of an exam that came out. */
async function openResult(name: RegExp): Promise<void> {
  await running.page.locator('[data-nav="exams"]').click();
  await view()
    .getByRole('tab', { name: /^Ergebnisse/ })
    .click();
  await press(name);
  // Waits for the evaluation itself, so that callers can press its buttons at once.
  await expect(view().getByRole('button', { name: 'Antworten ansehen' })).toBeVisible();
}

test('from a result to its mistakes, and through them by arrow keys', async () => {
  const { page } = running;
  await openResult(/^Schutzbedarfsanalyse/);
  await press(/^Fehler ansehen/);
  await expect(question('1 von 4')).toContainText('Deine Auswahl');
  await page.keyboard.press('ArrowDown');
  await expect(question('2 von 4')).toContainText('Falsch');
  await page.keyboard.press('ArrowUp');
  await expect(question('1 von 4')).toContainText('Fälschlich ausgelassen');
});

test('all answers load with a stop half way; one that fails is tried again, also after a new sign-in', async () => {
  const { page, servers } = running;
  await keepMessages(page);
  // The hold is set before the press, or the request could slip past it. Once it has arrived,
  // loading is stopped, and only then is it released. The answer under way still counts, the next
  // is not fetched: 2 to load become 1.
  const held = servers.faults.hold(answerPages);
  await press(/^Alle Antworten laden\s*2$/);
  await held.arrived;
  await press(/^Antworten 0 \/ 2/);
  held.release();
  await expect(view().getByRole('button', { name: /^Alle Antworten laden\s*1$/ })).toBeVisible();

  servers.faults.status(answerPages, 503);
  await press(/Nach einem Vorfall/);
  await expect(question('4 von 4')).toContainText('Die Antwort konnte nicht geladen werden.');
  // The retry now meets an ended sign-in. After signing in again the answer appears without
  // another press, and none is left to load.
  servers.world.signIns.endAll();
  await press('Erneut versuchen');
  await signInAgain(running);
  await expect(question('4 von 4')).toContainText('Deine Antwort');
  await expect(view().getByText('Alle Antworten gespeichert')).toBeVisible();
});

test('a reload in the middle of an answer brings it all the same', async () => {
  const { page, servers } = running;
  await page.keyboard.press('Alt+ArrowLeft');
  await page.keyboard.press('Alt+ArrowLeft');
  await openResult(/^Netzwerke und Dienste/);
  const held = servers.faults.hold(answerPages);
  await press(/^Frage 2:/);
  await held.arrived;
  // The evaluation is loaded anew while the answer to question 2 is still held; that answer must
  // show all the same.
  await press('Auswertung neu aus zUdirav laden');
  held.release();
  await expect(question('2 von 5')).toContainText('Richtig gewählt');
  await expect(question('2 von 5').getByRole('button', { name: /^Bild vergrößern/ })).toBeVisible();
});

test('after a restart, all that was read is there without the platform, but for the pictures', async () => {
  // Asked before the close, as nobody can answer afterwards.
  const data = await running.app.evaluate(({ app: inside }) => inside.getPath('userData'));
  await running.close();
  // Latin-1 turns any byte into a character, so the encrypted rest cannot disturb the look at the
  // first ones.
  const file = await readFile(path.join(data, 'exam-details.json'), 'latin1');
  expect(file).toMatch(/^Tovilo:safeStorage/);
  running = await startApp(kept);
  await signIn(running);
  const { faults } = kept.servers;
  // Set after the sign-in. With details, answers and pictures refused from here on, what still
  // appears was kept on disk.
  faults.status(/outUserPassDetails|outCorrectSolution|\/data\//, 503, 99);
  await openResult(/^Schutzbedarfsanalyse/);
  await expect(view().getByText('Alle Antworten sind auf diesem PC gespeichert.')).toBeVisible();
  await press(/^Frage 4:/);
  await expect(question('4 von 4')).toContainText('Eindämmen');
  await running.page.keyboard.press('Alt+ArrowLeft');
  await running.page.keyboard.press('Alt+ArrowLeft');
  await openResult(/^Netzwerke und Dienste/);
  await press(/^Frage 2:/);
  await expect(question('2 von 5')).toContainText('Richtig gewählt');
  await expect(question('2 von 5').getByRole('img', { name: 'Abbildung zur Frage' })).toBeVisible();
});
