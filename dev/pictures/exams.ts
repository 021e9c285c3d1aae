/*
 * Brings the running app to the states of the exams that are to be pictured. The places with
 * everything read go through list, and results builds on it. The others act on the local servers
 * before they open the area, because the app starts to look for exams as soon as it opens.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');

const folder = ({ servers }: RunningApp) => servers.world.repository.titled('Prüfungen FISI 25-A');

/** The exams, all of them read. */
const list: GoTo = async (running) => {
  await chooseArea(running, 'exams');
  // The tabs come first: with no progress bar in the page yet, the wait for its absence below
  // would end at once.
  await main(running).getByRole('tablist').waitFor();
  await main(running).getByRole('progressbar').waitFor({ state: 'detached' });
};

const results: GoTo = async (running) => {
  await list(running);
  // Tabs count from 0, so this is the second one.
  await main(running).getByRole('tab').nth(1).click();
};

export const places: Places = {
  'exams-upcoming': list,
  'exams-results': results,
  'exams-passed': async (running) => {
    await results(running);
    await main(running).getByRole('button', { name: 'Netzwerke und Dienste' }).first().click();
  },
  'exams-open': async (running) => {
    await list(running);
    await main(running).getByRole('article').first().getByRole('button', { name: 'Details' }).click();
  },
  'exams-searching': async (running) => {
    // Holding the folder itself keeps the app at the search, before it knows of any exam.
    const held = running.servers.faults.hold(`ref_id=${folder(running).refId}`);
    await chooseArea(running, 'exams');
    await held.arrived;
  },
  'exams-reading': async (running) => {
    const { faults, world } = running.servers;
    // Holds one exam inside the folder and not the folder, so the others can be read. The article
    // awaited at the end shows that some are there while this one is still missing.
    const last = world.repository.inside(folder(running).refId).find(({ title }) => title.includes('LF10'));
    const held = faults.hold(`ref_id=${last?.refId ?? ''}`);
    await chooseArea(running, 'exams');
    await held.arrived;
    await main(running).getByRole('article').first().waitFor();
  },
  'exams-nothing-found': async (running) => {
    const { repository } = running.servers.world;
    // Both have to go, as an exam left in either place could still be found.
    for (const { refId } of [folder(running), repository.titled('Modulprüfung Betriebssysteme')])
      repository.remove(refId);
    await chooseArea(running, 'exams');
    await main(running).locator('.state-message').waitFor();
  },
  'exams-failed': async (running) => {
    // The folder fails from the first request on, so the area ends in a message and not in a list.
    running.servers.faults.status(`ref_id=${folder(running).refId}`, 503, 9);
    await chooseArea(running, 'exams');
    await main(running).locator('.state-message').waitFor();
  },
};
