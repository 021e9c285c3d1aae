/*
 * Counts the requests that reach the platform when the class or a course's members are looked at a
 * second time. A row passes a function that shows the page once and returns another that repeats
 * the look; `askedAgain` signs in, runs the first in `prepare` and counts around the second.
 */
import { signIn, startApp, type RunningApp } from '../runningApp';
import type { Row, Rows } from './rows';

/** What the platform is asked for when something is looked at once more; `open` shows it for the first time. */
const askedAgain = (open: (running: RunningApp) => Promise<() => Promise<void>>): Row => ({
  unit: 'requests',
  runs: 5,
  prepare: async () => {
    const running = await startApp();
    await signIn(running);
    const again = await open(running);
    const value = async (): Promise<number> => {
      // Arrivals are only ever compared from this position on, so requests of the first look do
      // not count.
      const before = running.servers.arrivals.length;
      await again();
      return running.servers.arrivals.slice(before).filter(({ url }) => url.startsWith('https://zudirav.test/')).length;
    };
    return { value, close: running.close };
  },
});

export const rows: Rows = {
  'class.again.requests': askedAgain(async ({ page }) => {
    await page.locator('[data-nav="class"]:enabled').click();
    const refresh = page.getByRole('button', { name: /^(Aktualisieren|Refresh)$/ });
    // Both conditions must hold for the same button, so this matches once the refresh has
    // finished.
    const settled = refresh.and(page.locator('[aria-busy="false"]'));
    await settled.waitFor();
    return async () => {
      await refresh.click();
      await settled.waitFor();
    };
  }),
  'members.again.requests': askedAgain(async ({ page }) => {
    await page.locator('[data-nav="courses"]').click();
    await page.getByRole('option', { name: 'Wirtschaft und Soziales' }).first().click();
    const members = page.getByRole('tab', { name: /^(Mitglieder|Members)$/ });
    const look = async (): Promise<void> => {
      await members.click();
      await page.getByText('Sophie Müller').waitFor();
    };
    await look();
    return async () => {
      // Leaving the tab and waiting for the contents makes the next click show the members anew.
      await page.getByRole('tab', { name: /^(Inhalte|Contents)$/ }).click();
      await page.getByRole('option').first().waitFor();
      await look();
    };
  }),
};
