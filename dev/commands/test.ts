import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { buildApp } from '../build/build';
import { takeTurn } from './turn';

const root = path.join(import.meta.dirname, '../..');

function run(program: string, ...args: string[]): boolean {
  const file = path.join(root, 'node_modules', '.bin', program);
  return spawnSync(file, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32' }).status === 0;
}

const parts = process.argv.slice(2);
const endToEnd = parts.filter((part) => part.startsWith('e2e'));
const units = parts.filter((part) => !part.startsWith('e2e'));
const all = parts.length === 0;

let passed = true;
if (all) {
  for (const folder of ['.', 'renderer', 'dev', 'e2e']) passed = run('tsc', '-p', folder) && passed;
  passed = run('eslint', '.') && passed;
}
if (all || units.length > 0) passed = run('vitest', 'run', ...units) && passed;
if (all || endToEnd.length > 0) {
  await takeTurn();
  await buildApp({ people: false });
  passed = run('playwright', 'test', ...endToEnd) && passed;
}
process.exitCode = passed ? 0 : 1;
