import { test as base } from '@playwright/test';
import { signIn, startApp, type RunningApp } from '../dev/runningApp';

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

export { signIn, startApp, type RunningApp };
export { expect } from '@playwright/test';
