import { spawn, type ChildProcess } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { parseArgs } from 'node:util';
import { buildApp } from '../build/build';
import { launchSettings, root } from '../runningApp';
import { startServers } from '../servers';
import { fullName } from '../servers/life/people';
import { hasDisplay, prepareRuntime } from './runtime';
import { takeFolder } from './turn';
import { watchApp } from './watch';

const { values: wanted } = parseArgs({ options: { watch: { type: 'boolean', default: false } } });
const say = (text: string): void => void process.stdout.write(`${text}\n`);

if (!hasDisplay()) {
  say('There is no display here for a window. This makes a picture of the app instead:');
  say('  npm run picture -- signIn');
  process.exit();
}

const giveFolderBack = await takeFolder();
const [real, servers] = await Promise.all([
  prepareRuntime({ windows: true }),
  startServers(),
  buildApp({ people: false }),
]);
giveFolderBack();
if (!real) {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
  const isOld = major < 22 || (major === 22 && minor < 12);
  say(
    isOld
      ? `Electron's own program needs Node 22.12 to be fetched, and this is ${process.versions.node}; an installed browser shows the app.`
      : "Electron's own program cannot be had here; an installed browser shows the app.",
  );
}
say('Sign in with one of these accounts:');
for (const person of servers.world.people.accounts)
  say(`  ${person.login}  ${person.password ?? ''}  (${fullName(person)})`);

// Every start is a first one: signed out, with nothing remembered.
const home = await mkdtemp(path.join(tmpdir(), 'tovilo-home-'));
const { args, env } = launchSettings(servers, home);
// The package answers the program's path.
const electron = createRequire(import.meta.url)('electron') as string;
const inside = wanted.watch ? ['-r', path.join(root, 'dev/commands/insideWatched.cjs')] : [];
const start = (): ChildProcess =>
  spawn(electron, [...inside, ...args, root], {
    cwd: root,
    stdio: ['inherit', 'inherit', 'inherit', ...(wanted.watch ? (['ipc'] as const) : [])],
    env,
  });
let app: ChildProcess | undefined;
/** The app is to come back once it has ended. */
let comesBack = false;
async function run(): Promise<number> {
  const running = start();
  app = running;
  const code = await new Promise<number>((resolve) => running.on('close', (exit) => resolve(exit ?? 0)));
  if (!comesBack) return code;
  comesBack = false;
  return run();
}

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => app?.kill(signal));
if (wanted.watch) {
  const ask = (wish: 'reload' | 'end') => app?.connected && app.send(wish);
  watchApp({
    say,
    reload: () => ask('reload'),
    restart: () => {
      comesBack = true;
      ask('end');
    },
  });
}
process.exitCode = await run();
await servers.close();
await rm(home, { recursive: true, force: true });
// Whoever watches files would never end.
if (wanted.watch) process.exit();
