/*
 * Opens a course group and shows its virtual classrooms, either at rest or while one is being
 * started.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { Places } from './places';

const group = async (running: RunningApp) => {
  await chooseArea(running, 'courses');
  await running.page
    .locator('.view:not([hidden]) main')
    .getByRole('option', { name: /^FISI 25-A/ })
    .first()
    .click();
  await running.page
    .getByRole('button', { name: /Unterrichtsgebäude|classroom/i })
    .first()
    .waitFor();
};

export const places: Places = {
  'learnspace-buildings': group,
  'learnspace-starting': async (running) => {
    await group(running);
    // Must be set before the click, so that the request meets it. It is not released here, which
    // keeps the app in the starting state.
    running.servers.faults.hold('calldirectlink');
    await running.page
      .getByRole('button', { name: /Unterrichtsgebäude|classroom/i })
      .first()
      .click();
    await running.page.getByRole('button', { name: /^(Ausblenden|Hide)$/ }).waitFor();
  },
};
