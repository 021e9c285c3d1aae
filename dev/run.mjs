// Every command of the project starts here: it installs what a fresh clone lacks, then runs dev/commands/<name>.ts.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

const root = path.join(import.meta.dirname, '..');
const [command = 'start', ...rest] = process.argv.slice(2);

// What is installed is what the lock file said when it was installed.
const lock = readFileSync(path.join(root, 'package-lock.json'), 'utf8');
const installed = path.join(root, 'node_modules', '.tovilo-lock');
if (!existsSync(installed) || readFileSync(installed, 'utf8') !== lock) {
  process.stderr.write('Installing packages…\n');
  const { status } = spawnSync('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 2, 2],
    shell: process.platform === 'win32',
  });
  if (status !== 0) process.exit(status ?? 1);
  writeFileSync(installed, lock);
}

const child = spawn(
  process.execPath,
  ['--import', 'tsx', path.join(root, 'dev', 'commands', `${command}.ts`), ...rest],
  { cwd: root, stdio: 'inherit' },
);
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal));
child.on('exit', (code, signal) => process.exit(code ?? (signal ? 1 : 0)));
