import { areas } from '../bridge/navigation';
import { checkNews } from '../dev/checkNews';
import { places as berichtsheft } from '../dev/pictures/berichtsheft';
import { places as courses } from '../dev/pictures/courses';
import { places as mail } from '../dev/pictures/mail';
import { bringFiles, learnAll } from '../dev/pictures/news';
import type { GoTo, Places } from '../dev/pictures/places';
import { endApp } from '../dev/runningApp';
import { tours, type TourId } from '../renderer/help/tours';
import { expect, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
test.beforeAll(async () => {
  running = await startApp();
  await signIn(running, 'azeidler', { greeted: 'tour' });
});
// A week that was opened holds proposals, and nobody answers whether to save them.
test.afterAll(() => endApp(running));

const dialog = (name: string | RegExp) => running.page.getByRole('dialog', { name });
const view = () => running.page.locator('.view:not([hidden])');
const choose = async (area: string) => {
  await running.page.locator(`[data-nav="${area}"]`).click();
  await expect(view().locator('h1')).toBeAttached();
};
const help = () => dialog('Hilfe & Tipps');

test('someone new takes the round by keyboard, and is offered it once', async () => {
  const { page } = running;
  const offer = dialog('Kurzer Rundgang gefällig?');
  await offer.getByRole('button', { name: 'Rundgang starten' }).focus();
  await page.keyboard.press('Enter');
  for (const { title } of tours.onboarding.steps) {
    await expect(dialog(title[0])).toBeVisible();
    await expect(page.getByText(/^Dieses Element ist gerade nicht/)).toHaveCount(0);
    await page.keyboard.press('Enter');
  }
  await expect(page.locator('.help-entry')).toBeFocused();
  const answer = () =>
    page.evaluate(async () => {
      const snapshots = await window.api.getSnapshots();
      return snapshots.ok && snapshots.data.account?.onboarding;
    });
  await expect.poll(answer).toBe('completed');
  await expect(offer).toHaveCount(0);
});

test('F1 begins with the area on screen, also for whoever has clicked into a site', async () => {
  const { page, app } = running;
  for (const area of areas) {
    await choose(area);
    await page.keyboard.press('F1');
    const name = (await page.locator(`[data-nav="${area}"] .sidebar-label`).textContent()) ?? '';
    await expect(help().getByRole('heading', { level: 4 }).first()).toHaveText(name);
    await page.keyboard.press('Escape');
    await expect(help()).toHaveCount(0);
  }
  await choose('techchat');
  const pressInSite = () =>
    app.evaluate(({ BrowserWindow }) => {
      const [window] = BrowserWindow.getAllWindows();
      const sites = (window?.contentView.children ?? []) as Electron.WebContentsView[];
      const site = sites.find((child) => child.getVisible());
      site?.webContents.focus();
      site?.webContents.sendInputEvent({ type: 'keyDown', keyCode: 'F1' });
      return site !== undefined;
    });
  await expect.poll(pressInSite).toBe(true);
  await expect(help().getByRole('searchbox')).toBeFocused();
  await page.keyboard.press('Escape');
});

const placeOf = (places: Places, name: string): GoTo => {
  const goTo = places[name];
  if (!goTo) throw new Error(`There is no place "${name}".`);
  return goTo;
};

/** Where every step of a tour has its element, on one screen or another. */
const screens: Readonly<Record<Exclude<TourId, 'onboarding'>, readonly GoTo[]>> = {
  today: [
    async () => {
      await learnAll(running);
      bringFiles(running.servers.world, 'Arbeitsblatt Routing');
      await checkNews(running, 'materials');
      await choose('today');
    },
  ],
  class: [() => running.page.locator('[data-nav="class"]:enabled').click()],
  courses: [placeOf(courses, 'courses-list')],
  exams: [() => choose('exams')],
  berichtsheft: [placeOf(berichtsheft, 'berichtsheft-list'), placeOf(berichtsheft, 'berichtsheft-week')],
  mail: [placeOf(mail, 'mail')],
  chatgpt: [() => choose('chatgpt')],
  settings: [() => choose('settings')],
};

/** The selectors that find something on screen. */
const found = async (selectors: readonly string[]): Promise<readonly string[]> => {
  const shown = await Promise.all(selectors.map((selector) => running.page.locator(selector).first().isVisible()));
  return selectors.filter((_, at) => shown[at]);
};

test('every step of every tour finds its element on a screen that it speaks of', async () => {
  const { page } = running;
  for (const [tour, ways] of Object.entries(screens)) {
    const missing = new Map(tours[tour as TourId].steps.flatMap(({ id, target }) => (target ? [[id, target]] : [])));
    const look = async () => {
      for (const [id, target] of missing) if ((await found(target)).length > 0) missing.delete(id);
      return [...missing.keys()];
    };
    for (const goOn of ways) {
      await goOn(running);
      await look();
    }
    await expect.poll(look, { message: tour }).toEqual([]);
  }
  const always = [...tours.onboarding.steps, ...tours.class.steps].filter(({ optional }) => !optional);
  for (const width of [1280, 1000, 640]) {
    await page.setViewportSize({ width, height: 700 });
    await page.locator('[data-nav="class"]:enabled').click();
    for (const { id, target } of always) {
      if (target) await expect.poll(() => found(target), { message: `${id} at ${width}` }).toEqual(target);
    }
  }
});
