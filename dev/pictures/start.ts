/*
 * Covers the states around signing in, and a few dialogs and messages of the signed-in app. The
 * exports are kept apart by whether they start before the sign-in. There the welcome dialog is in
 * the way, so places that go past it close it first.
 */
import { closeWelcome } from '../runningApp';
import type { Places } from './places';

export const beforeSignIn: Places = {
  signIn: closeWelcome,
  welcome: ({ page }) => page.getByRole('dialog').waitFor(),
  signInFailed: async (running) => {
    await closeWelcome(running);
    running.servers.faults.add('login.php', { kind: 'break-off' }, 9);
    await running.page.locator('#sign-in').click();
    await running.page.getByRole('alert').waitFor();
  },
};

export const places: Places = {
  releaseNotes: async ({ page }) => {
    await page.locator('[data-nav="settings"]').click();
    await page.getByRole('button', { name: /^(Anzeigen|Show)$/ }).click();
    await page.getByRole('dialog').waitFor();
  },
  deleteData: async ({ page }) => {
    await page.locator('[data-nav="settings"]').click();
    await page.getByRole('tab', { name: /^(Daten|Data)$/ }).click();
    await page.getByRole('button', { name: /^(Lokale Daten löschen|Delete local data)/ }).click();
    await page.getByRole('dialog').waitFor();
  },
  expired: async ({ page, servers }) => {
    // The sessions end only on the server's side. The request that follows is what lets the app
    // find out and offer a new sign-in.
    servers.world.signIns.endAll();
    await page.evaluate(() => window.api.getDashboard());
    await page.getByRole('button', { name: /^(Neu anmelden|Sign in again)$/ }).waitFor();
  },
};
