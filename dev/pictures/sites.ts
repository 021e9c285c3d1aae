/*
 * Shows web sites inside the app, signed in, failed, offline or under a dialog. A site has a
 * window of its own, found by its host, so a picture of the app's page would lack it; withSite and
 * layOver therefore photograph the site and append the result to the element reserved for it. The
 * wrappers learning and outlook open the area first and then run the step they were given. Sign-in
 * comes after the area is opened and before anything that needs the site's content.
 */
import type { Page } from 'playwright';
import { windowAt, type RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/** The page of a site, on whichever of its hosts it is. */
const sitePage = (running: RunningApp, host: string) => windowAt(running.app, `https://${host}/`);

/** Signs in to a site that asks for the ZUZ account itself. */
export async function signInToSite(
  running: RunningApp,
  site: 'simpleclub' | 'outlook',
  login = 'azeidler',
): Promise<Page> {
  const page = await sitePage(running, `login.${site}.test`);
  await page.getByLabel('Konto').fill(login);
  await page.getByLabel('Passwort').fill(running.servers.world.people.named(login).password ?? '');
  await page.getByRole('button', { name: 'Anmelden' }).click();
  // The sign-in counts as done only when the site shows this element, so callers can go straight
  // on.
  await page.locator('#person').waitFor();
  return page;
}

/** A picture of the window has only its own page: what lies over it is put there as a picture. */
async function withSite({ app, page }: RunningApp, host: string): Promise<void> {
  const site = await windowAt(app, `https://${host}/`);
  await site.locator('h1').first().waitFor();
  await layOver(page, site);
}

async function layOver(page: Page, site: Page): Promise<void> {
  const stage = page.locator('.view:not([hidden]) [data-site]');
  await stage.waitFor();
  const box = await stage.boundingBox();
  // The site is given the size of its place, so that the picture fits without scaling. The
  // viewport takes whole pixels, so a width of 812.4 becomes 812. Without a box the site keeps the
  // size it has.
  if (box) await site.setViewportSize({ width: Math.round(box.width), height: Math.round(box.height) });
  const shot = (await site.screenshot()).toString('base64');
  await stage.evaluate(async (element, source) => {
    const picture = new Image();
    picture.src = source;
    // Decoding is awaited before the picture is added, otherwise the place could still be blank
    // when this returns.
    await picture.decode();
    element.append(picture);
  }, `data:image/png;base64,${shot}`);
}

/** simpleclub's library, and then something more. */
const learning =
  (more: GoTo): GoTo =>
  async (running) => {
    await chooseArea(running, 'learn');
    await signInToSite(running, 'simpleclub');
    await more(running);
  };

/** The dialog with the learning plans of the class. */
const classPlans: GoTo = async ({ page }) => {
  await page.getByRole('button', { name: /^(Kursmodule hinzufügen|Add course modules)$/ }).click();
  // Either a checkbox or a message ends the wait, so this serves the failed case as well as the
  // filled list.
  await page.getByRole('dialog').locator('input[type="checkbox"], .state-message').first().waitFor();
};

const outlook =
  (more: GoTo): GoTo =>
  async (running) => {
    await chooseArea(running, 'mail');
    await running.page.getByRole('tab', { name: 'Outlook' }).click();
    await more(running);
  };

export const places: Places = {
  learn: learning((running) => withSite(running, 'simpleclub.test')),
  'learn-dialog': learning(async ({ page }) => {
    await page.locator('.account-entry').click();
    // Nothing here calls layOver, so this waits for a picture that the app itself puts in the
    // site's place while the dialog is open.
    await page.locator('[data-site] > img').waitFor();
  }),
  'learn-start': learning(async ({ page }) => {
    await page.getByRole('button', { name: /^(simpleclub beenden|End simpleclub)$/ }).click();
    await page.getByRole('button', { name: /^(simpleclub öffnen|Open simpleclub)$/ }).waitFor();
  }),
  'class-plans': learning(async (running) => {
    await classPlans(running);
    await running.page.getByRole('dialog').getByRole('checkbox').first().check();
    // The tick is set before the search narrows the list, so it belongs to the first plan of the
    // full list.
    await running.page.getByRole('searchbox').fill('netz');
  }),
  'class-plans-failed': learning(async (running) => {
    // Set after the sign-in but before the dialog is opened, so that it meets the request for the
    // plans.
    running.servers.faults.status('plan-links', 503);
    await classPlans(running);
  }),
  'class-plans-veil': learning(async (running) => {
    const { app, page, servers } = running;
    // The behaviour has to be in place before the plans are submitted below. Without plan links
    // the loop does nothing.
    for (const { id } of servers.world.content.planLinks?.plans ?? [])
      servers.world.learningPlans.behaviour.set(id, { restless: true });
    await classPlans(running);
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: /^(Alle auswählen|Select all)$/ }).click();
    await dialog.locator('footer .btn-primary').click();
    await page.getByText(/^(Kursmodul|Course module) 1 /).waitFor();
    // Calls layOver directly, because withSite would look for the site's start page and not for
    // the page of a plan.
    await layOver(page, await windowAt(app, 'https://simpleclub.test/learn/plan/'));
  }),
  'learn-failed': async (running) => {
    running.servers.faults.add('simpleclub.test', { kind: 'break-off' }, 20);
    await chooseArea(running, 'learn');
    await running.page.locator('.state-message').waitFor();
  },
  lernzeitkonto: async (running) => {
    await chooseArea(running, 'lernzeitkonto');
    await withSite(running, 'lernzeitkonto.test');
  },
  techchat: async (running) => {
    await chooseArea(running, 'techchat');
    await withSite(running, 'techchat.test');
  },
  outlook: outlook(async (running) => {
    await signInToSite(running, 'outlook');
    await withSite(running, 'outlook.test');
  }),
  'outlook-sign-in': outlook((running) => withSite(running, 'login.outlook.test')),
  'outlook-offline': outlook(async (running) => {
    // The area and its tab are opened while still online; only then is the connection cut.
    await running.page.context().setOffline(true);
    await running.page
      .getByText(/^(Du bist offline|You are offline)/)
      .first()
      .waitFor();
  }),
};
