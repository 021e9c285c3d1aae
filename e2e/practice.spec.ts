import { endApp } from '../dev/runningApp';
import type { Question } from '../dev/servers/life/exams';
import { addFinishedExam } from '../dev/servers/life/finishedExam';
import { expect, keepMessages, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

const name = 'Betriebssysteme';
const questions: readonly Question[] = [
  {
    id: '91001',
    kind: 'single',
    title: 'Rechte',
    text: 'Wer darf bei 640 schreiben?',
    options: ['Alle', 'Die Besitzerin'],
    solution: ['1'],
    points: 1,
  },
  {
    id: '91002',
    kind: 'cloze',
    title: 'Befehle',
    text: '',
    cloze: '{} wechselt den Ordner.',
    solution: ['cd'],
    points: 1,
  },
  {
    id: '91003',
    kind: 'matching',
    title: 'Dateisysteme',
    text: 'Was gehört wozu?',
    definitions: ['Windows', 'Linux'],
    terms: ['ext4', 'NTFS'],
    solution: ['1', '0'],
    points: 2,
  },
  {
    id: '91004',
    kind: 'multiple',
    title: 'Aufgaben',
    text: 'Was tut ein Betriebssystem?',
    options: ['Speicher verwalten', 'Briefe schreiben', 'Geräte ansteuern'],
    solution: ['1', '', '1'],
    points: 3,
  },
];

let kept: KeptHome;
let running: RunningApp;
let refId = '';
test.beforeAll(async () => {
  kept = await keepHome();
  refId = addFinishedExam(kept.servers.world, { title: name, questions });
  running = await startApp(kept);
  await signIn(running);
});
test.afterAll(async () => {
  await endApp(running);
  await kept[Symbol.asyncDispose]();
});

const view = () => running.page.locator('.view:not([hidden]) main');
const press = (button: string | RegExp) => view().getByRole('button', { name: button }).click();
const dialog = () => running.page.getByRole('dialog');
const answerDialog = (button: string) => dialog().getByRole('button', { name: button }).click();
const heading = (text: string | RegExp) => view().getByRole('heading', { name: text });
/** Can be pressed while nobody reads the exams. */
const refreshButton = () => running.page.getByRole('button', { name: 'Aktualisieren' });
const openArea = (area: string) => running.page.locator(`[data-nav="${area}"]`).click();

async function openExam(exam = name): Promise<void> {
  await openArea('exams');
  await view()
    .getByRole('tab', { name: /^Ergebnisse/ })
    .click();
  await press(new RegExp(`^${exam}`));
}

/** Answers the question on screen, whichever it is. */
async function answerRightly(): Promise<void> {
  const title = await view().locator('header p').last().textContent();
  if (title === 'Rechte') await view().getByRole('radio', { name: 'Die Besitzerin' }).check();
  else if (title === 'Aufgaben') {
    for (const option of ['Speicher verwalten', 'Geräte ansteuern'])
      await view().getByRole('checkbox', { name: option }).check();
  } else {
    for (const [source, target] of [
      ['Windows', 'NTFS'],
      // A mistake.
      ['Linux', 'NTFS'],
    ] as const) {
      await view().getByRole('combobox', { name: source }).click();
      await running.page.getByRole('option', { name: target }).click();
    }
  }
}

test('a preparation that was stopped goes on where it ended, and what it read is practised', async () => {
  const { page, servers } = running;
  await keepMessages(page);
  await openArea('exams');
  await expect(refreshButton()).toBeEnabled();
  await openExam();
  await press('Als Übung wiederholen');
  await expect(dialog()).toContainText('Noch 4 Fragen sind zu laden');
  const held = servers.faults.hold('evaluation=91003');
  await answerDialog('Fragen laden');
  await held.arrived;
  await expect(dialog()).toContainText('Frage 3 von 4');
  await page.keyboard.press('Escape');
  await expect(page.getByText('Vorbereitung abgebrochen.')).toBeVisible();
  await expect(dialog()).toHaveCount(0);
  held.release();
  await expect(async () => {
    await press('Als Übung wiederholen');
    try {
      await expect(dialog()).toContainText('Noch 1 Frage ist zu laden', { timeout: 1000 });
    } catch (failure) {
      await answerDialog('Abbrechen');
      throw failure;
    }
  }).toPass();
  await answerDialog('Fragen laden');

  await expect(heading('Übung einrichten')).toBeFocused();
  await expect(view()).toContainText('4 Fragen gefunden');
  await view().getByRole('checkbox', { name: 'Fragen mischen' }).check();
  servers.arrivals.length = 0;
  await press('Mit 3 Fragen starten');
  for (const position of [1, 2, 3]) {
    await expect(heading(`Übungsfrage ${position} von 3`)).toBeFocused();
    await answerRightly();
    if (position < 3) await press('Weiter');
  }
  await press('Übung beenden');
  await expect(dialog()).toContainText('Alle 3 Fragen sind beantwortet.');
  await answerDialog('Übung auswerten');
  await expect(heading('Übung ausgewertet')).toBeFocused();
  await expect(view()).toContainText('2 / 3 richtig');
  await expect(view()).toContainText('Übungspunkte: 4 von 6');

  await press('Antworten ansehen');
  await press(/^Übungsfrage \d, Falsch/);
  await expect(view()).toContainText('Richtige Zuordnung: ext4');
  await press('Zum Ergebnis');
  await press('Fehler wiederholen');
  await expect(heading('Übungsfrage 1 von 1')).toBeFocused();
  expect(servers.arrivals.filter(({ url }) => url.includes(refId))).toEqual([]);
});

test('leaving and quitting ask only where answers would be lost; a new sign-in changes nothing', async () => {
  const { app, page, servers } = running;
  await page.keyboard.press('Alt+ArrowLeft');
  await expect(heading(name)).toBeFocused();
  await press('Als Übung wiederholen');
  await view()
    .getByRole('radio', { name: /^Letzte Fehler üben/ })
    .check();
  await view()
    .getByRole('radio', { name: /^Originales Zeitlimit/ })
    .check();
  await press('Übung starten');
  await answerRightly();
  await page.keyboard.press('Alt+ArrowLeft');
  await expect(dialog()).toContainText('Deine Antworten dieser Übung gehen verloren.');
  await answerDialog('Weiter üben');

  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  await expect(dialog()).toContainText(`Übungsprüfung „${name}“`);
  await answerDialog('Zurück');

  servers.world.signIns.endAll();
  await openArea('mail');
  await signInAgain(running);
  await expect(page.getByText('Du bist wieder angemeldet.')).toBeVisible();
  await openArea('exams');
  await expect(heading('Übungsfrage 1 von 1')).toBeVisible();
  await expect(view()).toContainText('2 von 2 zugeordnet');
  await expect(view().getByRole('timer', { name: /^Verbleibende Übungszeit: 5\d:/ })).toBeVisible();
});

test('the time runs out over a question, and while something else is on screen', async () => {
  const { page } = running;
  await page.keyboard.press('Alt+ArrowLeft');
  await answerDialog('Übung verwerfen');
  await press('Als Übung wiederholen');
  await page.clock.install();
  await view()
    .getByRole('radio', { name: /^Originales Zeitlimit/ })
    .check();
  await press('Mit 3 Fragen starten');
  await expect(view().getByRole('timer', { name: /^Verbleibende Übungszeit: (1:00:00|59:\d\d)/ })).toBeVisible();
  await answerRightly();
  await press('Übung beenden');
  await expect(dialog()).toContainText('2 von 3 Fragen sind noch unbeantwortet.');
  await page.clock.fastForward('01:00:00');
  await expect(heading('Zeit abgelaufen')).toBeFocused();
  await expect(dialog()).toHaveCount(0);
  await expect(view()).toContainText('1 / 3 richtig');

  await press('Noch einmal üben');
  await answerRightly();
  await openArea('settings');
  await page.clock.fastForward('01:00:00');
  await openArea('exams');
  await expect(heading('Zeit abgelaufen')).toBeVisible();
  await expect(view()).toContainText('1 / 3 richtig');
});

test('after a restart it is there at once, while the exams are still being read', async () => {
  await running.close();
  running = await startApp(kept);
  await signIn(running);
  const { faults, world } = kept.servers;
  const folder = faults.hold(`ref_id=${world.repository.titled('Prüfungen FISI 25-A').refId}`);
  await openExam();
  await press('Als Übung wiederholen');
  await expect(heading('Übung einrichten')).toBeFocused();
  folder.release();
});

test('what a trainer has corrected counts with the next look at the exams, also in the middle of a practice', async () => {
  const { exams } = kept.servers.world;
  const [question] = questions;
  if (question?.kind !== 'single') throw new Error('The first question is a single choice.');
  // What is still being read since the start knows nothing of this exam, and a press would wait for that alone.
  await running.page.evaluate(() => window.api.getExams(crypto.randomUUID(), false));
  const options = ['Alle', 'Die Besitzerin', 'Die Gruppe'];
  const asked = { ...question, options };
  const corrected = addFinishedExam(kept.servers.world, {
    title: 'Dateirechte',
    questions: [asked],
    mistakes: { [question.id]: ['0'] },
  });
  await running.page.keyboard.press('Alt+ArrowLeft');
  await running.page.keyboard.press('Alt+ArrowLeft');
  await refreshButton().click();
  await openExam('Dateirechte');
  await press('Als Übung wiederholen');
  await answerDialog('Fragen laden');
  await expect(heading('Übung einrichten')).toBeFocused();
  await running.page.keyboard.press('Alt+ArrowLeft');

  exams.add(corrected, { ...exams.test(corrected), questions: [{ ...asked, solution: ['2'] }] });
  await refreshButton().click();
  await press('Als Übung wiederholen');
  await press('Übung starten');
  await view().getByRole('radio', { name: 'Die Gruppe' }).check();
  await press('Übung beenden');
  await answerDialog('Übung auswerten');
  await expect(view()).toContainText('1 / 1 richtig');
});
