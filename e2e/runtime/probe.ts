import { mkdtemp } from 'node:fs/promises';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { _electron, expect, test as base, type ElectronApplication, type Page } from '@playwright/test';
import { removeHome } from '../../dev/runningApp';

const probeFolder = path.join(import.meta.dirname, 'app');

/** What keeps an app's data in a folder: Linux follows the environment, other systems the switch. */
const dataSwitch = (home: string): readonly string[] =>
  process.platform === 'linux' ? [] : [`--user-data-dir=${home}`];

interface Probe {
  /** Where the app keeps its data. */
  readonly home: string;
  /** The environment of the app and of what is to share its data. */
  readonly environment: Record<string, string>;
  /** The arguments that start the app on its own data. */
  readonly start: readonly string[];
  readonly app: ElectronApplication;
  readonly page: Page;
  /** Serves pages to the app; gives their address. */
  readonly serve: (listener: RequestListener) => Promise<string>;
}

/** Waits until the app knows that its window shows this page: a test can see it earlier. */
export async function untilKnown(app: ElectronApplication, page: Page): Promise<void> {
  const known = () =>
    app.evaluate(({ BrowserWindow }) => {
      const contents = BrowserWindow.getAllWindows()[0]?.webContents;
      return contents?.isLoading() === false && contents.getURL();
    });
  await expect.poll(known).toBe(page.url());
}

/** A small app of its own for each test: what is tested is the ground under the real one. */
export const test = base.extend<Probe>({
  home: async ({}, use) => {
    const home = await mkdtemp(path.join(tmpdir(), 'tovilo-runtime-'));
    await use(home);
    await removeHome(home);
  },
  environment: async ({ home }, use) => use({ ...(process.env as Record<string, string>), XDG_CONFIG_HOME: home }),
  start: async ({ home }, use) => use([...dataSwitch(home), probeFolder]),
  app: async ({ environment, start }, use) => {
    const app = await _electron.launch({ args: [...start], env: environment });
    await use(app);
    await app.close();
  },
  page: async ({ app }, use) => {
    const page = await app.firstWindow();
    await page.waitForSelector('h1');
    await untilKnown(app, page);
    await use(page);
  },
  serve: async ({}, use) => {
    const servers: ReturnType<typeof createServer>[] = [];
    await use(async (listener) => {
      const server = createServer(listener);
      servers.push(server);
      await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
      return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
    });
    for (const server of servers) {
      server.closeAllConnections();
      server.close();
    }
  },
});

export { expect };
