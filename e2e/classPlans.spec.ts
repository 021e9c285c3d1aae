import type { Page } from '@playwright/test';
import { chooseArea } from '../dev/pictures/frame';
import { signInToSite } from '../dev/pictures/sites';
import { windowAt } from '../dev/runningApp';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
let page: Page;
test.beforeAll(async () => {
  running = await startApp();
  ({ page } = running);
  await signIn(running);
  await keepMessages(page);
  await chooseArea(running, 'learn');
});
test.afterAll(() => running.close());

const plans = () => running.servers.world.content.planLinks?.plans ?? [];
const idOf = (at: number): string => plans()[at]?.id ?? '';
const world = () => running.servers.world.learningPlans;
const button = (name: string | RegExp) => page.getByRole('button', { name });
const said = (text: string | RegExp) => expect(page.getByText(text).first()).toBeVisible();

/** Whether the veil lies over simpleclub. */
const isVeiled = () =>
  running.app.evaluate(({ BrowserWindow }) => {
    const views = (BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[];
    return views.some((view) => view.getVisible() && view.webContents.getURL().startsWith('data:'));
  });

async function choose(...numbers: readonly number[]): Promise<void> {
  await button('Kursmodule hinzufügen').click();
  const dialog = page.getByRole('dialog');
  for (const at of numbers) await dialog.getByRole('checkbox').nth(at).check();
  await dialog.getByRole('button', { name: /^Ausgewählte hinzufügen/ }).click();
}

/** A run that goes on until something ends it. */
async function begin(): Promise<void> {
  for (const { id } of plans()) world().behaviour.set(id, { restless: true, button: 'stays' });
  await choose(2, 3);
  await expect.poll(isVeiled).toBe(true);
}
const ended = async (): Promise<void> => {
  await expect.poll(isVeiled).toBe(false);
  world().behaviour.clear();
};

test('whoever is not signed in to simpleclub is told so, and has the plans once they are', async () => {
  const site = await windowAt(running.app, 'https://login.simpleclub.test/');
  await choose(0);
  await said('Melde dich zuerst bei simpleclub an');
  expect(await isVeiled()).toBe(false);
  await site.getByRole('link', { name: 'Bei simpleclub anmelden' }).click();
  await signInToSite(running, 'simpleclub');

  world().behaviour.set(idOf(0), { button: 'late', built: 'oldest' });
  world().behaviour.set(idOf(1), { built: 'older' });
  await choose(0, 1);
  await said(/^Kursmodul 1 von 2 · Netzwerke/);
  const veil = await windowAt(running.app, 'data:');
  await expect(veil.getByRole('status')).toContainText(/Bitte warten[^]*Kursmodul \d von 2/);
  await said('2 Kursmodule hinzugefügt');
  await expect(site.locator('#joined li')).toHaveCount(2);

  await choose(0);
  await said('Alle ausgewählten Kursmodule sind schon in deiner Bibliothek');
  expect([await isVeiled(), world().presses]).toEqual([false, [idOf(0), idOf(1)]]);
});

test('a plan that simpleclub refuses is not called added', async () => {
  world().behaviour.set(idOf(2), { button: 'refuses' });
  await choose(2);
  await said('Kein Kursmodul hinzugefügt');
  await said('1 noch offen');
  expect(await isVeiled()).toBe(false);
  world().behaviour.clear();
});

test('a page that never finishes loading holds up nothing', async () => {
  world().behaviour.set(idOf(0), { counts: true });
  const script = running.servers.faults.hold('visitors.js');
  await choose(0);
  await script.arrived;
  await ended();
  script.release();
});

/** Whether simpleclub or its veil lies over the window's middle. */
const liesOverWindow = () =>
  running.app.evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    const [width = 0] = window?.getContentSize() ?? [];
    return window?.contentView.children.some((view) => view.getVisible() && view.getBounds().x < width / 2);
  });

test('the help, the search and the settings are in sight while plans are added', async () => {
  await begin();
  for (const open of [
    () => page.keyboard.press('F1'),
    () => page.keyboard.press('Control+K'),
    () => page.locator('.account-entry').click(),
  ]) {
    await expect.poll(liesOverWindow).toBe(true);
    await open();
    await expect(page.getByRole('dialog')).toBeVisible();
    await expect.poll(liesOverWindow).toBe(false);
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
  // By now the run may have ended by itself.
  await chooseArea(running, 'today');
  await ended();
  await chooseArea(running, 'learn');
});

test('whatever ends a run also ends the veil, and the next run works', async () => {
  await begin();
  await button('Abbrechen').click();
  await ended();
  await said('Abgebrochen, kein Kursmodul hinzugefügt');

  await begin();
  await chooseArea(running, 'today');
  await ended();
  await chooseArea(running, 'learn');

  await begin();
  await running.app.evaluate(({ BrowserWindow }) => {
    const views = (BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[];
    const site = views.find((view) => view.webContents.getURL().startsWith('https://simpleclub.test/'));
    site?.webContents.forcefullyCrashRenderer();
  });
  await ended();
  await button('simpleclub beenden').click();
  await button('simpleclub öffnen').click();

  await begin();
  await button('simpleclub beenden').click();
  await ended();
  await button('simpleclub öffnen').click();

  await begin();
  await page.reload();
  await ended();
  await keepMessages(page);
  await chooseArea(running, 'learn');

  await choose(3);
  await said('1 Kursmodul hinzugefügt');
});

/** What the trainee says when a page wants to keep something: 0 leaves it, 1 stays. */
const answerWith = (response: number) =>
  running.app.evaluate(({ dialog }, said) => {
    dialog.showMessageBox = () => Promise.resolve({ response: said, checkboxChecked: false });
  }, response);

test('a half-written exercise is not left unasked, and whoever signs out leaves no veil behind', async () => {
  await answerWith(1);
  const site = await windowAt(running.app, 'https://simpleclub.test/');
  await site.goto('https://simpleclub.test/lernen/subnetze');
  await site.getByLabel('Deine Lösung').fill('10.0.0.0/8');
  await choose(2);
  await said('Abgebrochen, kein Kursmodul hinzugefügt');
  await expect(site.getByLabel('Deine Lösung')).toHaveValue('10.0.0.0/8');
  expect(await isVeiled()).toBe(false);

  await answerWith(0);
  await begin();
  await page.evaluate(() => window.api.signOut());
  await ended();
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeVisible();
});
