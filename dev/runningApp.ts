import { mkdir, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { _electron, type ElectronApplication, type Page } from 'playwright';
import { startServers, type Servers } from './servers';
import { applicationId } from './servers/life/microsoftAccounts';

export const root = path.join(import.meta.dirname, '..');

/** A busy machine only lets one wait. */
const patienceMs = 60_000;

/** Removes an app's data folder: on Windows its browser holds it a moment longer than the app lives. */
export const removeHome = (home: string): Promise<void> =>
  rm(home, { recursive: true, force: true, maxRetries: 20, retryDelay: 100 });

/** What leads an app to the servers and keeps its data apart from any other's. */
export function launchSettings(servers: Servers, home: string) {
  return {
    args: [
      '-r',
      path.join(root, 'dev/servers/reach.cjs'),
      ...servers.switches,
      // Linux keeps the data where the environment says, Windows where this switch does.
      ...(process.platform === 'linux' ? [] : [`--user-data-dir=${home}`]),
    ],
    env: {
      ...(process.env as Record<string, string>),
      ...servers.environment,
      XDG_CONFIG_HOME: home,
      TOVILO_OUTLOOK_CLIENT_ID: applicationId,
    },
  };
}

/** The app, running against servers of its own. */
export interface RunningApp {
  readonly app: ElectronApplication;
  /** The main window's page. */
  readonly page: Page;
  readonly servers: Servers;
  /** Where the app keeps its data. */
  readonly home: string;
  readonly close: () => Promise<void>;
}

interface StartOptions {
  /** Another app than Tovilo. */
  readonly folder?: string;
  /** A data folder that outlives the app, to start it again with what it remembers. */
  readonly home?: string;
  /** Servers that outlive the app. */
  readonly servers?: Servers;
  readonly env?: Readonly<Record<string, string>>;
  readonly args?: readonly string[];
}

/**
 * The window that shows an address that begins like this, as soon as there is one. The runtime may open others for its
 * own work, which nobody sees.
 */
export async function windowAt(app: ElectronApplication, address: string): Promise<Page> {
  const closed = new AbortController();
  app.once('close', () => closed.abort());
  for (;;) {
    const found = app.windows().find((page) => page.url().startsWith(address));
    if (found) return found;
    if (closed.signal.aborted) throw new Error(`The app ended without a window at ${address}`);
    await wait(20);
  }
}

/** Starts the built app. What is handed in belongs to the caller; everything else goes when the app is closed. */
export async function startApp(options: StartOptions = {}): Promise<RunningApp> {
  const home = options.home ?? (await mkdtemp(path.join(tmpdir(), 'tovilo-home-')));
  const servers = options.servers ?? (await startServers());
  const { args, env } = launchSettings(servers, home);
  let app: ElectronApplication | undefined;
  const close = async (): Promise<void> => {
    await app?.close();
    if (!options.servers) await servers.close();
    if (options.home === undefined) await removeHome(home);
  };
  try {
    app = await _electron.launch({
      args: [...args, ...(options.args ?? []), options.folder ?? root],
      cwd: root,
      // A background check that began by itself would take part in whatever is tried.
      env: { ...env, TOVILO_CHECKS: 'when-asked', ...options.env },
      timeout: patienceMs,
    });
    app.context().setDefaultTimeout(patienceMs);
    const page = await windowAt(app, 'file:');
    // The window is there before its page is.
    await page.waitForSelector('#root > :not([data-still])');
    // What an earlier run has saved would give a file another name.
    const downloads = path.join(home, 'Downloads');
    await mkdir(downloads, { recursive: true });
    await app.evaluate(({ app: electron }, folder) => electron.setPath('downloads', folder), downloads);
    return { app, page, servers, home, close };
  } catch (failure) {
    await close();
    throw failure;
  }
}

/** Ends the app without its question about what is unsaved, such as what a failed test has left. */
export async function endApp({ app, close }: Pick<RunningApp, 'app' | 'close'>): Promise<void> {
  await app.evaluate(({ app: inside }) => void setImmediate(() => inside.exit()));
  await close();
}

/** Closes the welcome that greets whoever starts the app for the first time. */
export async function closeWelcome({ page }: Pick<RunningApp, 'page'>): Promise<void> {
  const known = await page.evaluate(() => localStorage.getItem('tovilo.lastSeenVersion') !== null);
  if (!known) await page.getByRole('button', { name: /^(Los geht's|Get started)$/ }).click();
}

const longestWaitMs = 120_000;

/**
 * Waits until the page's answer is true. `page.waitForFunction` does not wait for an answer that takes time: it takes the
 * promise of one for a yes.
 */
export async function untilTrue(page: Page, condition: () => Promise<boolean>): Promise<void> {
  const start = Date.now();
  while (!(await page.evaluate(condition))) {
    if (Date.now() - start > longestWaitMs) throw new Error('The page did not come to what was waited for.');
    await wait(50);
  }
}

interface SignInOptions {
  /** Leaves what greets a new account to whoever wants to see it, or only the offer of a tour; else it is put off. */
  readonly greeted?: boolean | 'tour';
}

/** Signs in as a person does: the button, the platform's own page in its window, the ZUZ account, and back. */
export async function signIn(
  { app, page, servers }: RunningApp,
  login = 'azeidler',
  { greeted = false }: SignInOptions = {},
): Promise<void> {
  const { password = '' } = servers.world.people.named(login);
  await closeWelcome({ page });
  await page.getByRole('button', { name: /^(Bei zUdirav anmelden|Sign in to zUdirav)$/ }).click();
  const platform = await windowAt(app, 'https://zudirav.test/');
  await platform.getByRole('link', { name: 'Mit ZUZ-Konto anmelden' }).click();
  await platform.getByLabel('Konto').fill(login);
  await platform.getByLabel('Passwort').fill(password);
  const closed = platform.waitForEvent('close');
  await platform.getByRole('button', { name: 'Anmelden' }).click();
  await closed;
  await untilTrue(page, async () => {
    const session = await window.api.getSession();
    return session.ok && session.data.status === 'signed-in';
  });
  // In this order: whoever has answered the offer counts as knowing the app, and the setup greets them otherwise.
  if (greeted !== true) await putOffSetup(page);
  if (greeted === false) await declineTour(page);
}

/** Answers the setup of a new account with "later", and waits until that is saved. */
async function putOffSetup(page: Page): Promise<void> {
  const isOver = async (): Promise<boolean> => {
    const setup = await window.api.getFirstRun();
    if (!setup.ok) throw new Error(`Nobody knows how far the setup is: ${setup.error}`);
    return ['completed', 'skipped'].includes(setup.data.state.status);
  };
  if (await page.evaluate(isOver)) return;
  await page.getByRole('button', { name: /^(Später einrichten|Set up later)$/ }).click();
  await untilTrue(page, isOver);
}

async function declineTour(page: Page): Promise<void> {
  const answer = await page.evaluate(() => window.api.setOnboarding('dismissed'));
  if (!answer.ok) throw new Error(`The tour was not declined: ${answer.error}`);
}
