import type { Page } from '@playwright/test';
import { expect, signIn, startApp, test, type RunningApp } from './app';
import { windowAt } from '../dev/runningApp';
import { html, pageResponse } from '../dev/servers/html';
import { keepHome } from './home';

const login = () => window.api.login();
const state = (page: Page) => page.evaluate(() => window.api.getSession());
const is = (status: string, generation: number, workspace: number) => ({
  ok: true,
  data: { status, generation, workspace },
});

/** Signs in again behind what is on screen, and answers what came of it. */
async function signInAgain(
  { app, page, servers }: RunningApp,
  account: string,
  beforeSending: () => void = () => undefined,
) {
  await expect.poll(() => app.windows().length).toBe(1);
  const answer = page.evaluate(login);
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill(account);
  await platform.getByLabel('Passwort').fill(servers.world.people.named(account).password ?? '');
  beforeSending();
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  return answer;
}

/** Ends the sign-in as the platform does after a while, and asks it for something. */
async function expire({ page, servers }: RunningApp) {
  servers.world.signIns.endAll();
  return page.evaluate(() => window.api.getDashboard());
}

const cookiesLeft = ({ app }: RunningApp) =>
  app.evaluate(async ({ session }) => {
    const cookies = await session.fromPartition('persist:ecampus-login').cookies.get({});
    return cookies.map(({ name }) => name);
  });

test('a sign-in passes over the single sign-on, ends, and begins again with the same account or another', async ({
  signedIn,
}) => {
  const { page } = signedIn;
  expect(await state(page)).toEqual(is('signed-in', 1, 1));
  // Something of the account's own, by which the app learns whose sign-in it is.
  expect(await page.evaluate(() => window.api.getMailFavorites())).toMatchObject({ ok: true });

  expect(await expire(signedIn)).toMatchObject({ ok: false, code: 'session-expired' });
  expect(await state(page)).toEqual(is('expired', 2, 1));
  expect(await signInAgain(signedIn, 'azeidler')).toEqual({ ok: true, data: null });
  expect(await state(page)).toEqual(is('signed-in', 3, 1));

  await expire(signedIn);
  await page.evaluate(() => window.api.setUnsavedWork(true));
  expect(await signInAgain(signedIn, 'joezdemir')).toMatchObject({ ok: false, code: 'account-mismatch' });
  expect(await state(page)).toEqual(is('expired', 4, 1));
  expect(await cookiesLeft(signedIn)).toEqual([]);

  await page.evaluate(() => window.api.setUnsavedWork(false));
  expect(await signInAgain(signedIn, 'joezdemir')).toEqual({ ok: true, data: null });
  expect(await state(page)).toEqual(is('signed-in', 5, 5));
});

test('closing the sign-in window, or the platform being away, ends the wait; a trouble that passes does not', async ({
  running,
}) => {
  const { app, page, servers } = running;
  for (const way of ['destroy', 'close'] as const) {
    const answer = page.evaluate(login);
    const platform = await windowAt(app, 'https://zudirav.test/');
    await platform.getByLabel('Benutzername').waitFor();
    // Tovilo's window cannot be used before this one is gone, so its page has no say.
    await platform.evaluate(() => window.addEventListener('beforeunload', (event) => event.preventDefault()));
    const closed = platform.waitForEvent('close');
    await app.evaluate(({ BrowserWindow }, how) => {
      for (const window of BrowserWindow.getAllWindows()) if (window.getParentWindow()) window[how]();
    }, way);
    expect(await answer).toMatchObject({ ok: false, code: 'cancelled' });
    await closed;
  }

  servers.faults.add('login.php', { kind: 'break-off' }, 9);
  expect(await page.evaluate(login)).toMatchObject({ ok: false, code: 'offline' });
  servers.faults.clear();
  servers.faults.status(/(?:login|ilias)\.php/, 502, 9);
  expect(await page.evaluate(login)).toMatchObject({ ok: false, code: 'ecampus-unavailable' });
  servers.faults.clear();

  // This platform sends its sign-in form in the place of any page, and stumbles at the start and right after the password.
  servers.world.platform.signedOut = 'form';
  servers.faults.status('login.php', 502);
  const signingIn = signInAgain(running, 'azeidler', () =>
    servers.faults.status('cmd=show&cmdClass=ildashboardgui', 503, 2),
  );
  expect(await signingIn).toEqual({ ok: true, data: null });
});

const visitorsErrorPage = {
  kind: 'answer',
  answer: () =>
    pageResponse(
      html`<h1>Entschuldigung, es ist ein Fehler aufgetreten.</h1>
        <a href="ilias.php?baseClass=ilRepositoryGUI&amp;client_id=zuz50">Zurück zum Magazin</a>`,
    ),
} as const;

test('an error page in place of the sign-in, or right after the password, leaves nobody behind in the sign-in window', async ({
  running,
}) => {
  const { app, servers } = running;
  // A visitor of the public area sees the error page, too, and is no nearer to a form there.
  servers.world.platform.publicArea = 'list';
  servers.faults.add('/error.php', visitorsErrorPage);
  servers.faults.errorPage('cmd=post&cmdClass=ilstartupgui');
  const signingIn = signInAgain(running, 'azeidler');
  const platform = await windowAt(app, 'https://zudirav.test/login.php?client_id=zuz50&cmd=force_login');
  // The app's question about this form is a visitor's: answered after the sign-in, it would make a visitor of the person.
  const last = (part: string) => servers.arrivals.findLastIndex(({ url }) => url.includes(part));
  await expect.poll(() => last('cmdClass=ildashboardgui') > last('cmd=force_login')).toBe(true);
  await platform.getByLabel('Benutzername').fill('azeidler');
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  servers.faults.errorPage('cmd=show&cmdClass=ildashboardgui', { times: 2 });
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  expect(await signingIn).toEqual({ ok: true, data: null });
});

test('a sign-in that began during maintenance gets its form once that is over, also where zUdirav stumbles at first', async ({
  running,
}) => {
  const { page, servers } = running;
  for (const maintenance of ['sentence', 'page'] as const) {
    const before = servers.arrivals.length;
    servers.world.platform.maintenance = maintenance;
    const signingIn = signInAgain(running, 'azeidler');
    const asked = () => servers.arrivals.slice(before).filter(({ url }) => url.includes('cmdClass=ildashboardgui'));
    // The second time, the app has heard the first answer.
    await expect.poll(() => asked().length).toBeGreaterThan(1);
    servers.faults.add('/error.php', visitorsErrorPage);
    servers.faults.errorPage('login.php');
    servers.world.platform.maintenance = undefined;
    expect(await signingIn).toEqual({ ok: true, data: null });
    await page.evaluate(() => window.api.signOut());
  }
});

test('what somebody fills in on the way to the sign-in stays when the platform closes for a moment', async ({
  running,
}) => {
  const { app, page, servers } = running;
  const question = 'cmdClass=ildashboardgui';
  const asked = (part: string) => servers.arrivals.filter(({ url }) => url.includes(part));
  const closeOnce = () =>
    servers.faults.add(question, { kind: 'answer', answer: () => pageResponse(html`Der Server ist nicht verfügbar.`) });
  const isOpenAgain = async (questions: number) => {
    await expect.poll(() => asked(question).length).toBe(questions);
    // Once this answer has come, the app has the one before it.
    await app.evaluate(({ net }) => net.fetch('https://zudirav.test/maintenance.html').then((page) => page.text()));
  };

  // Terms to accept and a profile to complete have no password on them.
  const profile = html`<form action="login.php"><input name="city" aria-label="Ort" /><button>Weiter</button></form>`;
  servers.faults.add('login.php', { kind: 'answer', answer: () => pageResponse(profile) });
  closeOnce();
  const signingIn = page.evaluate(login);
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Ort').fill('Hamm');
  await isOpenAgain(2);
  closeOnce();
  await platform.getByRole('button', { name: 'Weiter' }).click();
  await platform.getByLabel('Benutzername').fill('azeidler');
  await isOpenAgain(4);
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  expect(await signingIn).toEqual({ ok: true, data: null });
  expect(asked('login.php').map(({ url }) => new URL(url).search)).toEqual(['?client_id=zuz50', '?city=Hamm']);
});

test('whoever meets one error page after another still gets the form, and keeps it if they found it sooner', async ({
  running,
}) => {
  const { app, page, servers } = running;
  // Half a minute is over when the test says so.
  const halfMinutes = await app.evaluateHandle(() => {
    const timers = process.getBuiltinModule('node:timers/promises');
    const start = timers.setTimeout;
    const begun: (() => void)[] = [];
    const wait = (ms: number, ...given: []) =>
      ms === 30_000 ? new Promise<void>((end) => begun.push(end)) : start(ms, ...given);
    Object.assign(timers, { setTimeout: wait });
    return begun;
  });
  const begun = () => halfMinutes.evaluate(({ length }) => length);
  servers.faults.add('/error.php', visitorsErrorPage, 5);
  servers.faults.errorPage('login.php', { times: 5 });
  const signingIn = page.evaluate(login);
  await expect.poll(begun).toBe(1);
  await halfMinutes.evaluate(([end]) => end?.());
  await expect.poll(begun).toBe(2);
  const platform = await windowAt(app, 'https://zudirav.test/error.php');
  await platform.getByRole('link', { name: 'Zurück zum Magazin' }).click();
  await platform.getByLabel('Benutzername').fill('azeidler');
  // The app asks about the form once it has heard of it.
  const last = (part: string) => servers.arrivals.findLastIndex(({ url }) => url.includes(part));
  await expect.poll(() => last('cmdClass=ildashboardgui') > last('login.php')).toBe(true);
  await halfMinutes.evaluate(([, end]) => end?.());
  await platform.getByLabel('Passwort').fill(servers.world.people.named('azeidler').password ?? '');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  expect(await signingIn).toEqual({ ok: true, data: null });
  expect(servers.arrivals.filter(({ url }) => url.includes('login.php'))).toHaveLength(6);
});

test('on a small screen the windows of zUdirav lie within it, title bar and all', async ({ running }) => {
  const { app, page } = running;
  await app.evaluate(({ app: inside, screen }) => {
    const display = { ...screen.getPrimaryDisplay(), workArea: { x: 0, y: 0, width: 1093, height: 566 } };
    Object.assign(screen, { getPrimaryDisplay: () => display, getDisplayMatching: () => display });
    screen.emit('display-metrics-changed');
    const places: unknown[] = [];
    Object.assign(globalThis, { places });
    inside.on('browser-window-created', (_event, window) => places.push(window.getBounds()));
  });
  await signIn(running);
  expect(await page.evaluate(() => window.api.openZuzChatInEcampus())).toEqual({ ok: true, data: null });
  expect(await app.evaluate(() => (globalThis as unknown as { places: unknown }).places)).toEqual([
    { x: 287, y: 0, width: 520, height: 566 },
    { x: 0, y: 0, width: 1093, height: 566 },
  ]);
});

test('after a restart a sign-in that still holds is taken over unseen, and after signing out none is left', async () => {
  await using kept = await keepHome();
  const first = await startApp(kept);
  await signIn(first);
  // A platform whose cookies outlive the browser.
  await first.app.evaluate(async ({ session }) => {
    const { cookies } = session.fromPartition('persist:ecampus-login');
    for (const { name, value } of await cookies.get({}))
      await cookies.set({ url: 'https://zudirav.test/', name, value, secure: true, expirationDate: 4e9 });
  });
  await first.close();

  const second = await startApp(kept);
  await second.app.evaluate(({ app }) => {
    const seen = (): void => void Object.assign(globalThis, { seen: true });
    app.on('browser-window-created', (_event, window) => window.on('show', seen));
  });
  expect(await second.page.evaluate(login)).toEqual({ ok: true, data: null });
  expect(await second.app.evaluate(() => 'seen' in globalThis)).toBe(false);
  expect(await second.page.evaluate(() => window.api.signOut())).toEqual({ ok: true, data: null });
  await second.close();

  const third = await startApp(kept);
  expect(await cookiesLeft(third)).toEqual([]);
  await third.close();
});
