import { once } from 'node:events';
import { existsSync } from 'node:fs';
import path from 'node:path';
import type { Page } from '@playwright/test';
import type { EmbeddedSite } from '../bridge/sites';
import { windowAt } from '../dev/runningApp';
import { expect, signIn, signInAgain, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

const hosts = {
  simpleclub: 'https://simpleclub.test/',
  lernzeitkonto: 'https://lernzeitkonto.test/',
  outlook: 'https://outlook.test/',
} as const;
type Site = keyof typeof hosts;

const open = ({ page }: RunningApp, site: EmbeddedSite) => page.evaluate((name) => window.api.openEmbedded(name), site);
const close = ({ page }: RunningApp, site: EmbeddedSite) =>
  page.evaluate((name) => window.api.embeddedCommand(name, 'close'), site);
const done = { ok: true, data: null };

/** Signs in where the site asks for it, as the person whose login this is. */
async function signInTo({ app, servers }: RunningApp, site: 'simpleclub' | 'outlook', login: string): Promise<void> {
  const page = await windowAt(app, `https://login.${site}.test/`);
  await page.getByLabel('Konto').fill(login);
  await page.getByLabel('Passwort').fill(servers.world.people.named(login).password ?? '');
  await page.getByRole('button', { name: 'Anmelden' }).click();
  await expect(page.locator('#person')).toBeVisible();
}

/** Who the site takes the person for. */
const personIn = async ({ app }: RunningApp, site: Site): Promise<string | null> =>
  (await windowAt(app, hosts[site])).locator('#person').textContent();

/** Until a page has closed, it would be taken for the next one at its address. */
const gone = ({ app }: RunningApp, address: string) =>
  expect.poll(() => app.windows().some((shown) => shown.url().startsWith(address))).toBe(false);

/** The platform ends the sign-in, and the trainee begins a new one, or somebody else does. */
async function renewSignIn(running: RunningApp, login?: string): Promise<void> {
  await signInAgain(running, login);
  const session = () => running.page.evaluate(() => window.api.getSession());
  await expect.poll(session).toMatchObject({ data: { status: 'signed-in' } });
  await gone(running, 'https://zudirav.test/');
}

test('sign-ins in the sites belong to one trainee: they outlast an expiry, and nobody else finds them', async ({
  signedIn,
}) => {
  const { app, page, servers } = signedIn;
  for (const site of ['simpleclub', 'outlook', 'lernzeitkonto'] as const) {
    expect(await open(signedIn, site)).toEqual(done);
    if (site !== 'lernzeitkonto') await signInTo(signedIn, site, 'azeidler');
    expect(await personIn(signedIn, site)).toBe('Amira Zeidler');
  }

  // The platform ends the sign-in, and the same trainee begins a new one.
  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  expect(await open(signedIn, 'simpleclub')).toEqual(done);
  await close(signedIn, 'lernzeitkonto');
  expect(await open(signedIn, 'lernzeitkonto')).toMatchObject({ ok: false, code: 'session-expired' });
  await renewSignIn(signedIn);
  await close(signedIn, 'simpleclub');
  await gone(signedIn, hosts.simpleclub);
  expect(await open(signedIn, 'simpleclub')).toEqual(done);
  expect(await personIn(signedIn, 'simpleclub')).toBe('Amira Zeidler');

  // After the next end another one signs in. A cookie that cannot be removed keeps every site from them.
  servers.world.signIns.endAll();
  await page.evaluate(() => window.api.getDashboard());
  await renewSignIn(signedIn, 'joezdemir');
  await expect.poll(() => app.windows().length).toBe(1);
  await app.evaluate(({ session }) => {
    const { cookies } = session.fromPartition('persist:ecampus-login');
    const remove = cookies.remove.bind(cookies);
    cookies.remove = (url, name) => (url.includes('simpleclub') ? Promise.resolve() : remove(url, name));
    Object.assign(globalThis, { allowRemoving: () => Boolean((cookies.remove = remove)) });
  });
  expect(await open(signedIn, 'techchat')).toMatchObject({ ok: false, code: 'unknown' });
  expect(app.windows()).toHaveLength(1);
  await app.evaluate(() => (globalThis as unknown as { allowRemoving: () => unknown }).allowRemoving());

  for (const site of ['simpleclub', 'outlook'] as const) {
    expect(await open(signedIn, site)).toEqual(done);
    const asked = await windowAt(app, `https://login.${site}.test/`);
    await expect(asked.getByLabel('Konto')).toHaveValue('');
  }
  expect(await open(signedIn, 'lernzeitkonto')).toEqual(done);
  expect(await personIn(signedIn, 'lernzeitkonto')).toBe('Jonas Özdemir');
});

test('a site that was on screen leaves it with the page that placed it', async ({ signedIn }) => {
  const { app, page } = signedIn;
  expect(await open(signedIn, 'simpleclub')).toEqual(done);
  const place = { x: 300, y: 100, width: 800, height: 600 };
  const seen = () =>
    app.evaluate(({ BrowserWindow }) =>
      ((BrowserWindow.getAllWindows()[0]?.contentView.children ?? []) as Electron.WebContentsView[]).map(
        (view) => view.getVisible() && !view.webContents.isAudioMuted(),
      ),
    );
  const put = (shown: Page) => shown.evaluate((stage) => window.api.setEmbeddedStage('simpleclub', stage), place);
  await put(page);
  expect(await seen()).toEqual([true]);
  await page.reload();
  await expect.poll(seen).toEqual([false]);
  await put(page);
  await expect.poll(seen).toEqual([true]);
  await app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.webContents.forcefullyCrashRenderer());
  await expect.poll(seen).toEqual([false]);
});

test('an app that ends while Outlook’s sign-in is being wiped wipes it at its next start; no site holds it up', async () => {
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first);
  expect(await open(first, 'outlook')).toEqual(done);
  await signInTo(first, 'outlook', 'azeidler');
  expect(await open(first, 'simpleclub')).toEqual(done);
  await signInTo(first, 'simpleclub', 'azeidler');
  const lesson = await windowAt(first.app, hosts.simpleclub);
  await lesson.getByRole('link', { name: 'VLANs verstehen' }).click();
  await lesson.getByLabel('Deine Lösung').fill('Noch nicht fertig');

  const marker = path.join(
    await first.app.evaluate(({ app: inside }) => inside.getPath('userData')),
    'outlook-web-wipe-pending',
  );
  await first.app.evaluate(({ session }) => {
    session.fromPartition('persist:outlook-web').clearData = () => new Promise(() => undefined);
  });
  await first.page.evaluate(() => void window.api.embeddedCommand('outlook', 'clear-session'));
  await expect.poll(() => existsSync(marker)).toBe(true);
  const gone = once(first.app.process(), 'exit');
  await first.app.evaluate(({ app: inside }) => void setImmediate(() => inside.quit()));
  await gone;
  expect(existsSync(marker)).toBe(true);

  const second = await startApp(kept);
  await expect.poll(() => existsSync(marker)).toBe(false);
  const left = await second.app.evaluate(({ session }) => session.fromPartition('persist:outlook-web').cookies.get({}));
  expect(left).toEqual([]);
  await second.close();
});
