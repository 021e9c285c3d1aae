#!/usr/bin/env node
// Stands where Electron's program stands: electron [switches] <app folder or main script> [arguments]
import { readFileSync, statSync } from 'node:fs';
import inspector from 'node:inspector';
import Module, { createRequire } from 'node:module';
import path from 'node:path';
import type { MessageBoxOptions } from 'electron';
import { app } from './app/app';
import { browserVersion, findBrowser } from './chromium/program';
import * as electron from './electron';
import { offerCertificates } from './network/certificates';
import { settings } from './settings';

declare const __ELECTRON_VERSION__: string;

// Node makes this when it is first touched. A debugger that looks at it in that very moment leaves it undefined for good,
// and then no `fetch` works: so it is made before there is one.
performance.now();

interface Start {
  readonly preloaded: readonly string[];
  readonly switches: readonly (readonly [name: string, value: string])[];
  readonly target: string;
}

function readStart(args: readonly string[]): Start {
  const preloaded: string[] = [];
  const switches: [string, string][] = [];
  let target = '';
  for (let i = 0; i < args.length; i++) {
    const argument = args[i] ?? '';
    const [, name, value = ''] = /^--([^=]+)=?(.*)$/s.exec(argument) ?? [];
    if (name) switches.push([name, value]);
    else if (argument === '-r') preloaded.push(args[++i] ?? '');
    else if (!target) target = path.resolve(argument);
  }
  return { preloaded, switches, target };
}

/** Whatever asks for `electron` from now on gets this runtime, not the npm package that only names a program. */
function offerElectron(): void {
  const requireAny = Reflect.get(Module.prototype, 'require') as (this: Module, name: string) => unknown;
  const isElectron = (name: string): boolean => name === 'electron' || name === 'electron/main';
  Object.assign(Module.prototype, {
    require(this: Module, name: string): unknown {
      return isElectron(name) ? electron : requireAny.call(this, name);
    },
  });
}

/** Tells the app who it is; gives its main script. */
function introduce(target: string): string {
  if (!statSync(target).isDirectory()) {
    app.introduce({ folder: path.dirname(target), name: 'Electron', version: __ELECTRON_VERSION__ });
    return target;
  }
  const about = JSON.parse(readFileSync(path.join(target, 'package.json'), 'utf8')) as Readonly<Record<string, string>>;
  app.introduce({
    folder: target,
    name: about['productName'] ?? about['name'] ?? 'Electron',
    version: about['version'] ?? __ELECTRON_VERSION__,
  });
  return path.join(target, about['main'] ?? 'index.js');
}

/** As in Electron, a fault in the main process is told and the app goes on. */
function surviveFaults(): void {
  process.on('uncaughtException', (error) => {
    if (process.listenerCount('uncaughtException') === 1)
      process.stderr.write(`Uncaught Exception:\n${error.stack ?? error.message}\n`);
  });
}

/** The message box of another process, which waits for the answer on standard output. */
async function showBox(question: string): Promise<void> {
  await app.whenReady();
  const { response } = await electron.dialog.showMessageBox(JSON.parse(question) as MessageBoxOptions);
  process.stdout.write(String(response), () => app.exit());
}

function runApp(target: string, preloaded: readonly string[]): void {
  const main = introduce(target);
  const load = createRequire(main);
  for (const file of preloaded) load(path.resolve(file));
  load(main);
}

const { preloaded, switches, target } = readStart(process.argv.slice(2));

process.argv.splice(0, 2, __filename);
Object.assign(process, { type: 'browser', resourcesPath: __dirname, defaultApp: !settings.packaged });
const versions = {
  ...process.versions,
  electron: __ELECTRON_VERSION__,
  chrome: browserVersion(findBrowser(settings.windows)),
};
Object.defineProperty(process, 'versions', { value: versions });

offerElectron();
offerCertificates();
surviveFaults();
for (const [name, value] of switches) {
  if (name === 'inspect') inspector.open(Number(value || 9229), '127.0.0.1');
  else app.commandLine.appendSwitch(name, value);
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => app.quit());

const question = app.commandLine.getSwitchValue('message-box');
if (question) void showBox(question);
else if (target) runApp(target, preloaded);
else throw new Error('Name the folder or the main script of an app.');
setImmediate(() => app.start());
