/*
 * Puts a finished exam into the simulated world and practises it, from the offer on its card to
 * the review of the answers. The steps run in a chain, card, ask, setup, run, results and review,
 * and each repeats the ones before it. Settings given to a later step are handed down to card,
 * which creates the exam with them. The questions are addressed by their position and by ids made
 * from it, so their order matters to the steps and places below.
 */
import type { RunningApp } from '../runningApp';
import type { Question, TestSettings } from '../servers/life/exams';
import { addFinishedExam } from '../servers/life/finishedExam';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');
const press = (running: RunningApp, name: RegExp) => main(running).getByRole('button', { name }).first().click();
const answer = (running: RunningApp, name: RegExp) =>
  running.page.locator('dialog[open]').getByRole('button', { name }).click();

/**
 * The first option is the right one, since the solution holds its index. The id is only filled in
 * once the list is complete.
 */
const single = (title: string, text: string, ...options: readonly string[]): Question => ({
  id: '',
  kind: 'single',
  title,
  text,
  options,
  solution: ['0'],
  points: 2,
});

/**
 * Twelve questions, whose places are relied on below: the second is the matching one, the fourth
 * has several right answers. In a matching, the solution names a term for each definition: '3' for
 * Windows is NTFS, '2' for Linux is ext4, '0' for macOS is APFS. With several right answers it has
 * one entry per option, '1' for those that are right.
 */
const asked: readonly Question[] = [
  single(
    'Aufgaben eines Betriebssystems',
    'Was gehört zu den Aufgaben eines Betriebssystems?',
    'Speicher verwalten',
    'Rechnungen schreiben',
    'Texte übersetzen',
  ),
  {
    id: '',
    kind: 'matching',
    title: 'Dateisysteme',
    text: 'Welches Dateisystem gehört zu welchem Betriebssystem?',
    definitions: ['Windows', 'Linux', 'macOS', 'Ein Speicherstift, den alle drei lesen und beschreiben sollen'],
    terms: ['APFS', 'exFAT, das auch auf Speicherkarten für Kameras üblich ist und keine Rechte kennt', 'ext4', 'NTFS'],
    solution: ['3', '2', '0', '1'],
    points: 4,
  },
  single(
    'Rechte unter Linux setzen',
    'Die Datei bericht.txt soll die Besitzerin lesen und schreiben, die Gruppe nur lesen und sonst niemand öffnen können. Welcher Befehl setzt genau diese Rechte?',
    'chmod 640 bericht.txt',
    'chmod 644 bericht.txt',
    'chmod 460 bericht.txt',
    'chmod 604 bericht.txt',
  ),
  {
    id: '',
    kind: 'multiple',
    title: 'NTFS-Berechtigungen und Freigaben',
    text: 'Ein Ordner ist im Netz freigegeben und hat zusätzlich NTFS-Berechtigungen. Welche Aussagen treffen zu?',
    options: [
      'Für Zugriffe über das Netz gilt die strengere der beiden Berechtigungen.',
      'Freigabeberechtigungen gelten auch für Personen, die lokal am Server angemeldet sind.',
      'NTFS-Berechtigungen lassen sich für einzelne Dateien setzen.',
      'Freigaben gibt es nur auf Laufwerken mit FAT32.',
    ],
    solution: ['1', '', '1', ''],
    points: 2,
  },
  ...[
    'Prozess und Thread',
    'Bootvorgang mit UEFI',
    'Benutzerkonten und Gruppen',
    'Dienste verwalten',
    'Paketverwaltung',
    'Virtueller Speicher',
    'Partitionen und Laufwerke',
    'Aufgabenplanung',
  ].map((title) => single(title, `Was trifft zu auf: ${title}?`, 'Diese Aussage', 'Eine andere Aussage')),
];
/**
 * The id follows from the position: the first question gets 81001, the third 81003, the twelfth
 * 81012. Mistakes and held requests name questions by these ids, so a question inserted further up
 * shifts them.
 */
const questions = asked.map((question, at) => ({ ...question, id: String(81_001 + at) }));
const cloze: Question = {
  id: '81020',
  kind: 'cloze',
  title: 'Befehle',
  text: '',
  cloze: 'Mit {} wechselt man den Ordner.',
  solution: ['cd'],
  points: 1,
};
/** Questions of which some cannot be practised. */
const mixed = [
  ...questions,
  cloze,
  { ...cloze, id: '81021' },
  { ...questions[0], id: '81022', answerHidden: true } as Question,
];

/**
 * The exam is found again by "Betriebssysteme", which therefore has to stay part of the title.
 */
const title = 'FISI25A_LF07 - Prüfung am 14.11.2026 - Betriebssysteme';

/** Opens the exam's details, where it is practised from. */
const card =
  (settings: Partial<TestSettings> = {}): GoTo =>
  async (running) => {
    // The settings come last and can replace the questions or mistakes given here. By default the
    // third question was answered with its second option, which is wrong.
    addFinishedExam(running.servers.world, {
      title,
      questions,
      mistakes: { '81003': ['1'], '81008': undefined },
      ...settings,
    });
    await chooseArea(running, 'exams');
    await main(running).getByRole('tablist').waitFor();
    await main(running).getByRole('progressbar').waitFor({ state: 'detached' });
    await main(running).getByRole('tab').nth(1).click();
    await main(running).getByRole('button', { name: 'Betriebssysteme' }).first().click();
    // The card shows either the offer to practise or the message that no solutions are supported.
    // Waiting for whichever comes lets this step serve both an exam that can be practised and one
    // that cannot.
    const offered = main(running).getByRole('button', { name: /^(Als Übung|Repeat as)/ });
    await offered.or(main(running).getByText(/(noch keine unterstützten|No supported solutions)/)).waitFor();
    await offered
      .or(main(running).getByText(/(noch keine unterstützten|No supported solutions)/))
      .scrollIntoViewIfNeeded();
  };

const ask =
  (settings?: Partial<TestSettings>): GoTo =>
  async (running) => {
    await card(settings)(running);
    await press(running, /^(Als Übung|Repeat as)/);
    await running.page.locator('dialog[open] footer').waitFor();
  };

const setup =
  (settings?: Partial<TestSettings>): GoTo =>
  async (running) => {
    await ask(settings)(running);
    await answer(running, /^(Fragen laden|Load questions)/);
    await main(running)
      .getByRole('heading', { name: /^(Übung einrichten|Set up)/ })
      .waitFor();
  };

/**
 * The time is chosen on the setup page, so it has to happen before the practice starts. The
 * position counts from one.
 */
const run =
  (position = 1, settings?: Partial<TestSettings>, isTimed = false): GoTo =>
  async (running) => {
    await setup(settings)(running);
    if (isTimed)
      await main(running)
        .getByRole('radio', { name: /^(Originales|Original time)/ })
        .check();
    await press(running, /^(Übung starten|Start practice)/);
    await open(running, position);
  };

/** Goes to the question at this place, step by step as a narrow window has it. */
async function open(running: RunningApp, position: number): Promise<void> {
  // The space after the 1 keeps questions 10 to 12 from matching. Both a new practice and a review
  // must begin at the first question, because the presses below are counted from there: position 4
  // takes three of them.
  await main(running)
    .locator('h2', { hasText: /^(Übungsfrage|Practice question) 1 / })
    .waitFor({ state: 'attached' });
  for (let at = 1; at < position; at++) await press(running, /^(Weiter|Next)$/);
}

/**
 * Counts from 0 and takes radio buttons and checkboxes alike, so callers need not know the kind of
 * question.
 */
const pick = (running: RunningApp, at: number) =>
  main(running).locator('input:is([type="radio"], [type="checkbox"])').nth(at).check();

async function match(running: RunningApp, source: number, target: string): Promise<void> {
  await main(running).getByRole('combobox').nth(source).click();
  // The options are looked up in the whole page, not within main. A part of the name is enough, so
  // 'exFAT' finds the long term that begins with it.
  await running.page.getByRole('option', { name: target }).click();
}

/** Answers all but the eighth question, with mistakes where they are wanted. */
const results =
  (mistakes: boolean): GoTo =>
  async (running) => {
    // Without mistakes, the practice consists of the third question alone, which is then answered
    // correctly and makes the result perfect.
    await run(1, mistakes ? undefined : { questions: questions.slice(2, 3) })(running);
    const count = mistakes ? questions.length : 1;
    for (let at = 1; at <= count; at++) {
      if (mistakes && at === 2) {
        // The index from entries is the definition. NTFS and ext4 are right for the first two,
        // exFAT is wrong for macOS, and the fourth definition stays open.
        for (const [source, target] of ['NTFS', 'ext4', 'exFAT'].entries()) await match(running, source, target);
      } else if (mistakes && at === 4) {
        // Of the right options, the first and the third, only the first is chosen, together with
        // the second, which is wrong.
        await pick(running, 0);
        await pick(running, 1);
      } else if (!mistakes || at !== 8) await pick(running, mistakes && (at === 3 || at === 11) ? 1 : 0);
      // The last question is not followed by another, so the practice is ended from there.
      if (at < count) await press(running, /^(Weiter|Next)$/);
    }
    await press(running, /^(Übung beenden|End practice)/);
    await answer(running, /^(Übung auswerten|Score practice)/);
    await main(running)
      .getByRole('heading', { name: /^(Übung ausgewertet|Practice scored)/ })
      .waitFor();
  };

/**
 * Works on the run with mistakes, so the review has right, wrong and missing answers to show.
 */
const review =
  (position: number): GoTo =>
  async (running) => {
    await results(true)(running);
    await press(running, /^(Antworten ansehen|View answers)/);
    await open(running, position);
  };

export const places: Places = {
  'practice-tab': async (running) => {
    await card()(running);
    // Goes back from the details to the list of exams, where the third tab can be chosen.
    await running.page.keyboard.press('Alt+ArrowLeft');
    await main(running).getByRole('tab').nth(2).click();
  },
  'practice-card': card(),
  'practice-card-loading': async (running) => {
    // Repeats the steps of card instead of calling it: card waits for the offer, which does not
    // come while this request is held. The hold has to be in place before the details are opened.
    running.servers.faults.hold('outUserPassDetails');
    addFinishedExam(running.servers.world, { title, questions });
    await chooseArea(running, 'exams');
    await main(running).getByRole('tablist').waitFor();
    await main(running).getByRole('progressbar').waitFor({ state: 'detached' });
    await main(running).getByRole('tab').nth(1).click();
    await main(running).getByRole('button', { name: 'Betriebssysteme' }).first().click();
    await main(running)
      .getByText(/^(Übung wird geladen|Loading the practice)/)
      .scrollIntoViewIfNeeded();
  },
  'practice-card-ready': async (running) => {
    // The questions are loaded on the way to the setup, so the card that is returned to belongs to
    // a practice that is ready.
    await setup()(running);
    await press(running, /^(Zurück zur Prüfung|Back to the exam)/);
    await main(running)
      .getByRole('button', { name: /^(Als Übung|Repeat as)/ })
      .scrollIntoViewIfNeeded();
  },
  'practice-card-none': card({ answers: 'none' }),
  'practice-prepare': ask(),
  'practice-preparing': async (running) => {
    await ask()(running);
    // Set between the dialog and the press that starts the loading. It stops at the sixth
    // question, whose id is 81001 + 5.
    const held = running.servers.faults.hold('evaluation=81006');
    await answer(running, /^(Fragen laden|Load questions)/);
    await held.arrived;
  },
  'practice-setup': setup({ questions: mixed }),
  'practice-single': async (running) => {
    await run(3)(running);
    await pick(running, 0);
  },
  'practice-multiple': async (running) => {
    await run(4)(running);
    await pick(running, 0);
    // Indexes 0 and 2 are the two right options.
    await pick(running, 2);
  },
  'practice-matching': async (running) => {
    await run(2)(running);
    await match(running, 0, 'NTFS');
    // Only the first and the last definition get a term, so the picture shows filled and open
    // fields together.
    await match(running, 3, 'exFAT');
  },
  'practice-little-time': run(1, { workingMinutes: 4 }, true),
  'practice-list': async (running) => {
    await run(3)(running);
    // Only a narrow window has it: --size 820x700
    const list = main(running).getByRole('button', { name: /^(Fragen|Questions) 3/ });
    // Answers at once, so a wide window, which has no such button, is left as it is.
    if (await list.isVisible()) await list.click();
  },
  'practice-finish': async (running) => {
    await run()(running);
    await pick(running, 0);
    await press(running, /^(Übung beenden|End practice)/);
    await running.page.locator('dialog[open] footer').waitFor();
  },
  'practice-leave': async (running) => {
    await run()(running);
    // An answer is given before leaving, so the practice is under way when the dialog asks.
    await pick(running, 0);
    await running.page.keyboard.press('Alt+ArrowLeft');
    await running.page.locator('dialog[open] footer').waitFor();
  },
  'practice-results': results(true),
  'practice-all-right': results(false),
  'practice-review-single': review(3),
  'practice-review-multiple': review(4),
  'practice-review-matching': review(2),
};
