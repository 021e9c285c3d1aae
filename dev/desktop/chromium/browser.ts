import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import { CommandLine } from '../app/commandLine';
import { DevTools, type DevToolsSession } from './devtools';

interface StartOptions {
  readonly program: string;
  /** Where the browser keeps the default session. */
  readonly profile: string;
  /** Whether its windows are to be seen. */
  readonly windows: boolean;
  readonly switches: ReadonlyMap<string, string>;
}

const always: Readonly<Record<string, string>> = {
  'remote-debugging-pipe': '',
  'no-first-run': '',
  'no-default-browser-check': '',
  'disable-search-engine-choice-screen': '',
  'hide-crash-restore-bubble': '',
  'disable-sync': '',
  'disable-background-networking': '',
  'disable-component-update': '',
  'disable-dev-shm-usage': '',
  'disable-backgrounding-occluded-windows': '',
  'disable-renderer-backgrounding': '',
  'password-store': 'basic',
  // Module scripts and workers of a page that is a file.
  'allow-file-access-from-files': '',
  // Else the frames of other sites are pages of their own, which nobody here looks after.
  'disable-site-isolation-trials': '',
  'test-type': '',
};

/** Fewer processes for a browser that nobody sees: it starts in two thirds of the time. */
const withoutWindows: Readonly<Record<string, string>> = {
  headless: '',
  'in-process-gpu': '',
  'enable-features': 'NetworkServiceInProcess2',
};

const longestEnding = 5000;

/** The one browser behind all windows and sessions. What it is told before it has started waits in its pipe. */
export class Browser {
  #process: ChildProcess | undefined;
  #devTools: DevTools | undefined;
  #ending = false;

  get devTools(): DevTools {
    if (!this.#devTools) throw new Error('This cannot be used before the app is ready.');
    return this.#devTools;
  }

  /** Speaks with the browser as a whole. */
  get session(): DevToolsSession {
    return this.devTools.browser;
  }

  start({ program, profile, windows, switches }: StartOptions): void {
    const line = new CommandLine();
    const own = { ...always, ...(windows ? {} : withoutWindows), 'user-data-dir': profile };
    for (const [name, value] of [...Object.entries(own), ...switches]) line.appendSwitch(name, value);
    // The browser refuses to run its sandbox as root.
    if (process.getuid?.() === 0) line.appendSwitch('no-sandbox');
    const args = [...line.switches].map(([name, value]) => (value === '' ? `--${name}` : `--${name}=${value}`));
    // A browser with windows insists on a first one; this becomes the app's.
    args.push(windows ? '--app=data:text/html,' : '--no-startup-window');
    const devTools = new DevTools();
    this.#devTools = devTools;
    // Who drives the app from outside reads the browser's address there.
    const isDriven = switches.has('remote-debugging-port');
    const run = (mayTryAgain: boolean): void => {
      // In a group of its own, the browser does not hear the Ctrl+C that asks the app to quit. When this process is gone,
      // so is the pipe, and the browser ends by itself.
      const child = spawn(program, args, { detached: true, stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'] });
      this.#process = child;
      devTools.connect(child.stdio[3] as Writable, child.stdio[4] as Readable);

      let said = '';
      child.stderr?.on('data', (text: Buffer) => {
        said = (said + text.toString()).slice(-2000);
        if (isDriven) process.stderr.write(text);
      });
      child.on('error', (error) => {
        said = error.message;
      });
      child.on('exit', () => {
        const hasBegun = devTools.hasAnswered || said.includes('DevTools listening');
        if (mayTryAgain && !hasBegun && !this.#ending) {
          run(false);
          return;
        }
        devTools.end();
        if (this.#ending) return;
        process.stderr.write(`The browser has ended by itself.\n${said}\n`);
        process.exit(1);
      });
    };
    // On a very busy machine a browser was seen to end as it started.
    run(true);
    process.on('exit', () => this.#process?.kill('SIGKILL'));
  }

  /** Ends the browser, which writes down what it keeps. */
  async end(): Promise<void> {
    this.#ending = true;
    const child = this.#process;
    if (!child || child.exitCode !== null) return;
    const ended = once(child, 'exit');
    this.session.send('Browser.close').catch(() => undefined);
    const impatient = setTimeout(() => child.kill('SIGKILL'), longestEnding);
    await ended;
    clearTimeout(impatient);
  }
}

export const browser = new Browser();
