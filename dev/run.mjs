// Every command of the project starts here: it installs what a fresh clone lacks, then runs dev/commands/<name>.ts.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import { waitForTurn } from './turn.mjs';

const root = path.join(import.meta.dirname, '..');
const [command = 'start', ...rest] = process.argv.slice(2);

const packages = path.join(root, 'node_modules');
// What is installed is what the lock file said when it was installed, in whatever order.
const lock = readFileSync(path.join(root, 'package-lock.json'), 'utf8');
const installed = path.join(packages, '.tovilo-lock');
const isInstalled = () =>
  existsSync(installed) && isDeepStrictEqual(JSON.parse(readFileSync(installed, 'utf8')), JSON.parse(lock));

/** Answers the exit code. A first installation is a clean one; later ones leave alone what running programs use. */
function install() {
  process.stderr.write('Installing packages…\n');
  const how = existsSync(installed) ? ['install', '--no-save'] : ['ci'];
  const { status } = spawnSync('npm', [...how, '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 2, 2],
    shell: process.platform === 'win32',
  });
  if (status !== 0) return status ?? 1;
  // Another version of Electron may be had where the last could not.
  rmSync(path.join(packages, '.tovilo-no-electron'), { force: true });
  // In one step, for whoever looks at the same time.
  writeFileSync(`${installed}.new`, lock);
  renameSync(`${installed}.new`, installed);
  return 0;
}

if (!isInstalled()) {
  const giveTurnBack = await waitForTurn(27_812, 'Waiting for another installation…');
  // The other may have installed the same.
  const status = isInstalled() ? 0 : install();
  giveTurnBack();
  if (status !== 0) process.exit(status);
}

const child = spawn(
  process.execPath,
  ['--import', 'tsx', path.join(root, 'dev', 'commands', `${command}.ts`), ...rest],
  { cwd: root, stdio: 'inherit' },
);
// On Windows the command hears Ctrl+C itself; handing it on would end it before it has tidied up.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'])
  process.on(signal, () => process.platform === 'win32' || child.kill(signal));
child.on('exit', (code, signal) => process.exit(code ?? (signal ? 1 : 0)));
