import type { MessageBoxOptions } from 'electron';
import type { Page } from '@playwright/test';
import type { EmbeddedSite } from '../bridge/sites';
import { windowAt } from '../dev/runningApp';
import { expect, signIn, startApp, test, type RunningApp } from './app';

/** What the test plays in place of the system, inside the app. */
interface System {
  readonly opened: string[];
  readonly asked: MessageBoxOptions[];
  answer: number;
}

let running: RunningApp;
let site: Page;

const lesson = 'https://simpleclub.test/lernen/subnetze';
const [leave, stay] = [0, 1];
const stage = { x: 300, y: 100, width: 800, height: 600 };
/** The addresses that the system was asked to open since the last question. */
const opened = () => running.app.evaluate(() => (Reflect.get(globalThis, 'system') as System).opened.splice(0));
/** What the trainee was asked since the last question; from now on they answer with this button. */
const questions = (nextAnswer: number) =>
  running.app.evaluate((_electron, answer) => {
    const system = Reflect.get(globalThis, 'system') as System;
    system.answer = answer;
    return system.asked.splice(0).map(({ message }) => message);
  }, nextAnswer);
const state = (name: EmbeddedSite) =>
  running.page.evaluate(async (asked) => {
    const answer = await window.api.getEmbeddedState(asked);
    return answer.ok ? answer.data : answer;
  }, name);
const place = (name: EmbeddedSite, where: typeof stage | null) =>
  running.page.evaluate(([to, part]) => window.api.setEmbeddedStage(to, part), [name, where] as const);
const command = (name: EmbeddedSite, order: 'reload' | 'external' | 'close') =>
  running.page.evaluate(([to, what]) => window.api.embeddedCommand(to, what), [name, order] as const);

/** How the one view that is there lies in the window. */
const view = () =>
  running.app.evaluate(({ BrowserWindow, screen }) => {
    const [window] = BrowserWindow.getAllWindows();
    const [shown] = (window?.contentView.children ?? []) as Electron.WebContentsView[];
    if (!window || !shown) return undefined;
    const { webContents } = shown;
    return {
      visible: shown.getVisible(),
      focused: webContents.isFocused(),
      muted: webContents.isAudioMuted(),
      audible: webContents.isCurrentlyAudible(),
      zoom: Math.round(webContents.getZoomLevel() * 10) / 10,
      width: shown.getBounds().width,
      fills: window.isFullScreen() && shown.getBounds().width === screen.getPrimaryDisplay().size.width,
    };
  });
/** Keys that a test presses in a page do not pass the app. */
const press = (keyCode: string, ...modifiers: ('control' | 'alt')[]) =>
  running.app.evaluate(
    ({ BrowserWindow }, key) => {
      const [shown] = (BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[];
      shown?.webContents.sendInputEvent({ type: 'keyDown', ...key });
    },
    { keyCode, modifiers },
  );

async function enter(name: 'simpleclub' | 'outlook'): Promise<Page> {
  await running.page.evaluate((asked) => window.api.openEmbedded(asked), name);
  const page = await windowAt(running.app, `https://login.${name}.test/`);
  await page.getByLabel('Konto').fill('azeidler');
  await page.getByLabel('Passwort').fill(running.servers.world.people.named('azeidler').password ?? '');
  await page.getByRole('button', { name: 'Anmelden' }).click();
  await expect(page.locator('#person')).toBeVisible();
  await place(name, stage);
  return page;
}

test.beforeAll(async () => {
  running = await startApp();
  await running.app.evaluate(({ dialog, shell }) => {
    const system: System = { opened: [], asked: [], answer: 1 };
    Object.assign(globalThis, { system });
    shell.openExternal = (url) => Promise.resolve(void system.opened.push(url));
    dialog.showMessageBox = (...given: unknown[]) => {
      system.asked.push(given.at(-1) as MessageBoxOptions);
      return Promise.resolve({ response: system.answer, checkboxChecked: false });
    };
  });
  await signIn(running);
  site = await enter('simpleclub');
});
test.afterAll(() => running.close());

test('a site has the keys of a browser, and links to elsewhere open elsewhere', async () => {
  await site.getByRole('link', { name: 'VLANs verstehen' }).click();
  const vlans = site.getByRole('heading', { name: 'VLANs verstehen' });
  await expect(vlans).toBeVisible();
  await press('Left', 'alt');
  await expect(site.getByRole('heading', { name: 'Deine Bibliothek' })).toBeVisible();
  await press('Right', 'alt');
  await expect(vlans).toBeVisible();
  await press('=', 'control');
  await expect.poll(view).toMatchObject({ zoom: 0.5 });
  await press('0', 'control');
  await expect.poll(view).toMatchObject({ zoom: 0 });

  await site.locator('#elsewhere').click();
  await expect.poll(opened).toEqual(['https://tovilo.test/subnetz']);
  await command('simpleclub', 'external');
  expect(await opened()).toEqual(['https://simpleclub.test/lernen/vlan']);
  await site.locator('#ecampus').click();
  const platform = await windowAt(running.app, 'https://zudirav.test/');
  const closed = platform.waitForEvent('close');
  await running.app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[1]?.destroy());
  await closed;
});

test('a site opens one window for each press or key in it, however many it wants', async () => {
  await site.goto(lesson);
  await opened();
  const soFar = () => running.app.evaluate(() => (Reflect.get(globalThis, 'system') as System).opened.join(' '));
  const openMany = () =>
    site.evaluate(() => {
      for (let at = 0; at < 5; at++) window.open(`https://tovilo.test/${at}`);
    });
  await site.locator('h1').click();
  await openMany();
  await openMany();
  await site.locator('#elsewhere').press('Enter');
  await expect.poll(soFar).toBe('https://tovilo.test/0 https://tovilo.test/subnetz');
  await opened();
});

test('a text field in a site has its menu where it was asked for, and selected text can be copied', async () => {
  await running.app.evaluate(({ Menu }) => {
    Menu.prototype.popup = function ({ x, y } = {}) {
      Object.assign(globalThis, { menu: { labels: this.items.map(({ label }) => label), x, y } });
    };
  });
  const menu = () => running.app.evaluate(() => Reflect.get(globalThis, 'menu') as unknown);
  const rightClick = (selector: string) => site.locator(selector).click({ button: 'right', position: { x: 5, y: 5 } });
  const pressedAt = site.evaluate(
    () =>
      new Promise<{ x: number; y: number }>((done) => {
        addEventListener('contextmenu', ({ clientX, clientY }) => done({ x: clientX, y: clientY }), { once: true });
      }),
  );
  await rightClick('textarea');
  const { x, y } = await pressedAt;
  const labels = ['Ausschneiden', 'Kopieren', 'Einfügen'];
  await expect.poll(menu).toEqual({ labels, x: stage.x + x, y: stage.y + y });
  await site.locator('h1').selectText();
  await rightClick('h1');
  await expect.poll(menu).toMatchObject({ labels: ['Kopieren'] });
});

test('a key leads from the window into the site and back, and what covers the site has the keyboard meanwhile', async () => {
  const goFrom = (part: 'window' | 'site') =>
    running.app.evaluate(({ BrowserWindow }, from) => {
      const [window] = BrowserWindow.getAllWindows();
      const [shown] = (window?.contentView.children ?? []) as Electron.WebContentsView[];
      const page = from === 'window' ? window?.webContents : shown?.webContents;
      page?.sendInputEvent({ type: 'keyDown', keyCode: 'F6' });
    }, part);
  const cover = (covered: boolean) =>
    running.page.evaluate((over) => window.api.setEmbeddedCovered('simpleclub', over), covered);
  await running.app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.focus());
  await goFrom('window');
  await expect.poll(view).toMatchObject({ focused: true });
  await goFrom('site');
  await expect.poll(view).toMatchObject({ focused: false });
  await goFrom('window');
  await expect.poll(view).toMatchObject({ focused: true });
  await cover(true);
  await expect.poll(view).toMatchObject({ visible: false, focused: false });
  await cover(false);
  await expect.poll(view).toMatchObject({ visible: true, focused: true });
});

test('a page that wants to keep its text is left only when the trainee says so', async () => {
  await site.goto(lesson);
  const text = site.getByLabel('Deine Lösung');
  await text.fill('10.0.0.0/8');
  await command('simpleclub', 'reload');
  await expect.poll(() => questions(stay)).toEqual(['Seite verlassen?']);
  await expect(text).toHaveValue('10.0.0.0/8');
  await questions(leave);
  await press('F5');
  await expect(text).toHaveValue('');
  expect(await questions(stay)).toEqual(['Seite verlassen?']);
});

test('a site fills the screen and comes back to its place; off the screen it is silent', async () => {
  await site.goto(lesson);
  await site.getByRole('button', { name: 'Vollbild' }).click();
  await expect.poll(view).toMatchObject({ visible: true, fills: true });
  await site.evaluate(() => document.exitFullscreen());
  await expect.poll(view).toMatchObject({ visible: true, width: stage.width });

  await site.getByRole('button', { name: 'Abspielen' }).click();
  await expect.poll(view).toMatchObject({ audible: true, muted: false });
  const picture = await running.page.evaluate(() => window.api.captureEmbedded('simpleclub'));
  expect(picture).toMatchObject({ ok: true, data: expect.stringMatching(/^data:image\/jpeg;base64,\/9j\//) });
  await place('simpleclub', null);
  expect(await view()).toMatchObject({ visible: false, muted: true });
  expect(await running.page.evaluate(() => window.api.captureEmbedded('simpleclub'))).toEqual({ ok: true, data: null });
});

test('a site that cannot be reached makes room for the message, until it can', async () => {
  await place('simpleclub', stage);
  running.servers.faults.add('https://simpleclub.test/', { kind: 'break-off' }, 9);
  await command('simpleclub', 'reload');
  await expect.poll(() => state('simpleclub')).toMatchObject({ open: true, failed: true, loading: false });
  expect(await view()).toMatchObject({ visible: false });
  running.servers.faults.clear();
  await command('simpleclub', 'reload');
  await expect.poll(() => state('simpleclub')).toMatchObject({ failed: false, loading: false });
  expect(await view()).toMatchObject({ visible: true });
  const closed = site.waitForEvent('close');
  await command('simpleclub', 'close');
  await closed;
});

test('Outlook stays with the mail and hides when it is led elsewhere', async () => {
  const outlook = await enter('outlook');
  await outlook.locator('#own').click();
  await expect(outlook.getByRole('heading', { name: 'Entwurf' })).toBeVisible();
  const beginAnew = async (): Promise<void> => {
    await command('outlook', 'reload');
    const begun = { open: true, host: 'outlook.test', loading: false, failed: false };
    await expect.poll(() => state('outlook')).toEqual(begun);
    expect(await view()).toMatchObject({ visible: true });
  };
  for (const link of ['#foreign', '#away']) {
    await beginAnew();
    await outlook.locator(link).click();
    await expect.poll(() => state('outlook')).toMatchObject({ failed: true, issue: 'unsupported' });
    expect(await view()).toMatchObject({ visible: false });
  }
  await beginAnew();
  // A link in a mail wants a new window; where the page itself is led away, nothing opens.
  expect(await opened()).toEqual(['https://tovilo.test/unterlagen']);
});
