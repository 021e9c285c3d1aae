/*
 * Walks through the setup dialog from signing in to its last page and gives a name to the points
 * where a picture can be taken. The steps form a chain: toReview runs toSelection, which runs
 * toCourse, which runs toWelcome, so a place replays its whole path and shares no state with
 * another. Buttons and choices are found by their label, German or English. A step closes by
 * waiting for something on the page it has reached, or by checking the choice that the next press
 * depends on.
 */
import type { Locator } from 'playwright';
import { chooseFile } from '../coursePlan';
import { tablePdf } from '../files/tablePdf';
import { signIn, type RunningApp } from '../runningApp';
import type { GoTo, Places } from './places';

/**
 * Locators are resolved anew whenever they are used, so this follows the dialog while its content
 * changes. The attribute leaves out dialogs that are in the page but closed.
 */
const dialog = ({ page }: RunningApp): Locator => page.locator('dialog[open]');
const press = (running: RunningApp, name: RegExp): Promise<void> =>
  dialog(running).getByRole('button', { name }).click();

/**
 * Anchored at both ends, so a button whose label merely begins with the same word does not match
 * too. Two matches would make the click fail.
 */
const next = /^(Weiter|Next)$/;
const local = /^(Eigene PDF importieren|Import a local PDF)$/;

/** Each step begins where the one before it ends. */
const toWelcome: GoTo = async (running) => {
  await signIn(running, 'azeidler', { greeted: true });
  await dialog(running).getByRole('heading', { level: 2 }).waitFor();
};
const toCourse: GoTo = async (running) => {
  await toWelcome(running);
  await press(running, /^(Einrichtung starten|Start setup)$/);
  await dialog(running)
    .getByRole('radio', { name: /^FISI 25-A/ })
    .check();
};
const toSelection: GoTo = async (running) => {
  await toCourse(running);
  await press(running, next);
  await dialog(running)
    .getByRole('radio', { name: /^Kursablaufplan/ })
    .check();
};
const toReview: GoTo = async (running) => {
  await toSelection(running);
  await press(running, /^(Auswahl prüfen|Review selection)$/);
  // The table is the sign that the plan has been read. With first() the wait also works when the
  // dialog has several tables, where a plain locator would be refused as ambiguous.
  await dialog(running).getByRole('table').first().waitFor();
};

/** A plan in which one date is wrong, for whoever looks at how warnings are shown. */
export const doubtfulPlan = (): Uint8Array =>
  tablePdf({
    above: ['Kursablaufplan', 'Fachinformatik Systemintegration 25-A', 'Stand: 15.12.2025'],
    widths: [60, 60, 45, 230, 35, 80],
    header: ['Von', 'Bis', 'Kürzel', 'Titel', 'Tage', 'Modul-\nprüfung'],
    rows: [
      ['12.01.2026', '30.01.2026', 'BS1', 'Betriebssysteme', '15', '30.01.2026'],
      ['02.02.2026', '20.02.2026', 'ITS1', 'Grundlagen der IT-Sicherheit', '15', '20.02.2026'],
      ['23.02.2026', '13.03.2026', 'NET2', 'Netzwerke planen und einrichten', '15', '31.03.2026'],
      ['16.03.2026', '27.03.2026', 'DB1', 'Datenbanken entwerfen', '10', '27.03.2026'],
      ['30.03.2026', '10.04.2026', 'ORG1', 'Arbeitsplätze ausstatten', '8', '--'],
    ],
    borders: 'bars',
    shadedHeader: true,
    repeatHeader: true,
  });

/**
 * Needs the selection page, where the button for a local PDF is. The date that stands out is in
 * row NET2: the course ends on 13.03.2026, but its exam is on 31.03.2026, after DB1 is over on
 * 27.03.2026.
 */
const readDoubtful: GoTo = async (running) => {
  await chooseFile(running, 'Kursablaufplan_FISI_25-A.pdf', doubtfulPlan());
  await press(running, local);
  await dialog(running).getByRole('table').first().waitFor();
};
const toWarnings: GoTo = async (running) => {
  await toSelection(running);
  await readDoubtful(running);
};
const toConnections: GoTo = async (running) => {
  await toReview(running);
  await press(running, /^(Kursplan übernehmen|Use course schedule)$/);
  await dialog(running).getByText('Outlook Web').waitFor();
};
const toPreferences: GoTo = async (running) => {
  await toConnections(running);
  await press(running, next);
  await dialog(running).getByRole('textbox').first().waitFor();
};

/**
 * Accepts the first plan before going back, so that one is already in use when the second is read.
 * The first press returns from the connections to the review, the second from there to the
 * selection, where readDoubtful can begin.
 */
const toComparison: GoTo = async (running) => {
  await toConnections(running);
  await press(running, /^(Zurück|Back)$/);
  await press(running, /^(Zurück zur Auswahl|Back to selection)$/);
  await readDoubtful(running);
};

/** The same in the largest letters. */
const large =
  (goTo: GoTo): GoTo =>
  async (running) => {
    // The size is stored before the reload because storage outlives it, while the progress of a
    // dialog would not. That is why goTo, which also signs in, comes last.
    await running.page.evaluate(() => localStorage.setItem('tovilo.fontSize', 'large'));
    await running.page.reload();
    await goTo(running);
  };

export const beforeSignIn: Places = {
  'setup-welcome': toWelcome,
  'setup-course': toCourse,
  'setup-selection': toSelection,
  'setup-nothing-found': async (running) => {
    // Branches off after toCourse, which leaves FISI 25-A checked. Another choice has to be made
    // before going on, or the path would lead to the selection.
    await toCourse(running);
    await dialog(running)
      .getByRole('radio', { name: /^Betriebssysteme/ })
      .check();
    await press(running, next);
    await dialog(running)
      .getByRole('paragraph')
      .filter({ hasText: /noch keinen möglichen Plan|not found a possible schedule/ })
      .waitFor();
  },
  'setup-review': toReview,
  'setup-review-original': async (running) => {
    await toReview(running);
    await press(running, /^(Original-PDF ansehen|View original PDF)$/);
    await dialog(running).locator('canvas').first().waitFor();
  },
  'setup-review-warnings': toWarnings,
  'setup-review-existing': toComparison,
  'setup-review-compared': async (running) => {
    await toComparison(running);
    // evaluate works on exactly one element, so the dialog may hold only one details element here.
    await dialog(running)
      .locator('details')
      .evaluate((details) => details.scrollIntoView());
  },
  'setup-large-warnings': large(toWarnings),
  'setup-connections': toConnections,
  'setup-large-connections': large(toConnections),
  'setup-preferences': toPreferences,
  'setup-done': async (running) => {
    await toPreferences(running);
    await press(running, /^(Einrichtung abschließen|Finish setup)$/);
    await dialog(running)
      .getByRole('button', { name: /^(Zu Tovilo|Go to Tovilo)$/ })
      .waitFor();
  },
  'setup-offer': async (running) => {
    await toConnections(running);
    await dialog(running)
      .getByRole('button', { name: /^(Dienst öffnen|Open service)/ })
      .first()
      .click();
    // Searched in the whole page and not through dialog(), so it is found without an open dialog.
    await running.page.getByRole('button', { name: /^(Einrichtung fortsetzen|Resume setup)$/ }).waitFor();
  },
};
