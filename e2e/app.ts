import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { _electron, test as base, type ElectronApplication, type Page } from '@playwright/test';

const root = path.join(import.meta.dirname, '..');

export interface LaunchedApp {
  readonly app: ElectronApplication;
  readonly page: Page;
}

/** Starts the built app with a data folder of its own. */
export async function launchApp(home: string): Promise<LaunchedApp> {
  const app = await _electron.launch({
    args: [root],
    cwd: root,
    env: { ...(process.env as Record<string, string>), XDG_CONFIG_HOME: home },
  });
  const page = await app.firstWindow();
  // The window is there before its page is.
  await page.waitForSelector('#root > *');
  return { app, page };
}

interface Fixtures {
  readonly home: string;
  readonly launched: LaunchedApp;
}

export const test = base.extend<Fixtures>({
  home: async ({}, use) => {
    const home = await mkdtemp(path.join(tmpdir(), 'tovilo-e2e-'));
    await use(home);
    await rm(home, { recursive: true, force: true });
  },
  launched: async ({ home }, use) => {
    const launched = await launchApp(home);
    await use(launched);
    await launched.app.close();
  },
});

export { expect } from '@playwright/test';
