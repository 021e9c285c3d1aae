/*
 * Brings the running app to the states of the courses that are to be pictured. The function open
 * walks from the course down through names, and chosen adds a further step to a file selected
 * there. The places for trouble first let the list of the course appear, then change the servers,
 * and then choose a folder, so that the trouble meets the folder and not the course.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const course = 'Netzwerke planen und einrichten';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');

/** Opens the course, then the things in it by their names. */
const open =
  (...names: readonly string[]): GoTo =>
  async (running) => {
    await chooseArea(running, 'courses');
    // In sequence, since a name can be chosen only after the one before it has opened. open()
    // without names stops in the course itself.
    for (const name of [course, ...names]) await choose(running, name);
  };

const choose = (running: RunningApp, name: string): Promise<void> =>
  main(running).getByRole('option', { name }).first().click();

/** The words of a place where there is no list. */
const told = (running: RunningApp): Promise<void> => main(running).locator('.state-message').waitFor();

/** The course with a chosen file, and then something more. */
const chosen =
  (more: GoTo = () => Promise.resolve()): GoTo =>
  async (running) => {
    await open('Subnetze berechnen')(running);
    await more(running);
  };

/**
 * Expects a single button of that name in the whole page; Playwright throws when more match.
 */
const press =
  (name: RegExp): GoTo =>
  ({ page }) =>
    page.getByRole('button', { name }).click();

export const places: Places = {
  'courses-list': chosen(),
  'courses-tiles': chosen(press(/^(Raster|Grid)$/)),
  'courses-tree': chosen(press(/^(Ordnerbaum einblenden|Show the folder tree)$/)),
  'courses-search': chosen((running) => main(running).getByRole('searchbox').fill('netz')),
  'courses-nothing-found': chosen((running) => main(running).getByRole('searchbox').fill('Funk')),
  'courses-empty': async (running) => {
    await open('Verkabelung')(running);
    await told(running);
  },
  'courses-forbidden': async (running) => {
    await open()(running);
    // The entry must be there before the lock is set, so that it is the choice that fails.
    await main(running).getByRole('option', { name: 'Laborübungen' }).waitFor();
    running.servers.world.repository.titled('Laborübungen').locked = true;
    await choose(running, 'Laborübungen');
    await told(running);
  },
  'courses-expired': async (running) => {
    await open()(running);
    await main(running).getByRole('option', { name: 'Laborübungen' }).waitFor();
    running.servers.world.signIns.endAll();
    await choose(running, 'Laborübungen');
    await told(running);
  },
  'courses-loading': async (running) => {
    await open()(running);
    await main(running).getByRole('option', { name: 'Laborübungen' }).waitFor();
    // Held after the list has loaded. The place ends once the request has arrived and does not let
    // it go, so the folder stays loading.
    const held = running.servers.faults.hold('cmd=view');
    await choose(running, 'Laborübungen');
    await held.arrived;
  },
};
