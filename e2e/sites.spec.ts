import { once } from 'node:events';
import type { Page } from '@playwright/test';
import { chooseArea } from '../dev/pictures/frame';
import { signInToSite } from '../dev/pictures/sites';
import { windowAt } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';

let running: RunningApp;
let page: Page;

/** The sites' views as they lie in the window, by their hosts. */
const views = () =>
  running.app.evaluate(({ BrowserWindow }) =>
    ((BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[]).map((view) => ({
      // The app also answers while it is making a view, which has no address yet.
      host: new URL(view.webContents.getURL() || 'about:blank').host,
      visible: view.getVisible(),
      bounds: view.getBounds(),
    })),
  );
const shown = async (): Promise<readonly string[]> =>
  (await views()).filter(({ visible }) => visible).map(({ host }) => host);
/** What covers a site has taken its place, and the other way round. */
const expectShown = (...hosts: readonly string[]) => expect.poll(shown).toEqual(hosts);

const area = () => page.locator('.view:not([hidden])');
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const loads = (host: string) => running.servers.arrivals.filter(({ url }) => url.startsWith(`https://${host}/`)).length;

test.beforeAll(async () => {
  running = await startApp();
  ({ page } = running);
  await signIn(running);
});
test.afterAll(() => running.close());

test('simpleclub opens by itself, gives way to menus and dialogs, and stays as it was', async () => {
  await chooseArea(running, 'learn');
  const site = await signInToSite(running, 'simpleclub');
  await expect(page.getByText('simpleclub · simpleclub.test')).toBeVisible();
  await expectShown('simpleclub.test');
  const place = await area().locator('[data-site]').boundingBox();
  await expect.poll(async () => (await views())[0]?.bounds).toEqual(place);

  await press('Benachrichtigungen');
  await expectShown();
  await expect(area().locator('[data-site] > img')).toBeVisible();
  await page.keyboard.press('Escape');
  await expectShown('simpleclub.test');
  await page.locator('.account-entry').click();
  await expectShown();
  const dialog = page.getByRole('dialog', { name: 'Einstellungen' });
  await dialog.getByRole('tab', { name: 'Darstellung' }).click();
  await expect(dialog.getByRole('tabpanel', { name: 'Darstellung' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expectShown('simpleclub.test');

  await site.getByRole('link', { name: 'VLANs verstehen' }).click();
  await expect(site.getByRole('heading', { name: 'VLANs verstehen' })).toBeVisible();
  const before = loads('simpleclub.test');
  await chooseArea(running, 'today');
  await expectShown();
  await chooseArea(running, 'learn');
  await expectShown('simpleclub.test');
  expect(loads('simpleclub.test')).toBe(before);

  await press('simpleclub beenden');
  const start = page.getByRole('button', { name: 'simpleclub öffnen' });
  await expect(start).toBeVisible();
  await chooseArea(running, 'today');
  await chooseArea(running, 'learn');
  await expectShown('simpleclub.test');
  await expect(start).toBeHidden();
});

test('a site that cannot be reached says so, and comes when it can', async () => {
  running.servers.faults.add('https://techchat.test/', { kind: 'break-off' }, 99);
  await chooseArea(running, 'techchat');
  await expect(area().getByRole('alert')).toHaveText(/Technik-Chatbot ist nicht erreichbar/);
  await expectShown();
  running.servers.faults.clear();
  await press('Neu laden');
  await expectShown('techchat.test');
  await expect(page.getByText('Technik-Chatbot · techchat.test')).toBeVisible();
});

test('the Lernzeitkonto comes with a reload where zUdirav led to its error page, also for the impatient', async () => {
  const { app, servers } = running;
  const way = 'ref_id=8575627';
  servers.faults.errorPage(way);
  await chooseArea(running, 'lernzeitkonto');
  await expectShown('zudirav.test');
  await windowAt(app, 'https://zudirav.test/error.php');
  const slow = servers.faults.hold(way);
  await press('Lernzeitkonto neu laden');
  await slow.arrived;
  await app.evaluate(({ BrowserWindow }) => {
    const views = (BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[];
    const shown = views.find((view) => view.getVisible());
    shown?.webContents.sendInputEvent({ type: 'keyDown', keyCode: 'F5' });
  });
  slow.release();
  await expectShown('lernzeitkonto.test');
});

test('Outlook stands beside the mail, says what keeps it away, and forgets its sign-in when asked', async () => {
  await chooseArea(running, 'mail');
  const status = (text: RegExp) => expect(area().getByRole('tabpanel').getByRole('status')).toHaveText(text);
  await page.context().setOffline(true);
  await page.getByRole('tab', { name: 'Outlook' }).click();
  await status(/^Du bist offline/);
  await expect(page.getByRole('button', { name: 'Im Browser öffnen' })).toBeEnabled();
  await page.context().setOffline(false);
  // The tests also pass on a computer that has no network.
  await page.evaluate(() => {
    Object.defineProperty(navigator, 'onLine', { value: true });
    window.dispatchEvent(new Event('online'));
  });

  const outlook = await signInToSite(running, 'outlook');
  await status(/^Offizielle Outlook-Webseite.* · outlook\.test$/);
  await expectShown('outlook.test');
  const inBrowser = await running.app.evaluateHandle(({ shell }) => {
    const opened: string[] = [];
    shell.openExternal = (url) => Promise.resolve(void opened.push(url));
    return opened;
  });
  await outlook.locator('#foreign').click();
  await status(/kann hier nicht eingebettet werden/);
  await expect.poll(() => inBrowser.jsonValue()).toEqual(['https://tovilo.test/unterlagen']);
  await expectShown();
  await press('Outlook Web erneut öffnen');
  await expectShown('outlook.test');

  await press('Web-Sitzung löschen');
  const question = page.getByRole('dialog', { name: 'Web-Sitzung löschen' });
  await question.getByRole('button', { name: 'Web-Sitzung löschen' }).click();
  await status(/^Outlook Web öffnen\./);
  await press('Outlook Web erneut öffnen');
  await status(/^Microsoft-Anmeldung/);
});

test('a page with unsaved words does not hold up the end of the app', async () => {
  await chooseArea(running, 'learn');
  const site = await windowAt(running.app, 'https://simpleclub.test/');
  await site.getByRole('link', { name: 'Subnetze berechnen' }).click();
  await site.getByLabel('Deine Lösung').fill('10.0.0.0/8');
  const gone = once(running.app.process(), 'exit');
  await running.app.evaluate(({ app }) => void setImmediate(() => app.quit()));
  await gone;
});
