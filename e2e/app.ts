import { expect, test as base, type Page } from '@playwright/test';
import { signIn, startApp, windowAt, type RunningApp } from '../dev/runningApp';

interface Fixtures {
  /** The app, signed out, against servers of its own. */
  readonly running: RunningApp;
  /** The same after Amira Zeidler has signed in. */
  readonly signedIn: RunningApp;
}

/** A file whose tests can share one app starts it in `beforeAll` instead and closes it in `afterAll`: that is quicker. */
export const test = base.extend<Fixtures>({
  running: async ({}, use) => {
    const running = await startApp();
    await use(running);
    await running.close();
  },
  signedIn: async ({ running }, use) => {
    await signIn(running);
    await use(running);
  },
});

/** Messages that leave by themselves after so long or longer stay until also a busy machine has seen them. */
export const keepMessages = (page: Page, fromMs = 4000): Promise<void> =>
  page.evaluate((from) => {
    const start = window.setTimeout.bind(window);
    const later = (work: () => void, ms = 0): number => start(work, ms < from ? ms : ms * 5);
    Object.assign(window, { setTimeout: later });
  }, fromMs);

/** Signs in anew after the platform has ended the sign-in, from the message that says so. */
export async function signInAgain({ app, page, servers }: RunningApp, login = 'azeidler'): Promise<void> {
  // A dialog has a message of its own, and comes before the page below it.
  await page.getByRole('button', { name: 'Neu anmelden' }).first().click();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByLabel('Benutzername').fill(login);
  await platform.getByLabel('Passwort').fill(servers.world.people.named(login).password ?? '');
  // Until it is gone, the next sign-in would find this window.
  const closed = platform.waitForEvent('close');
  await platform.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await closed;
  // The window has closed before the sign-in holds, and the button has another name since it was pressed.
  await expect(page.locator('[data-session-notice]')).toHaveCount(0);
}

export { expect, signIn, startApp, type RunningApp };
