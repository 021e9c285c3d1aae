/*
 * Drives the whole app through its settings and checks two promises: that choices hold at once and
 * after a restart, and that local data goes only after confirmation. The first test starts the app
 * twice on one kept home, and the second works on an app that is already signed in. Buttons are
 * found by their visible names, so the language in force decides which names a step must use.
 */
import { existsSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import type { Page } from '@playwright/test';
import { expect, keepMessages, signIn, startApp, test, type RunningApp } from './app';
import { keepHome } from './home';

const row = (page: Page, area: string) => page.locator(`[data-nav="${area}"]`);
const tab = (page: Page, name: RegExp) => page.getByRole('tab', { name });
const isFull = ({ app }: RunningApp) =>
  app.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.isFullScreen());

test('theme, font size and language hold at once, and from the first frame of the next start', async () => {
  // Both starts share this home, and await using releases it when the test ends, even after a
  // failure.
  await using kept = await keepHome();
  const first = await startApp(kept);
  const { page } = first;
  await signIn(first);
  await row(page, 'settings').click();
  // Comes first because the names used from here on are English.
  await page.getByRole('radio', { name: 'English' }).check();
  await expect(page.getByRole('heading', { level: 1, name: 'Settings' })).toBeVisible();
  await tab(page, /^Appearance$/).click();
  await page.getByRole('radio', { name: 'Dark' }).check();
  await page.getByRole('radio', { name: 'Large' }).check();
  // Reads the look from the root element: language, resolved theme and font scale.
  const look = (shown: Page) =>
    shown.evaluate(() => {
      const { dataset, lang, style } = document.documentElement;
      return [lang, dataset.resolvedTheme, style.getPropertyValue('--font-scale')];
    });
  expect(await look(page)).toEqual(['en', 'dark', '1.16']);

  // By the button and by the key, which comes from the system.
  await page.getByRole('button', { name: 'Full screen' }).click();
  // Waiting for the renamed button makes sure the change is through before the window is asked.
  await expect(page.getByRole('button', { name: 'Exit full screen' })).toBeEnabled();
  expect(await isFull(first)).toBe(true);
  await first.app.evaluate(({ BrowserWindow }) => {
    BrowserWindow.getAllWindows()[0]?.webContents.sendInputEvent({ type: 'keyDown', keyCode: 'F11' });
  });
  // Names match by part and without regard to case, so without exact "Exit full screen" would fit
  // as well.
  await expect(page.getByRole('button', { name: 'Full screen', exact: true })).toBeEnabled();
  expect(await isFull(first)).toBe(false);
  // The first app has to be gone before the second starts on the same data.
  await first.close();

  const second = await startApp(kept);
  // Nothing that is drawn later changes what the page begins with.
  expect(await look(second.page)).toEqual(['en', 'dark', '1.16']);
  await expect(second.page.getByRole('button', { name: 'Sign in to zUdirav' })).toBeVisible();
  await second.close();
});

test('the dialog signs out, and deletes the local data once that is confirmed', async ({ signedIn }) => {
  const { app, page } = signedIn;
  await keepMessages(page);
  const data = await app.evaluate(({ app: inside }) => inside.getPath('userData'));
  const openData = async () => {
    await page.locator('.account-entry').click();
    await tab(page, /^Daten$/).click();
  };
  await openData();
  await page.getByRole('button', { name: 'Abmelden' }).click();
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeFocused();
  // Signing out has closed the way in through the account entry, so the second half needs a new
  // sign-in.
  await signIn(signedIn);

  const personal = path.join(data, 'schedule.json');
  // Puts a file of known content among the app's data, so that its survival or loss can be seen
  // from outside.
  await writeFile(personal, 'personal');
  await openData();
  const ask = page.getByRole('button', { name: 'Lokale Daten löschen' });
  await ask.click();
  // Cancelling must leave the file in place; the second round then confirms.
  await page.getByRole('button', { name: 'Abbrechen' }).click();
  expect(existsSync(personal)).toBe(true);
  await ask.click();
  // Without exact, the name would also fit "Lokale Daten löschen", the button that merely asks.
  await page.getByRole('button', { name: 'Daten löschen', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Bei zUdirav anmelden' })).toBeVisible();
  await expect(page.getByText('Lokale Daten gelöscht. Du bist abgemeldet.')).toBeVisible();
  // Looked at after the message has appeared, because the app deletes in its own time and this
  // check does not wait.
  expect(existsSync(personal)).toBe(false);
});
