/*
 * Checks what the runtime does when an app starts, starts again or ends, with a minimal app in
 * place of the real one. Some tests use the app that the fixtures have started. Others launch it
 * themselves with the same arguments and environment, because they compare several starts or need
 * other switches. Those close each app before the next launch, as it quits when another instance
 * holds the lock.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createRequire } from 'node:module';
import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { _electron } from '@playwright/test';
import { installedBrowser } from '../../dev/commands/browser';
import { startServers } from '../../dev/servers';
import { expect, test } from './probe';

test('a second start hands over to the first and ends', async ({ app, environment, page, start }) => {
  await page.waitForLoadState();
  // Not awaited here: the promise settles only when the second start, below, has reached the
  // first.
  const handedOver = app.evaluate(
    ({ app: first }) => new Promise((done) => first.once('second-instance', (_event, argv) => done(argv.at(-1)))),
  );
  // Outside Electron, its package exports the path of the program, which can be spawned directly.
  const second = spawn(createRequire(import.meta.url)('electron') as string, [...start, 'open=mail'], {
    env: environment,
    stdio: 'ignore',
  });
  const [code] = (await once(second, 'exit')) as [number];
  expect([code, await handedOver]).toEqual([0, 'open=mail']);
});

test('before the app is ready, much is refused', async ({ app }) => {
  // The first three entries are there at once, the fourth is pushed when a promise settles.
  // Polling waits for that one.
  const early = () => app.evaluate(() => Reflect.get(globalThis, 'early') as unknown);
  await expect.poll(early).toEqual(['refused', 'refused', 'refused', false]);
});

test('the next start remembers what should last, and nothing else', async ({ environment, start }) => {
  const startOnce = async (): Promise<unknown> => {
    const app = await _electron.launch({ args: [...start], env: environment });
    const page = await app.firstWindow();
    await page.waitForSelector('h1');
    const kept = await page.evaluate(() => {
      // Read before it is written, so each start reports what the one before has left: null at
      // first, then 'de'.
      const before = localStorage.getItem('language');
      localStorage.setItem('language', 'de');
      return before;
    });
    const cookies = await app.evaluate(async ({ session }) => {
      const jar = session.fromPartition('persist:sign-in').cookies;
      const names = (await jar.get({})).map(({ name }) => name);
      const url = 'https://site.test/';
      // The expiry counts in seconds, here one day ahead. The cookie after it has none, so it
      // belongs to the session and ends with the app.
      await jar.set({ url, name: 'lasting', value: '1', expirationDate: Date.now() / 1000 + 86_400 });
      await jar.set({ url, name: 'passing', value: '1' });
      // Cookies are written to disk with a delay; without this the close could come first.
      await jar.flushStore();
      return names;
    });
    await app.close();
    return { kept, cookies };
  };
  expect(await startOnce()).toEqual({ kept: null, cookies: [] });
  expect(await startOnce()).toEqual({ kept: 'de', cookies: ['lasting'] });
});

test('a browser that ends before it says a word is started once more', async ({ environment, home, start }) => {
  test.skip(!process.env['ELECTRON_OVERRIDE_DIST_PATH'], 'Electron is its own browser.');
  test.skip(process.platform === 'win32', 'Windows takes no script for a program.');
  const [program, starts] = [path.join(home, 'browser'), path.join(home, 'starts')];
  const script = `#!/bin/sh
case "$1" in --version) exec "${installedBrowser() ?? ''}" "$@" ;; esac
echo started >> "${starts}"
[ "$(wc -l < "${starts}")" -eq 1 ] && exit 1
exec "${installedBrowser() ?? ''}" "$@"
`;
  await writeFile(program, script, { mode: 0o755 });
  const app = await _electron.launch({ args: [...start], env: { ...environment, TOVILO_BROWSER: program } });
  await expect((await app.firstWindow()).getByRole('heading')).toHaveText('Ready');
  await app.close();
  expect(await readFile(starts, 'utf8')).toBe('started\nstarted\n');
});

test("the app's own scheme answers the frames of a page", async ({ app, home, page }) => {
  const file = path.join(home, 'frames.html');
  await writeFile(file, '<!doctype html><iframe src="probe://one/a"></iframe><iframe src="probe://two/b"></iframe>');
  // The function runs in the app's process and sees nothing of this scope, so the path is handed
  // over as an argument.
  await app.evaluate(({ BrowserWindow }, shown) => BrowserWindow.getAllWindows()[0]?.loadFile(shown), file);
  // The two addresses differ in host and path, so each frame must have received its own answer.
  for (const [index, text] of ['GET probe://one/a', 'GET probe://two/b'].entries()) {
    await expect(page.locator('iframe').nth(index).contentFrame().locator('p')).toHaveText(text);
  }
});

test('switches lead every way out to the local servers, whose key they name', async ({ environment, start }) => {
  const servers = await startServers();
  // Starts an app with the given switches and tries two ways out, a fetch by the session and a
  // page in a hidden window.
  const ask = async (switches: readonly string[]): Promise<unknown> => {
    const app = await _electron.launch({ args: [...switches, ...start], env: environment });
    const page = await app.firstWindow();
    await page.waitForSelector('h1');
    const outcomes = await app.evaluate(async ({ BrowserWindow, session }) => {
      const url = 'https://zudirav.test/login.php';
      const shown = new BrowserWindow({ show: false }).loadURL(url);
      // Turns success and failure into words, so that a refusal is a result to compare and does
      // not break off the evaluation.
      const outcome = (result: Promise<unknown>): Promise<string> =>
        result.then(
          () => 'there',
          () => 'refused',
        );
      return [await outcome(session.defaultSession.fetch(url)), await outcome(shown)];
    });
    await app.close();
    return outcomes;
  };
  const [leading = ''] = servers.switches;
  expect(await ask(servers.switches)).toEqual(['there', 'there']);
  // With the first switch alone both ways fail: the others are needed too before the servers' key
  // is accepted.
  expect(await ask([leading])).toEqual(['refused', 'refused']);
  await servers.close();
});
