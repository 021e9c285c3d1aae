/*
 * Brings the app to the review of a passed exam, in the summary or at a single question. The data
 * is laid down first: passed lengthens the exam and fills in the answers of the last attempt, and
 * only then opens the exam through the place from the exams pictures. The function question builds
 * on passed and goes on to one position. Places that need other data or a failing server change
 * the world or set the fault before calling either of them.
 */
import type { RunningApp } from '../runningApp';
import type { Answer, Question } from '../servers/life/exams';
import { places as exams } from './exams';
import type { GoTo, Places } from './places';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');

/**
 * Each title becomes a plain single-choice question, except the one equal to shares.title, which
 * is replaced by shares. That title is at index 6, and 70901 + 6 gives 70907, the id shares
 * already has, so the ids stay unique and in order.
 */
const titles = [
  'Aufgaben eines Betriebssystems',
  'Prozess und Thread',
  'Dateisysteme vergleichen',
  'Rechte unter Linux setzen',
  'Bootvorgang mit UEFI',
  'Benutzerkonten und Gruppen',
  'NTFS-Berechtigungen und Freigaben',
  'Dienste verwalten',
  'Paketverwaltung mit apt',
  'Virtueller Speicher',
  'Partitionen und Laufwerke',
  'Aufgabenplanung und Cron',
];

/**
 * The solution has one entry for each option, '1' for a right one and an empty string for a wrong
 * one. Here the first, third and fourth are right.
 */
const shares: Question = {
  id: '70907',
  kind: 'multiple',
  title: 'NTFS-Berechtigungen und Freigaben',
  text: 'Ein Ordner ist im Netz freigegeben und hat zusätzlich NTFS-Berechtigungen. Welche Aussagen treffen zu?',
  options: [
    'Für Zugriffe über das Netz gilt die strengere der beiden Berechtigungen.',
    'Freigabeberechtigungen gelten auch für Personen, die lokal am Server angemeldet sind.',
    'NTFS-Berechtigungen lassen sich für einzelne Dateien setzen.',
    'Eine Verweigerung hat Vorrang vor einer Erlaubnis.',
    'Freigaben gibt es nur auf Laufwerken mit FAT32.',
  ],
  solution: ['1', '', '1', '1', ''],
  points: 2,
};

/**
 * Gives an empty string when nothing in the folder has LF09 in its title.
 */
function refIdOfPassed({ servers: { world } }: RunningApp): string {
  const folder = world.repository.titled('Prüfungen FISI 25-A').refId;
  return world.repository.inside(folder).find(({ title }) => title.includes('LF09'))?.refId ?? '';
}

/** Opens the passed exam, in which more was asked than usual. */
const passed =
  (mistakes: Readonly<Record<string, Answer>> = { '70211': ['1'], '70907': ['1', '1', '', '1', ''] }): GoTo =>
  async (running) => {
    const { exams: tests, people } = running.servers.world;
    const refId = refIdOfPassed(running);
    const test = tests.test(refId);
    const more = titles.map((title, at): Question =>
      title === shares.title
        ? shares
        : {
            id: String(70901 + at),
            kind: 'single',
            title,
            text: title,
            options: ['A', 'B'],
            solution: ['0'],
            points: 2,
          },
    );
    // The exam's own questions keep their places at the front. As shares is seventh among the
    // added ones, it is question 12 when five come before it.
    const questions = [...test.questions, ...more];
    tests.add(refId, { ...test, questions });
    const attempt = tests.participation(refId, people.named('azeidler')).attempts.at(-1);
    // Every question without an entry in mistakes is answered with its own solution. A record that
    // is passed in replaces the default one as a whole, so naming only 70213 leaves 70907 answered
    // correctly.
    for (const { id, solution } of questions) attempt?.answers.set(id, mistakes[id] ?? solution);
    await exams['exams-passed']?.(running);
    await main(running)
      .getByRole('button', { name: /^(Antworten ansehen|View answers)/ })
      .waitFor();
  };

/** Opens the review at the question with this place. */
const question =
  (position: number, mistakes?: Readonly<Record<string, Answer>>): GoTo =>
  async (running) => {
    await passed(mistakes)(running);
    // The colon ends the number: without it, position 1 would also match question 12.
    await main(running)
      .getByRole('button', { name: new RegExp(`^(Frage|Question) ${position}:`) })
      .click();
    await main(running).locator('h3').first().waitFor();
    // Waits until no busy element is left, and passes at once if there is none. Busy buttons don't
    // count.
    await main(running).locator('[aria-busy="true"]:not(button)').first().waitFor({ state: 'detached' });
  };

export const places: Places = {
  'review-summary': async (running) => {
    await passed()(running);
    await main(running)
      .getByRole('button', { name: /^(Antworten ansehen|View answers)/ })
      .scrollIntoViewIfNeeded();
  },
  'review-single': question(1),
  'review-multiple': question(12),
  'review-picture': question(2),
  'review-beside': async (running) => {
    const { exams: tests } = running.servers.world;
    const refId = refIdOfPassed(running);
    const beside = { picture: 'netz.png', text: 'Der Plan zeigt das Netz der Filiale.' };
    const [first, ...others] = tests.test(refId).questions;
    // This must come before question(1), because passed copies the questions as they are at that
    // moment.
    if (first) tests.add(refId, { ...tests.test(refId), questions: [{ ...first, beside }, ...others] });
    await question(1)(running);
    await main(running).locator('img').first().waitFor();
  },
  'review-matching': question(3, { '70213': ['2', '1', '0'] }),
  'review-ordering': question(4),
  'review-cloze': question(5, { '70215': ['10.20.30.1', '', '224'] }),
  'review-mistakes': async (running) => {
    await passed()(running);
    await main(running)
      .getByRole('button', { name: /^(Fehler ansehen|View mistakes)/ })
      .click();
    await main(running).locator('h3').first().waitFor();
  },
  'review-no-mistakes': async (running) => {
    // An empty record is not undefined, so the default mistakes don't apply and all answers are
    // right.
    await question(1, {})(running);
    await main(running).getByRole('radio').nth(1).check({ force: true });
  },
  'review-failed': async (running) => {
    // The fault is set before anything is opened, so the request for the solution cannot slip
    // through first.
    running.servers.faults.status('cmd=outCorrectSolution', 503);
    await passed()(running);
    await main(running)
      .getByRole('button', { name: /^(Frage|Question) 3:/ })
      .click();
    await main(running).locator('.state-message').waitFor();
  },
  'review-loading': async (running) => {
    const held = running.servers.faults.hold('cmd=outCorrectSolution');
    await passed()(running);
    await main(running)
      .getByRole('button', { name: /^(Frage|Question) 3:/ })
      .click();
    // Ends as soon as the request has reached the server, while it is still unanswered. Going
    // through question would wait for the busy marks to vanish.
    await held.arrived;
  },
};
