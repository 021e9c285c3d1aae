import { spawn } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { buildApp } from '../build/build';
import { launchSettings, root } from '../runningApp';
import { startServers } from '../servers';
import { fullName } from '../servers/life/people';
import { hasDisplay, prepareRuntime } from './runtime';
import { takeFolder } from './turn';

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
if (!real) say("Electron's own program cannot be had here; an installed browser shows the app.");
say('Sign in with one of these accounts:');
for (const person of servers.world.people.accounts)
  say(`  ${person.login}  ${person.password ?? ''}  (${fullName(person)})`);

// Every start is a first one: signed out, with nothing remembered.
const home = await mkdtemp(path.join(tmpdir(), 'tovilo-home-'));
const { args, env } = launchSettings(servers, home);
// The package answers the program's path.
const electron = createRequire(import.meta.url)('electron') as string;
const app = spawn(electron, [...args, root], { cwd: root, stdio: 'inherit', env });
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => app.kill(signal));
process.exitCode = await new Promise<number>((resolve) => app.on('close', (code) => resolve(code ?? 0)));
await servers.close();
await rm(home, { recursive: true, force: true });
