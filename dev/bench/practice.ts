/*
 * Measures practising with a finished exam: the requests from opening the practice to its review,
 * and the time from one question to the next. `practised` builds both rows; it adds the exam to
 * the servers' world before the app starts and clicks through to the page where a practice is set
 * up. The first row returns to that page after its count, while the second stays in one practice
 * and moves on a question with each call.
 */
import type { Page } from 'playwright-core';
import { chooseArea } from '../pictures/frame';
import { endApp, signIn, startApp } from '../runningApp';
import { startServers, type Servers } from '../servers';
import type { Question } from '../servers/life/exams';
import { addFinishedExam } from '../servers/life/finishedExam';
import { answerAndGoOn } from './player';
import type { Row, Rows } from './rows';

const title = 'Prüfung zum Üben';
/**
 * The title's number tells the questions apart; `answerAndGoOn` waits until the heading's text is
 * a different one.
 */
const questions = Array.from({ length: 40 }, (_, at): Question => ({
  id: String(92_000 + at),
  kind: 'single',
  title: `Aufgabe ${at + 1}`,
  text: 'Welche dieser Aussagen trifft auf ein geswitchtes Netz mit mehreren VLANs zu?',
  options: ['Ein Router verbindet sie.', 'Ein Hub trennt sie.', 'Sie teilen sich eine Broadcast-Domäne.'],
  solution: ['0'],
  points: 1,
}));

const press = (page: Page, name: string | RegExp) =>
  page.locator('.view:not([hidden]) main').getByRole('button', { name }).first().click();
/**
 * Looks in the dialog, where `press` would not find the button if the dialog lies outside the
 * visible view's `main`.
 */
const answerDialog = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name }).click();

/** Prepares an exam of forty questions; `measure` begins where its practice can be started. */
const practised = (
  unit: Row['unit'],
  runs: number,
  measure: (page: Page, servers: Servers) => Promise<number>,
): Row => ({
  unit,
  runs,
  prepare: async () => {
    const servers = await startServers();
    addFinishedExam(servers.world, { title, questions });
    const running = await startApp({ servers });
    const { page } = running;
    await signIn(running);
    await chooseArea(running, 'exams');
    await page.getByRole('tab', { name: /^Ergebnisse/ }).click();
    // Only the beginning has to match, since the button's name may go on after the title.
    await press(page, new RegExp(`^${title}`));
    await press(page, 'Als Übung wiederholen');
    await answerDialog(page, 'Fragen laden');
    await page.getByRole('heading', { name: 'Übung einrichten' }).waitFor();
    const close = async (): Promise<void> => {
      await endApp(running);
      await servers.close();
    };
    return { value: () => measure(page, servers), close };
  },
});

export const rows: Rows = {
  // From opening a prepared practice through one answer and the results to the review: nothing.
  'practice.requests': practised('requests', 1, async (page, { arrivals }) => {
    // Steps back first, so that opening the prepared practice falls into the counted part.
    await press(page, 'Zurück zur Prüfung');
    const before = arrivals.length;
    await press(page, 'Als Übung wiederholen');
    await press(page, 'Übung starten');
    await answerAndGoOn(page);
    await press(page, 'Übung beenden');
    await answerDialog(page, 'Übung auswerten');
    await press(page, 'Antworten ansehen');
    await page.getByText('Deine Antwort, richtig').waitFor();
    // Counted before the way back, whose requests don't belong to the measurement; the three
    // presses after it lead to the set-up page again.
    const asked = arrivals.length - before;
    await press(page, 'Zum Ergebnis');
    await press(page, 'Zur Prüfung');
    await press(page, 'Als Übung wiederholen');
    return asked;
  }),
  // "Weiter" in a run of forty questions, until the next one is on screen.
  'practice.next': practised('ms', 30, async (page) => {
    const start = page.getByRole('button', { name: 'Übung starten' });
    // True in the first run only; later ones find the next question on screen. Each run uses up
    // one question and needs another after it, so forty questions allow 39 runs, and thirty fit.
    // Starting isn't timed, as `answerAndGoOn` sets its own clock.
    if (await start.isVisible()) await start.click();
    return answerAndGoOn(page);
  }),
};
