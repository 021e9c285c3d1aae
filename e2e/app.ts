import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { _electron, test as base, type ElectronApplication, type Page } from '@playwright/test';
import { startServers, type Servers } from '../dev/servers';

const root = path.join(import.meta.dirname, '..');

/** The app, running against servers of its own. */
export interface RunningApp {
  readonly app: ElectronApplication;
  /** The main window's page. */
  readonly page: Page;
  readonly servers: Servers;
  /** Where the app keeps its data. */
  readonly home: string;
  close(): Promise<void>;
}

interface StartOptions {
  /** A data folder that outlives the app, to start it again with what it remembers. */
  readonly home?: string;
  readonly servers?: Servers;
  readonly environment?: Readonly<Record<string, string>>;
  readonly args?: readonly string[];
}

/**
 * Starts the built app. Most tests take it from the fixture `running`; a file whose tests can share one app starts it
 * in `beforeAll` and closes it in `afterAll`, which is quicker.
 */
export async function startApp(options: StartOptions = {}): Promise<RunningApp> {
  const home = options.home ?? (await mkdtemp(path.join(tmpdir(), 'tovilo-e2e-')));
  const servers = options.servers ?? (await startServers());
  const app = await _electron.launch({
    args: ['-r', path.join(root, 'dev/servers/reach.cjs'), ...servers.switches, ...(options.args ?? []), root],
    cwd: root,
    env: {
      ...(process.env as Record<string, string>),
      XDG_CONFIG_HOME: home,
      ...servers.environment,
      ...options.environment,
    },
  });
  const page = await app.firstWindow();
  // The window is there before its page is.
  await page.waitForSelector('#root > *');
  return {
    app,
    page,
    servers,
    home,
    close: async () => {
      await app.close();
      // What was handed in belongs to the caller.
      if (!options.servers) await servers.close();
      if (options.home === undefined) await rm(home, { recursive: true, force: true });
    },
  };
}

/** Signs in as a person does: the button, the platform's own page in its window, the ZUZ account, and back. */
export async function signIn({ app, page, servers }: RunningApp, login = 'azeidler'): Promise<void> {
  const { password = '' } = servers.world.people.named(login);
  const opened = app.waitForEvent('window');
  await page.getByRole('button', { name: 'Bei zUdirav anmelden' }).click();
  const platform = await opened;
  await platform.getByRole('link', { name: 'Mit ZUZ-Konto anmelden' }).click();
  await platform.getByLabel('Konto').fill(login);
  await platform.getByLabel('Passwort').fill(password);
  const closed = platform.waitForEvent('close');
  await platform.getByRole('button', { name: 'Anmelden' }).click();
  await closed;
  await page.waitForFunction(async () => {
    const session = await window.api.getSession();
    return session.ok && session.data.status === 'signed-in';
  });
}

interface Fixtures {
  readonly running: RunningApp;
  /** The app after Amira Zeidler has signed in. */
  readonly signedIn: RunningApp;
}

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

export { expect } from '@playwright/test';
