/*
 * Brings the running app to the states of the Berichtsheft that are to be pictured. Most places go
 * through week, which itself goes through list, and then work on the page as a person would.
 * Others first change the world of the local servers or add a fault. The order matters throughout:
 * what the app should meet must be in place before the step that asks the servers for it.
 */
import { giveCoursePlan } from '../coursePlan';
import { untilTrue, type RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/**
 * Other views can be in the page while hidden, so the search is narrowed to the one that shows.
 */
const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');
const button = (running: RunningApp, name: string | RegExp) => main(running).getByRole('button', { name });

/** The list with all of its weeks. */
const list: GoTo = async (running) => {
  // The plan comes first, so that the area is opened with it in place.
  await giveCoursePlan(running);
  await chooseArea(running, 'berichtsheft');
  await main(running).locator('button.row').first().waitFor();
};

/** The week that was begun: some days are written, the others not yet. */
const week: GoTo = async (running) => {
  // Only a class that is known is offered proposals.
  await untilTrue(running.page, async () => {
    // An answer that is not ok counts as not yet, and the wait goes on.
    const snapshots = await window.api.getSnapshots();
    return snapshots.ok && snapshots.data.learningAudience !== 'unknown';
  });
  await list(running);
  await main(running)
    .locator('button.row', { hasText: /In Bearbeitung|In progress/ })
    .click();
  // The area for filling in shows a spinner at first; anything else in it means that the proposals
  // have been dealt with.
  await main(running).locator('.report-fill > :not(.spinner)').first().waitFor();
};

/**
 * Counts from 0 over the buttons of the picker, so 4 is the fifth button.
 */
const chooseDay = (running: RunningApp, at: number) =>
  main(running).locator('.report-day-picker > button').nth(at).click();
/**
 * Counts from 0 through the inputs of all labelled sections in the scrolling area, not within one
 * section.
 */
const line = (running: RunningApp, at: number) =>
  main(running).locator('[data-scrolls-area] section[aria-labelledby] input').nth(at);

const hours = (running: RunningApp) => main(running).locator('section input[inputmode="decimal"]');

/**
 * Submitting takes two steps: the button opens a dialog, and its primary button confirms. Returns
 * right after that click, so callers wait for the outcome themselves.
 */
const submit = async (running: RunningApp) => {
  await button(running, /^(Einreichen|Submit)$/).click();
  await running.page.getByRole('dialog').locator('footer .btn-primary').click();
};

export const places: Places = {
  'berichtsheft-list': list,
  'berichtsheft-week': async (running) => {
    await week(running);
    await chooseDay(running, 4);
    await line(running, 3).fill('Arbeitsblatt 3 in der Gruppe verglichen, Fehler bei der Broadcast-Adresse behoben');
  },
  'berichtsheft-all-days': async (running) => {
    await week(running);
    await chooseDay(running, 7);
  },
  'berichtsheft-no-proposals': async (running) => {
    // Must happen before the week is opened, since that is when the proposals are awaited.
    running.servers.world.content.reportLines = undefined;
    await week(running);
  },
  'berichtsheft-filled': async (running) => {
    await week(running);
    await chooseDay(running, 7);
    await main(running).locator('.report-fill button').first().click();
    await main(running).locator('.report-fill ul').waitFor();
  },
  'berichtsheft-hours-missing': async (running) => {
    await week(running);
    await chooseDay(running, 3);
    await line(running, 1).fill('Berufsschule');
  },
  'berichtsheft-general': async (running) => {
    await week(running);
    await main(running).locator('textarea').scrollIntoViewIfNeeded();
  },
  'berichtsheft-save-failed': async (running) => {
    await week(running);
    await chooseDay(running, 3);
    await line(running, 1).fill('Berufsschule');
    // The refusal is set after the typing and right before the save that is to meet it.
    running.servers.world.reports.refusal = 'Bitte geben Sie für jeden Tag die Stunden an.';
    await running.page.keyboard.press('Control+s');
    await running.page.locator('.toast[data-tone="error"]').waitFor();
  },
  'berichtsheft-submit': async (running) => {
    await week(running);
    await chooseDay(running, 3);
    await line(running, 1).fill('Berufsschule');
    await button(running, /^(Einreichen|Submit)$/).click();
    await running.page.getByRole('dialog').waitFor();
  },
  'berichtsheft-unconfirmed': async (running) => {
    await week(running);
    await chooseDay(running, 3);
    await line(running, 1).fill('Berufsschule');
    // The hours and the 0 for what is left are entered first, so that the submission is not held
    // up by missing hours.
    await hours(running).fill('10');
    await button(running, /^(0 eintragen|Enter 0)$/).click();
    // From here on the server no longer shows submissions, so the app sends the week but finds no
    // confirmation of it.
    running.servers.world.reports.showsSubmissions = false;
    await submit(running);
    await main(running).locator('.action-bar section').waitFor();
  },
  'berichtsheft-changed-elsewhere': async (running) => {
    await week(running);
    await chooseDay(running, 3);
    const { people, reports } = running.servers.world;
    const open = reports.of(people.named('azeidler')).find(({ state }) => state === 'in-progress');
    // Changes the report behind the app's back, after it has read the week. On the first and third
    // day the third line is replaced; a missing day is passed over.
    for (const at of [0, 2]) open?.days[at]?.lines.splice(2, 1, 'Am Handy nachgetragen');
    Object.assign(open ?? {}, { remarks: 'Am Donnerstag beim Arzt' });
    await submit(running);
    await running.page.locator('.toast[data-tone="info"]').waitFor();
  },
  'berichtsheft-failed': async (running) => {
    // Set before the area is opened, so that already the first reading fails.
    running.servers.faults.status('reportsstudent', 503, 9);
    await chooseArea(running, 'berichtsheft');
    await main(running).locator('.state-message').waitFor();
  },
};
