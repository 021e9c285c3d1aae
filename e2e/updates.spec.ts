import { once } from 'node:events';
import { chmod, readFile, rm } from 'node:fs/promises';
import path from 'node:path';
import type { Page } from '@playwright/test';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';
import { keepHome, type KeptHome } from './home';

test.skip(!process.env['ELECTRON_OVERRIDE_DIST_PATH'], "Electron's own program does not pass for an installed app.");

/** The app as people install it. */
const startInstalled = (kept: KeptHome): Promise<RunningApp> =>
  startApp({ ...kept, env: { TOVILO_PACKAGED: '1', XDG_CACHE_HOME: path.join(kept.home, 'cache') } });

const installerOf = ({ home, servers }: KeptHome): string =>
  path.join(home, 'cache/tovilo-updater/pending', servers.world.updates.installer.file);

/** On Linux a download may not run until somebody allows it. */
const allow = (kept: KeptHome): Promise<void> => chmod(installerOf(kept), 0o755);

const installed = (kept: KeptHome): Promise<string> => readFile(`${installerOf(kept)}.called`, 'utf8');

test('an update lets the student sign in and work first, and loses nothing when it restarts the app', async () => {
  await using kept = await keepHome();
  const { faults, world } = kept.servers;
  const { updates } = world;
  updates.newest = '2.8.0';
  updates.slowFrom = 0.4;
  const running = await startInstalled(kept);
  const { app, page } = running;
  const gone = once(app.process(), 'exit');
  const phase = () =>
    page.evaluate(async () => {
      const answer = await window.api.getUpdateState();
      return answer.ok && answer.data.phase;
    });

  // At the sign-in screen.
  const screen = page.getByRole('dialog', { name: 'Tovilo wird aktualisiert' });
  await expect(screen).toContainText(/4\d % von 2 MB/);
  await screen.getByRole('button', { name: 'Später installieren' }).click();
  await expect(screen).toBeHidden();
  await signIn(running);
  await keepMessages(page);
  await page.locator('[data-nav="settings"]').click();
  await page.getByRole('tab', { name: 'Allgemein' }).click();
  await expect(page.getByRole('status').filter({ hasText: 'v2.8.0 wird im Hintergrund geladen… 4' })).toBeVisible();

  // What is not the maker's, or not whole, is never installed; the next look tries again.
  updates.signature = 'forged';
  updates.slowFrom = undefined;
  await expect.poll(phase).toBe('idle');
  const look = () => page.evaluate(() => window.api.checkForUpdates());
  const found = { ok: true, data: { status: 'available', version: '2.8.0' } };
  for (const signature of ['missing', 'other version', 'other size', 'right'] as const) {
    updates.signature = signature;
    // Whole before, but not any more.
    if (signature === 'right') {
      await rm(installerOf(kept));
      faults.add(/\.exe$/, { kind: 'break-off', after: 100_000 });
    }
    expect(await look()).toEqual(found);
    await expect.poll(phase).toBe('idle');
  }
  await page.getByRole('button', { name: 'Prüfen' }).click();
  await expect(page.getByText('Tovilo v2.8.0 ist da.')).toBeVisible();
  const restart = page.getByRole('banner').getByRole('button', { name: 'Neu starten' });
  await expect(restart).toBeVisible();

  // Unsaved work, and an installer that is gone.
  const main = page.locator('.view:not([hidden]) main');
  const line = main.getByRole('textbox', { name: 'Mittwoch: Zeile 1' });
  await page.locator('[data-nav="berichtsheft"]').click();
  await main.locator('button.row', { hasText: 'Abgelehnt' }).click();
  await main.getByRole('button', { name: /^Mi / }).click();
  await line.fill('VLANs eingerichtet');
  const question = page.getByRole('dialog', { name: 'Ungespeicherte Änderungen' });
  /** A press right after the question came would not count. */
  const answer = (name: string) =>
    expect
      .poll(async () => {
        const press = question.getByRole('button', { name }).click({ timeout: 1000 });
        await press.catch(() => undefined);
        return question.isVisible().catch(() => false);
      })
      .toBe(false);
  await restart.click();
  await answer('Zurück');
  await expect(restart).toBeVisible();
  await rm(installerOf(kept));
  await restart.click();
  await answer('Ohne Speichern installieren');
  const failure = page.getByRole('dialog', { name: 'Das Update hat nicht geklappt' });
  await failure.getByRole('button', { name: 'Weiter' }).click();
  await expect(failure).toBeHidden();
  await expect(line).toHaveValue('VLANs eingerichtet');
  await expect(restart).toBeHidden();

  expect(await look()).toEqual(found);
  await expect(restart).toBeVisible();
  await allow(kept);
  await restart.click();
  await answer('Speichern und installieren');
  expect((await gone)[0]).toBe(0);
  await expect.poll(() => installed(kept).catch(() => '')).toBe('--updated\n/S\n--force-run\n');
  const [, , , week] = world.reports.of(world.people.named('azeidler'));
  expect(week?.days[2]?.lines[0]).toBe('VLANs eingerichtet');
});

test('a version that is too old looks for the new one at once, and installs it without a "later"', async () => {
  await using kept = await keepHome();
  const { faults, world } = kept.servers;
  world.updates.minimumVersion = '99.0.0';
  world.updates.newest = '99.0.0';
  const signature = faults.hold('.exe.sig');
  const { app, page } = await startInstalled(kept);
  const gone = once(app.process(), 'exit');
  const screen = page.getByRole('dialog', { name: 'Tovilo wird aktualisiert' });
  await expect(screen).toBeVisible();
  await expect(screen.getByRole('button')).toHaveCount(0);
  await signature.arrived;
  await allow(kept);
  signature.release();
  expect((await gone)[0]).toBe(0);
  await expect.poll(() => installed(kept).catch(() => '')).toContain('--force-run');
});

test('an update that comes to nothing, or that Windows refuses, keeps nobody from signing in', async () => {
  await using kept = await keepHome();
  const { faults, world } = kept.servers;
  const failed = (page: Page) => page.getByRole('dialog', { name: 'Das Update hat nicht geklappt' });
  /** Starts the app, which has heard of the update by the end. */
  const start = async (): Promise<RunningApp> => {
    const feed = faults.hold('/tovilo/latest');
    const running = await startInstalled(kept);
    await feed.arrived;
    feed.release();
    return running;
  };

  world.updates.newest = '99.0.0';
  const signature = faults.hold('.exe.sig');
  const { app } = await startInstalled(kept);
  const gone = once(app.process(), 'exit');
  await signature.arrived;
  await allow(kept);
  signature.release();
  await gone;
  await expect.poll(() => installed(kept).catch(() => '')).toContain('--force-run');

  for (const time of [1, 2, 3]) {
    const running = await start();
    if (time === 1) {
      await expect(failed(running.page).getByRole('button', { name: 'Download-Seite' })).toBeVisible();
      await failed(running.page).getByRole('button', { name: 'Weiter' }).click();
    }
    await signIn(running);
    await running.close();
  }

  // A newer one is tried again; this time Windows does not let it start.
  world.updates.newest = '99.1.0';
  const refused = await start();
  await failed(refused.page).getByRole('button', { name: 'Weiter' }).click();
  await refused.close();
  const running = await start();
  await signIn(running);
  await running.close();
});
